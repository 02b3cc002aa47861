#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "expedition/Island.h"
#include "messages/PlayerState.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"

namespace velmora {

ExpeditionBattlePassController::ExpeditionBattlePassController() {
    Listen<&ExpeditionBattlePassController::OpenMain>(expeditions.main.OnIslandOpened);
    Listen<&ExpeditionBattlePassController::OpenTemporary>(expeditions.temporary.OnIslandOpened);
    Start();
}

/// An island that was there before its logbook counts for that from now on.
Task<> ExpeditionBattlePassController::Start() {
    const SwitchState said = co_await remote.Ask();
    for (ExpeditionBattlePassModel* logbook : {&main, &temporary}) {
        if (said == SwitchState::Off) logbook->Close();
        Open(*logbook);
        if (const Ref<Island> island = logbook->expedition.TheIsland()) island->Follow();
    }
}

void ExpeditionBattlePassController::Open(ExpeditionBattlePassModel& logbook) {
    if (remote.State() != SwitchState::On) return;
    logbook.Open();
    if (logbook.IsActive()) TakeWaiting(logbook);
}

ExpeditionBattlePassModel& ExpeditionBattlePassController::InPlay() {
    return &expeditions.InPlay() == &expeditions.temporary ? temporary : main;
}

ExpeditionBattlePassModel* ExpeditionBattlePassController::OfType(std::string_view expeditionType) {
    return expeditionType == "Default" ? &main : expeditionType == "Temporary" ? &temporary : nullptr;
}

// What waits

/// It lies beside the energy, which also outlasts an expedition.
std::int32_t& ExpeditionBattlePassController::Waiting(std::string_view item) {
    return state.State().expedition.OrNew().wallet[std::string(item)];
}

void ExpeditionBattlePassController::ReceiveTokens(ExpeditionBattlePassModel& wanted, int amount, const WalletFlowMessage& message) {
    for (ExpeditionBattlePassModel* logbook : {&wanted, &main, &temporary})
        if (logbook->IsActive()) return logbook->AddTotalTokenScore(amount, message);
    Waiting(ItemIds::ExpeditionBattlePassToken) += amount;
    StateChangedEvent::Fire();
}

void ExpeditionBattlePassController::ReceiveTicket(ExpeditionBattlePassModel& wanted, const WalletFlowMessage& message) {
    for (ExpeditionBattlePassModel* logbook : {&wanted, &main, &temporary})
        if (logbook->IsActive() && !logbook->HasTicket()) return logbook->SetIsTicketPurchased(true, message);
    ++Waiting(ItemIds::ExpeditionBattlePassTicket);
    StateChangedEvent::Fire();
}

void ExpeditionBattlePassController::TakeWaiting(ExpeditionBattlePassModel& logbook) {
    if (const int tokens = std::exchange(Waiting(ItemIds::ExpeditionBattlePassToken), 0); tokens > 0)
        logbook.AddTotalTokenScore(tokens, {"expedition", "waiting"});
    if (Waiting(ItemIds::ExpeditionBattlePassTicket) <= 0 || logbook.HasTicket()) return;
    --Waiting(ItemIds::ExpeditionBattlePassTicket);
    logbook.SetIsTicketPurchased(true, {"expedition", "waiting"});
}

// The shop

std::vector<ExpeditionBattlePassTokenShopLotData> ExpeditionBattlePassController::CurrentLotDatas() {
    std::vector<ExpeditionBattlePassTokenShopLotData> lots;
    const ExpeditionBattlePassConfig* config = InPlay().CurrentBattlePassConfig();
    if (!config || !IsActive()) return lots;
    for (const BattlePassTokenShopItem& lot : config->TokenShopItems) {
        const CashData *reward = config->FindReward(lot.RewardId), *price = config->FindPrice(lot.PriceId);
        if (reward && price) lots.push_back({*reward, *price});
    }
    return lots;
}

bool ExpeditionBattlePassController::TryBuyLot(const ExpeditionBattlePassTokenShopLotData& lot) {
    if (wallet.CanAfford(lot.price)) return wallet.Exchange(lot.price, lot.reward, {"expedition_battlepass", "token_store"});
    IBankUIProvider::ShowBank("expedition_battlepass_token_store");
    return false;
}

}
