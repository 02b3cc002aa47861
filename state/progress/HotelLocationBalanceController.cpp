/*
 * Chooses which of its balances each hotel plays with, and keeps the id in the saved location
 * state in step with the one applied to the LocationInfo. Construction applies the saved ids at
 * once, then asks the remote switch and, if it is on, loads a list of hotel and balance pairs.
 * OnProgressInit applies that list to hotels not yet begun, so one in play keeps its numbers.
 * Changes of a saved id go through SwitchLocationBalance, which also stores the config version and
 * fires the events.
 */
#include "state/progress/HotelLocationBalanceController.h"
#include "core/IStateProvider.h"
#include "core/events/AccountEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/utils/JsonParseHelper.h"
#include "messages/HotelConfigVersion.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"
#include "state/progress/HotelsId.h"
#include "state/progress/RegionAndHotelProgressInfo.h"

namespace velmora {

static constexpr const char* RemoteHotelsBalanceKey = "LocationsBalanceKey";   // names the setting that holds the list
static constexpr const char* DefaultHotelsBalanceKey = "LocationsBalanceSettings";
static const std::string DefaultBalance(HotelsId::DefaultBalanceId);

void RemoveHotelLocationBalanceId::Describe(Fields& f) { f(FIELDS(hotelId, balanceId)); }

// A gap at any level, from the whole record down to the balance id, gives 0, and reading makes no
// records.
double HotelsConfigVersionSaveProvider::GetHotelConfigVersion(const std::string& hotel, const std::string& balanceId) const {
    const auto& saved = state.State().hotelConfigVersion;
    const auto* entry = saved ? saved->hotelVersionConfigs.Find(hotel) : nullptr;
    const double* version = entry ? entry->balanceVersions.Find(balanceId) : nullptr;
    return version ? *version : 0;
}

void HotelsConfigVersionSaveProvider::ChangeHotelConfigVersion(const std::string& hotel, const std::string& balanceId, double version) {
    // Versions are kept per hotel and then per balance id, so storing one leaves those of the
    // hotel's other balances as they were.
    state.State().hotelConfigVersion.OrNew().hotelVersionConfigs.OrNew(hotel).balanceVersions.Set(balanceId, version);
    StateChangedEvent::Fire();
}

HotelLocationBalanceController::HotelLocationBalanceController() {
    Listen<OnProgressInit, &HotelLocationBalanceController::InitRemoveHotels>();
    Listen<&HotelLocationBalanceController::AddLocation>();
    Listen<ResolveConflict, &HotelLocationBalanceController::OnResolveConflict>();
    // Does not wait for the remote answer: hotels get their saved balance first, and the remote
    // list can change it later.
    PreInitLocation();
    InitAsync();
}

// Three outcomes: Off returns hotels to the default balance where HardReset allows it, On loads
// the remote list, and any other state leaves the balances as they are. Only On sets isInit, on
// which AddLocation and OnResolveConflict depend.
Task<> HotelLocationBalanceController::InitAsync() {
    co_await time.WaitPersistedDataLoaded();
    const SwitchState remote = co_await remoteSwitch.Ask();
    if (remote == SwitchState::Off) {
        HardReset();
        Log::Info("[HotelLocationBalance] Feature hard disabled.");
        co_return;
    }
    if (remote != SwitchState::On) {
        Log::Info("[HotelLocationBalance] Feature is paused.");
        co_return;
    }
    co_await InitRemoteHotelsIdsAsync();
    // Reached even when the list was empty or did not parse; hotels that are not in the list then
    // count as having the default balance.
    isInit = true;
}

// Works in two steps: one setting gives the name of another, and that one holds the list. So a
// different list can be chosen by changing the name alone. When no name is set, the default one is
// used.
Task<> HotelLocationBalanceController::InitRemoteHotelsIdsAsync() {
    std::string key = co_await remoteSettings.GetStringAsync(RemoteHotelsBalanceKey);
    if (key.empty()) {
        Log::Info("[HotelLocationBalance] Remote LocationsBalanceKey doesnt exist ");
        key = DefaultHotelsBalanceKey;
    }
    std::string text = co_await remoteSettings.GetStringAsync(key);
    if (text.empty()) {
        Log::Info("[HotelLocationBalance] Init remote HotelsIds failed.");
        co_return;
    }
    struct List {
        std::vector<RemoveHotelLocationBalanceId> all;
        void Describe(Fields& f) { f(FIELDS(all)); }
    } list;
    // The setting holds a bare JSON array, while the parser fills a record with named fields, so
    // the text is wrapped: [x, y] becomes {"all": [x, y]}. If it does not parse, remoteBalances
    // stays untouched.
    if (!TryParse("{\"all\": " + text + "}", list)) co_return;
    remoteBalances = list.all;
    std::string ids;
    for (const RemoveHotelLocationBalanceId& remote : remoteBalances) ids += "\n" + remote.hotelId + " - " + remote.balanceId;
    Log::Info("[HotelLocationBalance] Init remote HotelsIds done. Key {0}. Id amount = {1}.\nIds:{2}", key, remoteBalances.size(), ids);
}

// Calls SwitchBalance on the info directly, because a valid saved id needs no new save, version or
// event. Only an id that no longer exists takes the longer way, inside GetCurrentOrValidBalanceId.
void HotelLocationBalanceController::PreInitLocation() {
    for (HotelLocationInfosProvider& branch : hotels.AllProviders())
        for (const auto& [name, location] : branch.GetAllInfos())
            location->SwitchBalance(GetCurrentOrValidBalanceId(branch.Id(), *location));
}

// Gives the saved id if the hotel still has such a balance, and the default otherwise. An empty or
// unknown id is also replaced in the save. A hotel without saved state gets the default with
// nothing written.
std::string HotelLocationBalanceController::GetCurrentOrValidBalanceId(std::string_view branch, LocationInfo& location) {
    Shared<LocationState> saved = begun.TryGetLocationState(branch, location);
    if (!saved) return DefaultBalance;
    if (location.BalanceDictionary.Has(saved->balanceId)) return saved->balanceId;
    if (saved->balanceId.empty())
        Log::Warning("[HotelLocationBalance] Balance ID is empty for hotel {0}. Switching to default balance ID: Default.", location.Name);
    else
        Log::Warning("[HotelLocationBalance] Balance for hotel {0} with ID '{1}' not found. Switching to Default balance.", location.Name,
                     saved->balanceId);
    SwitchLocationBalance(branch, location, DefaultBalance);
    return DefaultBalance;
}

bool HotelLocationBalanceController::SwitchLocationBalance(std::string_view branch, LocationInfo& location, const std::string& balanceId,
                                                           bool force) {
    // Checked before anything is touched, so an unknown id leaves both the save and the info as
    // they were.
    if (!location.BalanceDictionary.Has(balanceId)) {
        Log::Warning("[HotelLocationBalance] Balance for location {0} with ID '{1}' not found.", location.Name, balanceId);
        return false;
    }
    Shared<LocationState> saved = begun.TryGetLocationState(branch, location);
    // Without saved state there is nowhere to keep the id, so force does not help there. Force
    // only lets the same id through again, which reapplies the balance and stores its version
    // anew.
    if (!saved || (saved->balanceId == balanceId && !force)) return false;
    // The id, the info and the version are all set before OnSwitchLocationBalance fires, so its
    // listeners find the switch complete.
    saved->balanceId = balanceId;
    location.SwitchBalance(balanceId);
    TryChangeHotelConfigVersion(location, balanceId);
    EventManager::Fire(OnSwitchLocationBalance{location.Name});
    StateChangedEvent::Fire();
    return true;
}

void HotelLocationBalanceController::TryChangeHotelConfigVersion(const LocationInfo& location, const std::string& balanceId) {
    if (const LocationBalanceInfo* balance = location.BalanceDictionary.Find(balanceId))
        versions.ChangeHotelConfigVersion(location.Name, balanceId, balance->Version);
    else Log::Warning("[HotelLocationBalance] Balance for location {0} with ID '{1}' not found.", location.Name, balanceId);
}

std::string HotelLocationBalanceController::DebugGetLocationBalance(const LocationInfo& location, std::string_view branch) {
    Shared<LocationState> saved = begun.TryGetLocationState(branch, location);
    // The saved id wins; with no state or an empty id, the answer is what the remote list would
    // give.
    return saved && !saved->balanceId.empty() ? saved->balanceId : GetRemoteBalance(location.Name);
}

std::string HotelLocationBalanceController::GetRemoteBalance(std::string_view hotel) const {
    // The first entry for a hotel decides, and a hotel that is not listed gets the default.
    for (const RemoveHotelLocationBalanceId& remote : remoteBalances)
        if (remote.hotelId == hotel) return remote.balanceId;
    return DefaultBalance;
}

/// In every branch where the hotel has not been begun. The first of a region has begun with its region.
void HotelLocationBalanceController::TrySwitchLocationBalanceHotels(std::string_view hotel, const std::string& balanceId) {
    // An entry without a balance id leaves its hotel alone.
    if (balanceId.empty()) return;
    for (HotelLocationInfosProvider& branch : hotels.AllProviders())
        for (const auto& [name, location] : branch.GetAllInfos()) {
            if (location->Name != hotel) continue;
            // For index 0 the whole region is asked about, for index 1 and up only the hotel
            // itself. So the third hotel of a region in play can still switch, while the first
            // cannot.
            bool isFirst = location->Main.LocationIndex == 0;
            if (!(isFirst ? begun.RegionInProgress(branch.Id(), *location) : begun.HotelInProgress(branch.Id(), *location)))
                SwitchLocationBalance(branch.Id(), *location, balanceId);
        }
}

// Runs on OnProgressInit and again after a conflict. The closing event fires even when the list is
// empty, so it tells that the pass is over, not that a balance changed.
void HotelLocationBalanceController::InitRemoveHotels() {
    for (const RemoveHotelLocationBalanceId& remote : remoteBalances) TrySwitchLocationBalanceHotels(remote.hotelId, remote.balanceId);
    isAppliedOnce = true;
    EventManager::Fire(velmora::OnHotelLocationBalanceInit{});
}

void HotelLocationBalanceController::AddLocation(const OnAddLocation& event) {
    if (!event.LocationInfo) return;
    // Once the remote list has been handled, the new hotel gets its listed balance in the branches
    // where it has not begun, and OnAddLocationBalance follows.
    if (isInit) {
        TrySwitchLocationBalanceHotels(event.LocationInfo->Name, GetRemoteBalance(event.LocationInfo->Name));
        EventManager::Fire(OnAddLocationBalance{*event.LocationInfo});
        return;
    }
    // Until then only the default is applied, in the first branch that knows the hotel by name,
    // and OnAddLocationBalance does not fire.
    for (HotelLocationInfosProvider& branch : hotels.AllProviders())
        if (const auto* location = branch.GetAllInfos().Find(event.LocationInfo->Name)) {
            SwitchLocationBalance(branch.Id(), **location, DefaultBalance);
            return;
        }
}

/// The state was replaced by one from elsewhere.
void HotelLocationBalanceController::OnResolveConflict() {
    if (!isInit) return;
    // The order matters: the infos must first match the ids in the new state, and only then can
    // the remote list be laid over the hotels that this state has not begun.
    PreInitLocation();
    InitRemoveHotels();
    EventManager::Fire(OnHotelLocationBalanceResolveConflict{});
}

// Asks about the region even for its later hotels, unlike TrySwitchLocationBalanceHotels: while a
// region is in progress, a hotel in it that was never entered keeps its balance too. Regions for
// which RegionHasUniqueBalance holds are also left as they are.
void HotelLocationBalanceController::HardReset() {
    for (HotelLocationInfosProvider& branch : hotels.AllProviders())
        for (const auto& [name, location] : branch.GetAllInfos())
            if (!begun.RegionInProgress(branch.Id(), *location) && !begun.RegionHasUniqueBalance(branch.Id(), *location, DefaultBalance))
                SwitchLocationBalance(branch.Id(), *location, DefaultBalance);
}

}
