/*
 * Opens the logbooks of the two expeditions once the remote switch allows it, and leads stamps and
 * tickets to one that can take them. What finds no taker is counted in the save of the expedition
 * it was meant for, and is offered again whenever a logbook is opened. The shop reads its lots
 * from the logbook in play and pays through the wallet.
 */
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "core/events/StateEvents.h"
#include "expedition/Island.h"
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
    // Until the answer is there, islands that open are turned away in Open, so both logbooks are
    // opened here afterwards. Only a clear Off closes one and drops its saved progress; with an
    // answer that is neither On nor Off it stays saved and asleep.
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
    // Has to follow the opening: only an active logbook can take what waits.
    PayOwed();
}

ExpeditionBattlePassModel& ExpeditionBattlePassController::InPlay() {
    return &expeditions.InPlay() == &expeditions.temporary ? temporary : main;
}

ExpeditionBattlePassModel* ExpeditionBattlePassController::OfType(std::string_view expeditionType) {
    return expeditionType == "Default" ? &main : expeditionType == "Temporary" ? &temporary : nullptr;
}

// What waits

/// At the end of an island on which no mark was reached a ticket would bring nothing.
ExpeditionBattlePassModel* ExpeditionBattlePassController::TakerOf(std::string_view item, ExpeditionBattlePassModel& wanted) {
    // The wanted logbook is asked first, and its second turn in the list changes nothing.
    for (ExpeditionBattlePassModel* logbook : {&wanted, &main, &temporary}) {
        const bool isTooLate = logbook->IsActive() && logbook->expedition.IsTimeOver() && logbook->ReachedMarks() == 0;
        if (item == ItemIds::ExpeditionBattlePassTicket && (logbook->HasTicket() || isTooLate)) continue;
        if (logbook->IsActive()) return logbook;
        // It is still to open, so the item waits for it instead of going to the other expedition.
        if (logbook == &wanted && wanted.WillOpen()) return nullptr;
    }
    return nullptr;
}

void ExpeditionBattlePassController::ReceiveTokens(ExpeditionBattlePassModel& wanted, int amount, const WalletFlowMessage& message) {
    if (ExpeditionBattlePassModel* taker = TakerOf(ItemIds::ExpeditionBattlePassToken, wanted))
        return taker->AddTotalTokenScore(amount, message);
    // Stamps that wait add up, and PayOwed hands them over in one sum.
    wanted.expedition.Save().owed[std::string(ItemIds::ExpeditionBattlePassToken)] += amount;
    StateChangedEvent::Fire();
}

void ExpeditionBattlePassController::ReceiveTicket(ExpeditionBattlePassModel& wanted, const WalletFlowMessage& message) {
    if (ExpeditionBattlePassModel* taker = TakerOf(ItemIds::ExpeditionBattlePassTicket, wanted))
        return taker->SetIsTicketPurchased(true, message);
    ++wanted.expedition.Save().owed[std::string(ItemIds::ExpeditionBattlePassTicket)];
    StateChangedEvent::Fire();
}

void ExpeditionBattlePassController::PayOwed() {
    const std::string token(ItemIds::ExpeditionBattlePassToken), ticket(ItemIds::ExpeditionBattlePassTicket);
    const WalletFlowMessage source{"expedition", "waiting"};
    for (ExpeditionBattlePassModel* wanted : {&main, &temporary}) {
        Map<std::string, std::int32_t>& owed = wanted->expedition.Save().owed;
        const auto find = [&](const std::string& item) {
            const std::int32_t* waits = owed.Find(item);
            return waits && *waits > 0 ? TakerOf(item, *wanted) : nullptr;
        };
        // The debt is set to 0 before the stamps are added, so listeners that this wakes cannot
        // find it and pay it twice.
        if (ExpeditionBattlePassModel* taker = find(token)) taker->AddTotalTokenScore(std::exchange(owed[token], 0), source);
        if (ExpeditionBattlePassModel* taker = find(ticket)) {
            // One ticket at a time, as a logbook holds only one. Of two that wait, the second
            // stays owed until a later call finds another taker.
            --owed[ticket];
            taker->SetIsTicketPurchased(true, source);
        }
    }
}

// The shop

std::vector<ExpeditionBattlePassTokenShopLotData> ExpeditionBattlePassController::CurrentLotDatas() {
    std::vector<ExpeditionBattlePassTokenShopLotData> lots;
    const ExpeditionBattlePassConfig* config = InPlay().CurrentBattlePassConfig();
    if (!config || !IsActive()) return lots;
    for (const BattlePassTokenShopItem& lot : config->TokenShopItems) {
        // A lot whose reward or price is unknown is left out, so a place in this list need not be
        // the same place in TokenShopItems.
        const CashData *reward = config->FindReward(lot.RewardId), *price = config->FindPrice(lot.PriceId);
        if (reward && price) lots.push_back({*reward, *price});
    }
    return lots;
}

bool ExpeditionBattlePassController::TryBuyLot(const ExpeditionBattlePassTokenShopLotData& lot) {
    if (wallet.CanAfford(lot.price)) return wallet.Exchange(lot.price, lot.reward, {"expedition_battlepass", "token_store"});
    // Opening the bank buys nothing: the player has to choose the lot again afterwards.
    IBankUIProvider::ShowBank("expedition_battlepass_token_store");
    return false;
}

}
