/*
 * Keeps the saved list of hotels with their own coins in line with the remote setting and the
 * hotels' balances. When the answer is on, hotels whose balance has UniqueCoin are added; when it
 * is off, those on the list are removed and their coins are paid out as coins of the region.
 * Events about locations, balances, migrations and resolved conflicts lead into the same SwitchOn
 * and SwitchOff. Both change the list, report the changed state and then call
 * OnChangeRegionUniqueCoinState.
 */
#include "hotels/coins/HotelsSoftFacade.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/AccountEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/HotelsSoftData.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include <cmath>

namespace velmora {

static const Installer hotelsSoftInstaller("HotelsSoftInstaller", [](Container& c) { c.Single<HotelsSoftFacade>(); });

HotelsSoftFacade::HotelsSoftFacade() {
    Listen<&HotelsSoftFacade::OnLocation>();
    Listen<&HotelsSoftFacade::OnMigration>();
    Listen<OnHotelLocationBalanceInit, &HotelsSoftFacade::OnBalances>();
    Listen<ResolveConflict, &HotelsSoftFacade::OnResolveConflict>();
    InitAsync();
}

/// As long as nobody has said that it is off, coins stay what they are.
Task<> HotelsSoftFacade::InitAsync() {
    const SwitchState answer = co_await remote.Ask();
    co_await Until([this] { return progress.IsReady(); });
    if (answer == SwitchState::On) TryInitLocations();
    if (answer != SwitchState::Off) co_return;
    Log::Info("HotelsSoft. Event hard disabled.");
    const auto& soft = state.State().hotelsSoftData;
    // The list is copied because SwitchOff removes names from the saved one during the walk.
    for (const std::string& hotel : soft ? std::vector<std::string>(soft->hasHotelUniqueCoin) : std::vector<std::string>())
        SwitchOff(hotel);
}

void HotelsSoftFacade::OnBalances() {
    // Balances that come too early are passed over here; InitAsync goes through the hotels itself
    // once the answer and the progress are there.
    if (IsEnabled() && progress.IsReady()) TryInitLocations();
}

void HotelsSoftFacade::TryInitLocations() {
    for (const HotelLocationInfosProvider& branch : hotels->AllProviders())
        for (const auto& [name, hotel] : branch.GetAllInfos()) SwitchOn(*hotel);
}

void HotelsSoftFacade::OnLocation(const OnAddLocationBalance& event) { SwitchOn(*event.LocationInfo); }
void HotelsSoftFacade::OnMigration(const OnHotelMigrationToSoftCoin& event) { SwitchOn(*event.LocationInfo); }

bool HotelsSoftFacade::HasHotelUniqueCoin(const std::string& hotel) const { return coins.Core().HasHotelUniqueCoin(hotel); }

void HotelsSoftFacade::SwitchOn(const LocationInfo& hotel) {
    // Several events can name the same hotel, so one already listed is left alone, without another
    // save or callback.
    if (!hotel.Balance().Main.UniqueCoin || HasHotelUniqueCoin(hotel.Name)) return;
    state.State().hotelsSoftData.OrNew().hasHotelUniqueCoin.Add(hotel.Name);
    StateChangedEvent::Fire();
    OnChangeRegionUniqueCoinState(hotel.Name, true);
}

void HotelsSoftFacade::SwitchOff(const std::string& hotel) {
    state.State().hotelsSoftData.OrNew().hasHotelUniqueCoin.Remove(hotel);
    StateChangedEvent::Fire();
    // The search stops at the first branch that knows the hotel, so its purse is converted once.
    // Listeners hear of the change after the coins have moved.
    for (const HotelLocationInfosProvider& branch : hotels->AllProviders())
        if (const LocationInfoRef info = branch.GetLocationInfo(hotel)) {
            MigrationHotelUniqueCoinsToRegionCoins(branch.Id(), *info);
            break;
        }
    OnChangeRegionUniqueCoinState(hotel, false);
}

/// The empty purse stays, so that nobody gets the coins with which one begins twice.
void HotelsSoftFacade::MigrationHotelUniqueCoinsToRegionCoins(std::string_view branch, const LocationInfo& hotel) {
    // A multiplier of 0 or less counts as 1. With 1.5 and 7 coins the player gets floor(10.5) = 10
    // coins of the region, and all 7 leave the purse.
    const float multiplier = hotel.LocationGeneralInfo.MigrationMultiplier > 0 ? hotel.LocationGeneralInfo.MigrationMultiplier : 1;
    const int had = coins[branch]->GetHotelCoins(hotel.Name), amount = int(std::floor(multiplier * float(had)));
    coins[branch]->ChangeHotelCoinsAmount(hotel.Name, -had, true);
    wallet.Payroll({{ItemIds::GetRegionCoinId(hotel.Main.RegionIndex), amount}}, {"migration"}, {.branch = branch});
    Log::Info("Transferred {0} coins from hotel's {1} unique coins to the region balance number {2}", amount, hotel.Name,
              hotel.Main.RegionIndex);
}

}
