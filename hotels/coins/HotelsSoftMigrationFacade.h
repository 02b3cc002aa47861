#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LocationInfo.h"
#include "state/wallet/CashData.h"

namespace velmora {

class BundlesController;
class HotelActualCoinProvider;
class HotelLocationBalanceController;
class HotelLocationInfosFacade;
class HotelsConfigVersionSaveProvider;
class IStateProvider;
class ProgressControllerFacade;
class RegionAndHotelProgressInfo;
class TutorialSkipController;
class WalletController;
class WinStreakController;
struct OnAddLocation;
template <class T> class ApplicationConfig;

/// What a player gets for a hotel that was completed in his place.
struct HotelsSoftMigrationDataSet : ConfigDataSet {
    CashData migrationConfig;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(migrationConfig));
    }
};

/// Gives a hotel another balance, or a newer version of it: when `version`, compared with the last one that the player had, says so.
struct RemoteHotelsConfigVersionMigration {
    std::string hotelId, balanceId, version, compare;
    bool skipTutor = false;               // the player knows what its levels teach
    bool tryKeepCurrentBalance = false;   // only notes the version
    void Describe(Fields& f) { f(FIELDS(hotelId, balanceId, version, compare, skipTutor, tryKeepCurrentBalance)); }
    bool IsMeant(double recorded) const;
};

/// Players of an older game share the coins of a region among its hotels. Where a hotel has a balance with coins of its own they get
/// it, and in it what they have of the region's. In the middle of a hotel they may end it first ("soft"), or the house completes it for
/// them and pays. The remote setting "HotelsSoftMigrationRemoteData" turns it on.
class HotelsSoftMigrationFacade : public Object {
public:
    HotelsSoftMigrationFacade();

    bool IsActive() const { return isEnabled && isContentLoaded; }
    bool IsHotelHasCompensation(const std::string& hotel) const;
    const CashData& GetReward() const;
    /// Completes the hotel where the player is, and pays for it, once.
    void MigrateCurrentHotelToUniqueSoftCurrency();

private:
    struct Settings {
        bool soft = false;
        void Describe(Fields& f) { f(FIELDS(soft)); }
    };

    Task<> InitAsync();
    void OnLocationAdded(const OnAddLocation& event);
    void OnResolveConflict() { Migration(); }
    void Migration();
    void CheckAndMigrateHotel(LocationInfo& hotel, bool force);
    bool IsCurrentHotelInProgress(std::string_view branch, const LocationInfo& hotel);
    void AddHotelForCompensation(const std::string& hotel);

    Task<> InitRemoteHotelConfigVersionMigrationAsync();
    void MigrateRemoteHotelConfigVersion(const RemoteHotelsConfigVersionMigration& migration);

    RemoteSwitch remote{"HotelsSoftMigrationRemoteData"};
    Settings remoteData;
    std::vector<RemoteHotelsConfigVersionMigration> remoteHotelsVersionMigrations;
    bool isEnabled = false, isContentLoaded = false;

    BundlesController& bundles = Inject();
    HotelActualCoinProvider& coins = Inject();
    HotelLocationBalanceController& balances = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelsConfigVersionSaveProvider& versions = Inject();
    ProgressControllerFacade& progress = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    IStateProvider& state = Inject();
    RegionAndHotelProgressInfo& begun = Inject();
    WalletController& wallet = Inject();
    Lazy<WinStreakController> streak = Inject();
    Lazy<TutorialSkipController> skipped = Inject();
    Lazy<ApplicationConfig<HotelsSoftMigrationDataSet>> config = Inject();
};

}
