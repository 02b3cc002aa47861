/*
 * Turns the wallet's change signals into analytics events and events on the game's bus. A handler
 * finds the new balance, passes it with the signed difference to SendCurrencyFlowAnalyticsEvent,
 * and for some kinds of change also fires an event. Balances of coins, currencies and boosters are
 * read back from the state, so the wallet must have stored a change before it signals it. A
 * separate task reports the balances one time, as soon as progress is ready.
 */
#include "state/wallet/WalletEventsHelper.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/WalletEvents.h"
#include "core/utils/StringUtils.h"
#include "engine/Log.h"
#include "messages/BoosterState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"

namespace velmora {

WalletEventsHelper::WalletEventsHelper() {
    Listen<&WalletEventsHelper::OnCoinsChanged>(wallet.OnCoinsChanged);
    Listen<&WalletEventsHelper::OnCurrencyChanged>(wallet.OnCurrencyChanged);
    Listen<&WalletEventsHelper::OnBoosterChanged>(wallet.OnBoosterChanged);
    Listen<&WalletEventsHelper::OnTokensChanged>(wallet.OnTokensChanged);
    Listen<&WalletEventsHelper::OnBuffCountChanged>(wallet.OnBuffCountChanged);
    Listen<&WalletEventsHelper::OnInventoryItemChanged>(wallet.OnInventoryItemChanged);
    Listen<&WalletEventsHelper::OnPayrollSuccess>(wallet.OnPayrollSuccess);
    // The returned task is dropped here and goes on by itself until progress is ready.
    SendCurrencyBalanceAnalytics();
}

// Gives null when the state has no entry for the booster, which callers count as zero. OrNew
// creates the wallet's state if there is none, although the method is const.
const state::boosters::BoosterState* WalletEventsHelper::FindBooster(BoosterName booster) const {
    return stateProvider.State().wallet.OrNew().boosters.Find(int(booster));
}

// A booster without an entry is told as 0, so the same set of parameters goes out whatever the
// player holds.
void WalletEventsHelper::AddBoosters(EventParameters& parameters) const {
    for (const auto& [booster, id] : ItemIds::BoosterItemIds()) {
        if (booster == BoosterName::None) continue;
        const auto* state = FindBooster(booster);
        parameters[ToLower(ToText(booster)) + "_current"] = state ? state->count : 0;
    }
}

EventParameters WalletEventsHelper::SendCurrencyFlowAnalyticsEvent(std::string_view currencyName, int amount, int balance,
                                                                   const WalletFlowMessage& message,
                                                                   const EventParameters& extraParameters) {
    if (message.source.empty()) Log::Warning("FlowMessage source == null!");
    EventParameters parameters = {{"amount", amount},
                                  {"source", message.source},
                                  {"sub_source", message.subSource},
                                  {"balance", balance},
                                  {"type", ToLower(currencyName)}};
    // What is written later wins: extra parameters replace the standard ones, booster counts
    // replace both, and the message's own parameters replace all of these.
    for (const auto& [name, value] : extraParameters) parameters[name] = value;
    AddBoosters(parameters);
    message.AppendParametersTo(parameters);
    analytics.SendEvent("currency_flow", parameters);
    // A copy, because the caller gets the currency_flow parameters back unchanged. The value is
    // the number passed in: with amount 1 and a message that sets amount to "many", currency_flow
    // says "many" but the transaction says 1.
    EventParameters transaction = parameters;
    transaction.Remove("amount");
    transaction["value"] = amount;
    analytics.SendEvent("virtual_resource_transaction", std::move(transaction));
    return parameters;
}

// Amount is the difference, the balance is what the core branch now holds in that region.
// Analytics is told before the bus, so if a listener changes the wallet in reply, its own flow
// comes after this one.
void WalletEventsHelper::OnCoinsChanged(int region, int amount, const WalletFlowMessage& message) {
    int balance = actualCoins.Core().GetRegionCoins(region, false).amount;
    SendCurrencyFlowAnalyticsEvent("gold", amount, balance, message);
    EventManager::Fire(Coins_CountChange{.Coins = balance, .Reason = message.source, .Diff = amount, .Region = region});
}

/// What analytics calls a currency.
static std::string CurrencyNameToString(CurrencyName currency) {
    // The flow event turns the name into lower case afterwards, while SendWardrobeCollection sends
    // it as it is given here.
    switch (currency) {
        case CurrencyName::FashionFeverWechsel: return "wechsel";
        case CurrencyName::SecondChanceCoupon: return "coupon_second_chance";
        default: return std::string(ToText(currency));
    }
}

void WalletEventsHelper::SendWardrobeCollection(std::string_view id, std::string_view type, const CashData& price,
                                                const WalletFlowMessage& message) {
    EventParameters parameters = {{"id", id}, {"type", type}, {"source", message.source}};
    // A price without currencies leaves amount and currency out altogether. Of several currencies
    // the first one is told.
    if (const auto paid = price.Currencies(); !paid.IsEmpty()) {
        parameters["amount"] = paid.begin()->value;
        parameters["currency"] = CurrencyNameToString(paid.begin()->key);
    }
    analytics.SendEvent("wardrobe_collection", parameters);
}

void WalletEventsHelper::OnCurrencyChanged(CurrencyName currency, int amount, const WalletFlowMessage& message) {
    int balance = wallet.Commons.GetCurrencyValue(currency);
    SendCurrencyFlowAnalyticsEvent(CurrencyNameToString(currency), amount, balance, message);
    EventManager::Fire(Currency_CountChange{.Amount = balance, .CurrencyName = currency, .Source = message.source, .Diff = amount});
}

void WalletEventsHelper::OnBoosterChanged(BoosterName booster, int amount, const WalletFlowMessage& message) {
    const auto* state = FindBooster(booster);
    int count = state ? state->count : 0;
    SendCurrencyFlowAnalyticsEvent(ToText(booster), amount, count, message);
    EventManager::Fire(Booster_CountChange{.BoosterName = booster, .Count = count});
}

// The type is "tokens" whichever booster they belong to, and nothing is fired on the bus.
void WalletEventsHelper::OnTokensChanged(BoosterName booster, int amount, const WalletFlowMessage& message) {
    const auto* state = FindBooster(booster);
    SendCurrencyFlowAnalyticsEvent("tokens", amount, state ? state->tokens : 0, message);
}

void WalletEventsHelper::OnBuffCountChanged(BuffName buff, const ItemCountDiff& change) {
    bool isOfEvent = buff == BuffName::FashionFeverWechselMultFree;
    SendCurrencyFlowAnalyticsEvent(isOfEvent ? "fashion_fever_buff" : Format("{0}_buff", buff), change.diff, change.newCount,
                                   change.flowMessage);
}

void WalletEventsHelper::OnInventoryItemChanged(const ItemCountDiff& change) {
    // Shares its type with the free buff in OnBuffCountChanged. The message is built anew: the
    // source becomes "purchase", the sub-source stays and the other parameters are left behind.
    if (change.itemName == ItemIds::WechselBuffHard)
        SendCurrencyFlowAnalyticsEvent("fashion_fever_buff", change.diff, change.newCount, {"purchase", change.flowMessage.subSource});
    if (change.itemName == ItemIds::BattlePassScorePoints)
        SendCurrencyFlowAnalyticsEvent("battlepass_points", change.diff, change.newCount, change.flowMessage);
    // Leaves for any other item, so a further kind has to be handled above this line.
    if (change.itemName != ItemIds::FakeCrystals) return;
    EventManager::Fire(OnFakeCrystsChange{});
    SendCurrencyFlowAnalyticsEvent("fake_crystal", change.diff, change.newCount, change.flowMessage);
}

// The message's own parameters are not passed on, just its source and the reward's id.
void WalletEventsHelper::OnPayrollSuccess(const CashData& reward, const WalletFlowMessage& message) {
    analytics.SendEvent("reward", {{"source", message.source}, {"reward_id", reward.CashId}});
}

/// Once in each run.
Task<> WalletEventsHelper::SendCurrencyBalanceAnalytics() {
    // The balances below are read only after this wait. They go through `this`, so the helper must
    // still exist when it ends.
    co_await Until([this] { return progress->IsReady(); });
    EventParameters parameters = {{"crystals_current", wallet.Commons.CurrentCrystals()},
                                  {"tickets_current", wallet.GetItemCount(ItemIds::GrandPrixTicket)},
                                  {"buff_current", buffs->GetActiveBuffsCount()},
                                  {"corvel_points", wallet.GetItemCount(ItemIds::CorvelStarPoints)}};
    AddBoosters(parameters);
    analytics.SendEvent("currency_balance", parameters);
}

}
