#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class HotelsConfigVersionSaveProvider;
class IRemoteSettingsProvider;
class RegionAndHotelProgressInfo;
class TimeController;
struct OnAddLocation;

/// A location that is given a balance from outside, by name.
struct RemoveHotelLocationBalanceId {
    std::string hotelId;
    std::string balanceId;

    void Describe(Fields& f);
};

/// Decides which balance each hotel is played with, and keeps it in the player's state.
/// Remote settings may give another one to hotels that have not been begun.
class HotelLocationBalanceController : public Object {
public:
    HotelLocationBalanceController();

    /// Whether the remote settings are in force.
    bool IsInit() const { return isInit; }
    /// Whether the event of this name has been fired.
    bool OnHotelLocationBalanceInit() const { return isAppliedOnce; }

    /// False when the hotel has not been reached, lacks that balance or, unless forced, has it already.
    bool SwitchLocationBalance(std::string_view branch, LocationInfo& location, const std::string& balanceId, bool force = false);
    void TryChangeHotelConfigVersion(const LocationInfo& location, const std::string& balanceId);
    /// The one in use, or the one that the hotel would begin with.
    std::string DebugGetLocationBalance(const LocationInfo& location, std::string_view branch);

private:
    Task<> InitAsync();
    Task<> InitRemoteHotelsIdsAsync();

    void PreInitLocation();
    std::string GetCurrentOrValidBalanceId(std::string_view branch, LocationInfo& location);
    void InitRemoveHotels();
    void TrySwitchLocationBalanceHotels(std::string_view hotel, const std::string& balanceId);
    std::string GetRemoteBalance(std::string_view hotel) const;
    void HardReset();
    void AddLocation(const OnAddLocation& event);
    void OnResolveConflict();

    HotelLocationInfosFacade& hotels = Inject();
    RegionAndHotelProgressInfo& begun = Inject();
    HotelsConfigVersionSaveProvider& versions = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    RemoteSwitch remoteSwitch{"HotelLocationBalanceRemoteData"};
    TimeController& time = Inject();
    std::vector<RemoveHotelLocationBalanceId> remoteBalances;
    bool isInit = false, isAppliedOnce = false;
};

}
