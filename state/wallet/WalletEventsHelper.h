/*
 * Declares the listener that stands between the wallet and those who want to hear of its changes.
 * The private handlers are called through the wallet's signals, while the two public methods are
 * for features that report a change themselves. Both ways lead to the same AnalyticsController.
 * Most types are only declared ahead here, which keeps the wallet's headers out of the files that
 * include this one.
 */
#pragma once
#include "core/analytics/EventParameters.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "messages/CurrencyName.h"

namespace velmora {

namespace state::boosters {
struct BoosterState;
}

class AnalyticsController;
class BuffController;
class CashData;
class HotelActualCoinProvider;
class IStateProvider;
class ProgressControllerFacade;
class WalletController;
struct ItemCountDiff;
struct WalletFlowMessage;

/// Tells the game's bus and analytics of every change of the wallet.
class WalletEventsHelper : public Object {
public:
    // Connects the handlers and starts the balance report, so it is enough to have the object
    // built.
    WalletEventsHelper();

    /// For features that keep something of their own. Gives what was sent.
    EventParameters SendCurrencyFlowAnalyticsEvent(std::string_view currencyName, int amount, int balance, const WalletFlowMessage& message,
                                                   const EventParameters& extraParameters = {});
    /// Clothes and pets, which one has once. Without a price they were won.
    void SendWardrobeCollection(std::string_view id, std::string_view type, const CashData& price, const WalletFlowMessage& message);

private:
    void OnCoinsChanged(int region, int amount, const WalletFlowMessage& message);
    void OnCurrencyChanged(CurrencyName currency, int amount, const WalletFlowMessage& message);
    void OnBoosterChanged(BoosterName booster, int amount, const WalletFlowMessage& message);
    void OnTokensChanged(BoosterName booster, int amount, const WalletFlowMessage& message);
    void OnBuffCountChanged(BuffName buff, const ItemCountDiff& change);
    void OnInventoryItemChanged(const ItemCountDiff& change);
    void OnPayrollSuccess(const CashData& reward, const WalletFlowMessage& message);
    Task<> SendCurrencyBalanceAnalytics();

    // Null when the player's state has no entry for this booster.
    const state::boosters::BoosterState* FindBooster(BoosterName booster) const;
    // Writes one "_current" count for each booster except None, replacing a parameter of the same
    // name.
    void AddBoosters(EventParameters& parameters) const;

    IStateProvider& stateProvider = Inject();
    WalletController& wallet = Inject();
    AnalyticsController& analytics = Inject();
    HotelActualCoinProvider& actualCoins = Inject();
    // This and the buffs are used by the balance task alone.
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<BuffController> buffs = Inject();
};

}
