#pragma once
#include "core/debug/IAutoPlayer.h"
#include "core/settings/RemoteSwitch.h"
#include "hotels/access/HotelAccessSaveProvider.h"
#include "state/progress/ProgressStrategy.h"

namespace velmora {

class AnalyticsController;
class BundlesController;
class CashData;
class HotelMapsContentController;
class LocationDataProvider;
class ProgressControllerFacade;
class WalletController;
struct HotelAccessConfigData;
struct HotelAccessDataSet;
template <class T> class ApplicationConfig;

/// Each upgrade of a hotel brings its next star nearer. With five stars the next hotel opens, even before the levels are won;
/// when it is open already, they pay a present. The remote setting "HotelAccessRemoteData" turns it on.
class HotelAccessFacade : public Object {
public:
    static constexpr int MilestoneCount = 5;

    HotelAccessFacade();
    CallbackList<> DataChanged;

    bool IsFeatureEnabled() const { return remote.State() == SwitchState::On; }
    bool IsActive(const std::string& hotel) const;
    std::vector<std::string> ActiveHotels() const;
    bool IsCompleted(const std::string& hotel);
    int GetCurrentProgress(const std::string& hotel) const;
    int GetMaxProgress(const std::string& hotel) const;
    /// From 0; -1: none.
    int GetReachedMilestone(const std::string& hotel) const;
    std::vector<int> GetMilestones(const std::string& hotel) const;

    /// The hotel whose door the stars of this one will open; empty when it is open, or there is none.
    std::string HotelToUnlock(const std::string& hotel) const;
    /// Not while the automated player plays: he goes from hotel to hotel by their levels.
    bool CanUnlockNextHotel(const std::string& hotel) const;
    /// By the stars of the one before.
    void UnlockHotel(const std::string& hotel);
    /// Completed, and its present not yet taken. None: there is nothing to get.
    const CashData* PendingReward(const std::string& hotel);
    const CashData* GetHotelReward(const std::string& hotel) const;
    /// Once for each hotel.
    bool ReceiveHotelReward(const std::string& hotel);

private:
    Task<> Init();
    void OnTierChange();
    const HotelAccessConfigData* FindConfig(const std::string& hotel) const;

    All<IAutoPlayer> autoPlayers = Inject();
    AnalyticsController& analytics = Inject();
    BundlesController& bundles = Inject();
    HotelAccessSaveProvider& saved = Inject();
    HotelMapsContentController& map = Inject();
    Lazy<ApplicationConfig<HotelAccessDataSet>> config = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<LocationDataProvider> locations = Inject();
    Lazy<WalletController> wallet = Inject();
    RemoteSwitch remote{"HotelAccessRemoteData"};
    bool isContentLoaded = false;
};

}
