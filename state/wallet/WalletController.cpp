/*
 * Spreads each wallet operation over the subscribed controllers, in priority order. Every
 * controller gets the whole record and deals with the items it knows, while this class adds the
 * common rules: rewards wait until PostLoad, aliases in rewards are resolved first, a refused
 * debit is rolled back, and a failure in one controller does not stop the others. The controllers'
 * change callbacks are passed on through the wallet's own lists, so listeners need to know just
 * the wallet.
 */
#include "state/wallet/WalletController.h"
#include "core/events/StateEvents.h"
#include "core/logging/LoggerSample.h"
#include "engine/Log.h"
#include "state/wallet/IItemAlias.h"
#include <algorithm>
#include <ranges>

namespace velmora {

void WalletController::SubscribeExternalController(IExternalWalletController& controller) {
    // True for those that stay ahead of the new one. With priorities 1, 5 and none present, a new
    // 5 goes after the old 5 and before the one without priority; a new one without priority goes
    // last. Equal priorities thus keep the order of subscription.
    auto comesBefore = [priority = controller.Priority()](const Ref<IExternalWalletController>& other) {
        return priority == IExternalWalletController::NoPriority ||
               (other->Priority() != IExternalWalletController::NoPriority && other->Priority() <= priority);
    };
    // Called for its clearing: the search below asks each entry for its priority, which an entry
    // whose controller is gone could not answer.
    Present();
    externalControllers.insert(std::ranges::find_if_not(externalControllers, comesBefore), &controller);
    Listen<&WalletController::OnCoinsChanged>(controller.OnCoinsChanged);
    Listen<&WalletController::OnCurrencyChanged>(controller.OnCurrencyChanged);
    Listen<&WalletController::OnBoosterChanged>(controller.OnBoosterChanged);
    Listen<&WalletController::OnTokensChanged>(controller.OnTokensChanged);
    Listen<&WalletController::OnBuffCountChanged>(controller.OnBuffCountChanged);
    Listen<&WalletController::OnInventoryItemChanged>(controller.OnInventoryItemChanged);
}

// Must mirror the subscription list for list; a callback left out here would still be passed on
// after the controller has left.
void WalletController::UnsubscribeExternalController(IExternalWalletController& controller) {
    std::erase(externalControllers, Ref(&controller));
    Ignore<&WalletController::OnCoinsChanged>(controller.OnCoinsChanged);
    Ignore<&WalletController::OnCurrencyChanged>(controller.OnCurrencyChanged);
    Ignore<&WalletController::OnBoosterChanged>(controller.OnBoosterChanged);
    Ignore<&WalletController::OnTokensChanged>(controller.OnTokensChanged);
    Ignore<&WalletController::OnBuffCountChanged>(controller.OnBuffCountChanged);
    Ignore<&WalletController::OnInventoryItemChanged>(controller.OnInventoryItemChanged);
}

/// A copy to walk: listeners may bring new ones.
WalletController::Controllers WalletController::Present() {
    // References to controllers that no longer exist turn false and are dropped here, before each
    // walk.
    std::erase_if(externalControllers, [](const auto& controller) { return !controller; });
    return externalControllers;
}

// No value means that the name is no alias. An empty string means that it is one but stands for
// nothing now. The first alias to answer wins.
static std::optional<std::string> FindMeaning(std::string_view name) {
    const All<IItemAlias> aliases = Inject();
    for (const IItemAlias& alias : aliases)
        if (auto item = alias.ItemOf(name)) return item;
    return {};
}

/// Each item under its own name.
static CashData Plain(const CashData& reward) {
    CashData plain = reward;
    // Walks the original while changing the copy, so the loop is not disturbed. Amounts are added
    // up: 5 under an alias beside 3 of the item itself give 8.
    for (const auto& [name, amount] : reward.Items()) {
        const std::optional<std::string> item = FindMeaning(name);
        if (!item) continue;
        plain.SetItemAmount(name, 0);
        // An alias that stands for nothing is taken out of the reward without a replacement.
        if (!item->empty()) plain.Add(*item, amount);
    }
    return plain;
}

// A count of 0 still means kept; what matters is that some controller answers at all. An alias
// counts as kept even when it stands for nothing.
bool WalletController::IsKept(std::string_view itemId, const WalletTarget& target) {
    if (FindMeaning(itemId)) return true;
    return std::ranges::any_of(Present(), [&](auto& controller) { return controller->GetItemCount(itemId, target).has_value(); });
}

void WalletController::ReportUnkept(const CashData& record, const WalletFlowMessage& message, const WalletTarget& target) {
    for (const auto& [id, amount] : record.Items())
        if (!IsKept(id, target)) Log::Error("[Wallet] Nobody keeps {0}. Source: {1}", id, message.source);
}

bool WalletController::Payroll(const CashData& asked, const WalletFlowMessage& message, const WalletTarget& target) {
    if (!isLoaded) {
        // The branch is copied into a string of the queue's own, as the entry outlives this call.
        payrollRewardsQueue.push_back({asked, message, std::string(target.branch), target.currentHotel});
        return true;
    }
    const CashData reward = Plain(asked);
    LoggerSample sample("[Wallet]", "Payroll");
    Log::Guarded([&] { ReportUnkept(reward, message, target); });
    // Guarded one by one, so a controller that fails loses its own part of the reward and the rest
    // is still credited.
    for (auto& controller : Present()) Log::Guarded([&] { controller->Payroll(reward, message, target); });
    // Listeners get the resolved reward, not the one asked for, and hear of it after the
    // controllers have had their turn.
    OnPayrollSuccess(reward, message);
    StateChangedEvent::Fire();
    return true;
}

// The price goes out as it is: aliases are resolved for rewards alone. Neither loading nor the
// balance is checked here, so a caller that needs this asks CanAfford first or uses Exchange.
bool WalletController::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    LoggerSample sample("[Wallet]", "Debit");
    Log::Guarded([&] { ReportUnkept(price, message, target); });
    Controllers paid;
    for (auto& controller : Present()) {
        // A failure counts as a refusal. If the third controller refuses, the second and then the
        // first are refunded. The refusing one is not, so it must leave its balance untouched when
        // it returns false.
        if (!Log::Guarded([&] { return controller->Debit(price, message, target); }, false)) {
            for (auto& earlier : paid | std::views::reverse) Log::Guarded([&] { earlier->Refund(price, message, target); });
            return false;
        }
        paid.push_back(controller);
    }
    StateChangedEvent::Fire();
    return true;
}

bool WalletController::CanAfford(const CashData& price, const WalletTarget& target) {
    if (!isLoaded) return Refuse("CanAfford");
    // One that fails here must not close every shop; it still has to agree to the debit.
    return std::ranges::all_of(Present(),
                               [&](auto& controller) { return Log::Guarded([&] { return controller->CanAfford(price, target); }, true); });
}

bool WalletController::Exchange(const CashData& price, const CashData& reward, const WalletFlowMessage& message,
                                const WalletTarget& target) {
    // Fires before any check, so it also comes for exchanges that are then refused;
    // OnSuccessfulExchange is the sign that one went through.
    OnBeforeExchangeStart(price, reward, message);
    if (!isLoaded) return Refuse("Exchange");
    // The debit can still refuse after CanAfford agreed, and then no reward is given.
    if (!CanAfford(price, target) || !Debit(price, message, target)) return false;
    Payroll(reward, message, target);
    OnSuccessfulExchange(price, reward, message);
    return true;
}

bool WalletController::Refuse(std::string_view operation) const {
    Log::Error("[Wallet] {0} is not supported before PostLoad!", operation);
    return false;
}

// The first controller with an answer decides, and 0 is an answer. One that fails is passed over,
// and 0 is also the result when nobody knows the item.
int WalletController::GetItemCount(std::string_view itemId, const WalletTarget& target) {
    for (auto& controller : Present()) {
        auto count = Log::Guarded([&] { return controller->GetItemCount(itemId, target); }, {});
        if (count) return *count;
    }
    return 0;
}

void WalletController::AddPayrollPredictionItems(const CashData& asked, CashData& predicted, const WalletTarget& target) {
    // Resolved in the same way as in Payroll, so that the prediction names the items that would be
    // credited.
    const CashData reward = Plain(asked);
    for (auto& controller : Present()) Log::Guarded([&] { controller->AddPayrollPredictionItems(reward, predicted, target); });
}

void WalletController::PostLoad() {
    // Must be set before the queue is paid, or Payroll would put each reward back into it.
    isLoaded = true;
    // The queue is emptied before the walk, so rewards are paid once, in the order they came, and
    // before OnPostLoadCompleted is heard.
    for (const WaitingReward& waiting : std::exchange(payrollRewardsQueue, {}))
        Payroll(waiting.reward, waiting.message, {.branch = waiting.branch, .currentHotel = waiting.currentHotel});
    OnPostLoadCompleted();
}

}
