/*
 * Moves core hotels to balances with coins of their own, and hotels named by a remote list to
 * another balance or config version. InitAsync gathers the setting, the list, the bundle and the
 * balances, then sets isEnabled and runs Migration; later OnLocationAdded checks hotels as the
 * player moves on. A hotel caught in progress may land on the saved compensation list.
 * MigrateCurrentHotelToUniqueSoftCurrency takes it off again, completes it and pays.
 */
#include "hotels/coins/HotelsSoftMigrationFacade.h"
#include "content/bundles/BundlesController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/streak/WinStreakController.h"
#include "messages/HotelsSoftMigrationData.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/HotelLocationBalanceController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"
#include "state/progress/HotelsId.h"
#include "state/progress/RegionAndHotelProgressInfo.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"
#include <charconv>
#include <cmath>

namespace velmora {

static const SettingsEntry<HotelsSoftMigrationDataSet> settings("HotelsSoftMigrationSettings");
static const Installer hotelsSoftMigrationInstaller("HotelsSoftMigrationInstaller",
                                                    [](Container& c) { c.Single<HotelsSoftMigrationFacade>(); });

static constexpr const char *bundle = "hotels_soft_migration", *versionsKey = "HotelConfigVersionMigrationData";

HotelsSoftMigrationFacade::HotelsSoftMigrationFacade() {
    Listen<&HotelsSoftMigrationFacade::OnLocationAdded>();
    Listen<OnHotelLocationBalanceResolveConflict, &HotelsSoftMigrationFacade::OnResolveConflict>();
    InitAsync();
}

Task<> HotelsSoftMigrationFacade::InitAsync() {
    if (co_await remote.Ask() != SwitchState::On) co_return;
    remote.Read(remoteData);
    co_await InitRemoteHotelConfigVersionMigrationAsync();
    co_await bundles.StubbornLoadBundleAsync(bundle);
    isContentLoaded = bundles.IsBundlesAlreadyDownloaded(bundle);
    // Migration switches balances, so it has to wait until they are there. Locations added before
    // isEnabled is set are ignored, and the pass over the core hotels that follows covers them.
    co_await Until([this] { return balances.OnHotelLocationBalanceInit(); });
    isEnabled = true;
    Migration();
}

void HotelsSoftMigrationFacade::Migration() {
    if (!isEnabled) return;
    for (const auto& [name, hotel] : hotels[HotelsId::CoreHotelId]->GetAllInfos()) CheckAndMigrateHotel(*hotel, false);
    for (const RemoteHotelsConfigVersionMigration& each : remoteHotelsVersionMigrations) MigrateRemoteHotelConfigVersion(each);
}

/// The hotel that he has just finished goes over with the step into the next.
void HotelsSoftMigrationFacade::OnLocationAdded(const OnAddLocation& event) {
    if (!isEnabled || !event.LocationInfo) return;
    const LocationInfos& core = hotels[HotelsId::CoreHotelId]->GetAllInfos();
    const auto* added = core.Find(event.LocationInfo->Name);
    if (!added) return;
    // With the player at location 3, the hotel at location 2 of the same region is forced over,
    // even if the soft setting has held it back until now. The new one is checked without force.
    const LevelId current = progress[HotelsId::CoreHotelId]->CurrentLevelId();
    for (const auto& [name, hotel] : core)
        if (hotel->Main.RegionIndex == current.region && hotel->Main.LocationIndex == current.location - 1)
            CheckAndMigrateHotel(*hotel, true);
    CheckAndMigrateHotel(**added, false);
}

bool HotelsSoftMigrationFacade::IsCurrentHotelInProgress(std::string_view branch, const LocationInfo& hotel) {
    const Shared<LocationState> saved = begun.TryGetLocationState(branch, hotel);
    bool hasUpgrades = false;
    // An upgrade counts from its first tier, or already while its timer runs. Whatever these signs
    // say, a hotel that is not the actual one is not in progress.
    if (saved)
        for (const auto& [id, upgrade] : saved->upgrades)
            hasUpgrades |= upgrade.tier > 0 || (upgrade.timer && OffTimerDataUtils::IsActive(*upgrade.timer));
    return (hasUpgrades || begun.HotelInProgress(branch, hotel)) && begun.IsActualHotel(hotel.Name);
}

// A hotel in progress goes one of two ways. With remoteData.soft it keeps its balance until it is
// forced; without it, it is switched at once and listed for compensation. A hotel not in progress
// is switched without compensation. Where several balances have unique coins, the first in the
// dictionary's order is taken.
void HotelsSoftMigrationFacade::CheckAndMigrateHotel(LocationInfo& hotel, bool force) {
    static constexpr std::string_view branch = HotelsId::CoreHotelId;
    if (!IsActive() || hotel.Balance().Main.UniqueCoin) return;
    const std::string* unique = nullptr;
    for (const auto& [id, balance] : hotel.BalanceDictionary)
        if (!unique && balance.Main.UniqueCoin) unique = &id;
    const bool isInProgress = IsCurrentHotelInProgress(branch, hotel);
    if (!unique || (isInProgress && remoteData.soft && !force)) return;
    // If the switch fails, nothing is promised, announced or credited.
    if (!balances.SwitchLocationBalance(branch, hotel, *unique)) return;

    if (isInProgress && !remoteData.soft) AddHotelForCompensation(hotel.Name);
    Log::Info("[HotelsSoftMigration] Hotel {0} switched to balance with unique soft coin: {1}", hotel.Name, *unique);
    EventManager::Fire(OnHotelMigrationToSoftCoin{hotel});
    // A hotel already begun gets the amount of the region's coins into its own purse: with 300
    // there, 300 are added. Without a wallet or an entry for the region its purse stays as it is.
    if (!begun.HotelInProgress(branch, hotel) || !state.State().wallet) return;
    if (const int* shared = state.State().wallet->coins.Find(hotel.Main.RegionIndex))
        coins.Core().ChangeHotelCoinsAmount(hotel.Name, *shared, true);
}

bool HotelsSoftMigrationFacade::IsHotelHasCompensation(const std::string& hotel) const {
    const auto& saved = state.State().hotelsSoftMigrationData;
    return saved && saved->hotelsWithCompensation.Contains(hotel);
}

void HotelsSoftMigrationFacade::AddHotelForCompensation(const std::string& hotel) {
    if (IsHotelHasCompensation(hotel)) return;
    state.State().hotelsSoftMigrationData.OrNew().hotelsWithCompensation.Add(hotel);
    StateChangedEvent::Fire();
    Log::Info("[HotelsSoftMigration] Hotel {0} added for soft coin compensation.", hotel);
}

const CashData& HotelsSoftMigrationFacade::GetReward() const { return config->DataSet().migrationConfig; }

void HotelsSoftMigrationFacade::MigrateCurrentHotelToUniqueSoftCurrency() {
    ProgressStrategy& core = *progress[HotelsId::CoreHotelId];
    const LocationInfoRef hotel = core.CurrentLocation();
    if (!hotel || !IsHotelHasCompensation(hotel->Name)) return;
    // Struck off before anything is paid, so that a second call for this hotel ends at the check
    // above. That check also proves that the saved data exists, hence no OrNew here.
    state.State().hotelsSoftMigrationData->hotelsWithCompensation.Remove(hotel->Name);
    streak->ForceStop();   // else he would win it without a level
    core.CompleteHotel(hotel->Main.RegionIndex, hotel->Main.LocationIndex);
    wallet.Payroll(GetReward(), {"hotels_soft_migration", "migrate"}, {.branch = HotelsId::CoreHotelId});
    StateChangedEvent::Fire();
    Log::Info("[HotelsSoftMigration] Migration for hotel with ID '{0}' completed successfully.", hotel->Name);
}

Task<> HotelsSoftMigrationFacade::InitRemoteHotelConfigVersionMigrationAsync() {
    struct List {
        std::vector<RemoteHotelsConfigVersionMigration> all;
        void Describe(Fields& f) { f(FIELDS(all)); }
    } list;
    const std::string text = co_await remoteSettings.GetStringAsync(versionsKey);
    // The setting holds a bare array, which gets a name here so that it can be read as a field. An
    // empty or unreadable text leaves the list as it was.
    if (!text.empty() && TryParse("{\"all\": " + text + "}", list)) remoteHotelsVersionMigrations = list.all;
}

// The wanted version stands on the left: version 3 with ">" is meant for a recorded 2, not for a
// 4. The text must be a number to its last character, so "1.5" passes and "1.5b" does not. An
// unknown comparison gives false.
bool RemoteHotelsConfigVersionMigration::IsMeant(double recorded) const {
    double wanted = 0;
    const char* end = version.data() + version.size();
    if (const auto [rest, error] = std::from_chars(version.data(), end, wanted); error != std::errc() || rest != end) return false;
    if (compare == ">=") return wanted >= recorded;
    if (compare == "<=") return wanted <= recorded;
    if (compare == ">") return wanted > recorded;
    if (compare == "<") return wanted < recorded;
    return compare == "==" && std::abs(wanted - recorded) <= 0.0001;
}

void HotelsSoftMigrationFacade::MigrateRemoteHotelConfigVersion(const RemoteHotelsConfigVersionMigration& migration) {
    // Each lookup leans on the one before. A missing branch, hotel or balance ends the migration,
    // as does a saved state that already has the wanted balance; a hotel without a saved state
    // goes on.
    const std::string branch = begun.TryGetLocationBranch(migration.hotelId);
    const auto* found = branch.empty() ? nullptr : hotels[branch]->GetAllInfos().Find(migration.hotelId);
    LocationInfo* hotel = found ? &**found : nullptr;
    const LocationBalanceInfo* balance = hotel ? hotel->BalanceDictionary.Find(migration.balanceId) : nullptr;
    const Shared<LocationState> saved = balance ? begun.TryGetLocationState(branch, *hotel) : nullptr;
    if (!balance || (saved && saved->balanceId == migration.balanceId)) return;
    const double recorded = versions.GetHotelConfigVersion(hotel->Name, migration.balanceId);
    if (!migration.IsMeant(recorded)) return;

    // Kept means that the config version is changed instead of the whole balance being switched.
    // It needs the current balance to be in the dictionary still.
    const bool isKept = migration.tryKeepCurrentBalance && hotel->BalanceDictionary.Has(hotel->CurrentBalanceId);
    if (isKept && recorded == balance->Version) return;   // or he would be paid for it at each start
    // Asked before the change below, while the old progress still stands. Where the next location
    // is ready already, no compensation is noted.
    if (!progress[branch]->IsNextLocationReady() && IsCurrentHotelInProgress(branch, *hotel)) AddHotelForCompensation(hotel->Name);
    if (migration.skipTutor) skipped->Jump(hotel->lastProgressLevel, true);
    if (isKept) balances.TryChangeHotelConfigVersion(*hotel, migration.balanceId);
    else balances.SwitchLocationBalance(branch, *hotel, migration.balanceId, true);
}

}
