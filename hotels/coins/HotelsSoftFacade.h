#pragma once
#include "core/settings/RemoteSwitch.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelActualCoinProvider;
class HotelLocationInfosFacade;
class IStateProvider;
class ProgressControllerFacade;
class WalletController;
struct OnAddLocationBalance;
struct OnHotelMigrationToSoftCoin;

/// Which hotels have coins of their own instead of their region's: those whose balance says so ("UniqueCoin"). The remote setting
/// "HotelsSoftRemoteData" turns it on. When it turns it off, the player gets coins of the region for those that he has.
class HotelsSoftFacade : public Object {
public:
    HotelsSoftFacade();

    bool IsEnabled() const { return remote.State() == SwitchState::On; }
    bool HasHotelUniqueCoin(const std::string& hotel) const;
    /// A hotel with coins of its own earns none while nobody plays there.
    bool HasIncome(const std::string& hotel) const { return !IsEnabled() || !HasHotelUniqueCoin(hotel); }
    CallbackList<std::string, bool> OnChangeRegionUniqueCoinState;   // hotel, whether it has its own

private:
    Task<> InitAsync();
    void TryInitLocations();
    void OnBalances();
    void OnLocation(const OnAddLocationBalance& event);
    void OnMigration(const OnHotelMigrationToSoftCoin& event);
    void OnResolveConflict() { InitAsync(); }

    void SwitchOn(const LocationInfo& hotel);
    void SwitchOff(const std::string& hotel);
    void MigrationHotelUniqueCoinsToRegionCoins(std::string_view branch, const LocationInfo& hotel);

    RemoteSwitch remote{"HotelsSoftRemoteData"};
    HotelActualCoinProvider& coins = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    WalletController& wallet = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
