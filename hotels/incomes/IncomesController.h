#pragma once
#include "core/StateController.h"
#include "engine/time/DateTime.h"
#include "messages/OffTimerData.h"
#include "state/progress/LocationInfo.h"
#include <functional>
#include <optional>

namespace velmora {

class HotelLocationInfosFacade;
class HotelsSoftFacade;
class IStateProvider;
class Ticker;
class TimeController;
class WalletController;

/// Hotels of the core game earn coins of their region by themselves. The player collects them, then it begins anew.
class IncomesController : public StateControllerBase {
public:
    IncomesController();

    /// What was paid: nothing while the hotel is still earning, and for one where the player has never been.
    int TryGetIncome(int region, int location);
    /// What all hotels together have earned, and nobody has collected yet.
    CashData Waiting() const;
    void CollectAll();
    /// Until its coins wait to be collected: nothing when they do. None for a hotel where the player has never been.
    std::optional<TimeSpan> TimeLeft(std::string_view hotel) const;
    /// Of all hotels that are still earning.
    std::vector<TimeSpan> TimesLeft() const;
    /// Whether some hotel has earned its coins.
    bool IsNotificationOn() const;

private:
    using Timer = state::common::OffTimerData;
    void Announce();
    std::vector<LocationInfoRef> WithWaitingCoins() const;
    void ForEach(const std::function<void(const std::string& hotel, Timer& timer)>& visit) const;
    Timer* FindTimer(std::string_view hotel) const;

    IStateProvider& stateProvider = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<HotelsSoftFacade> coins = Inject();
    WalletController& wallet = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
};

}
