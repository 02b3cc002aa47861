/*
 * Reads and changes the saved progress of one hotel branch: the regions and hotels that are open,
 * the next level in each, and the hotel where the player is. Init and PostLoad bring the save into
 * line with the hotels of the configs and choose the current one; CompleteLevel and LoseLevel move
 * it on during play. The save is fetched through Progress at each use, so a newly loaded one is
 * picked up at once, while currentLocation and isGuest are kept beside it. The core branch is
 * sequential, the others are not.
 */
#include "state/progress/ProgressStrategy.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/LocationState.h"
#include "messages/PlayerCommonStatsData.h"
#include "messages/PlayerState.h"
#include "messages/UpgradeState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/LivesController.h"
#include <algorithm>

namespace velmora {

using LevelIdUtils::ConvertToLevelId;
using LevelIdUtils::ConvertToLevelIdData;

bool ProgressStrategy::IsSequential() const { return branch.id == HotelsId::CoreHotelId; }

/// A damaged save may name any place; the way there would be endless.
static void KeepInRange(LevelIdData& level, const HotelBranch& branch) {
    constexpr int most = HotelLocationInfosProvider::LastRegion, mostLevels = 1'000'000;
    // An event branch stays in its own region, whatever the save names. Elsewhere a region of -5
    // becomes 0, and a level of 2'000'000 becomes 1'000'000.
    const int region = branch.isOfEvent ? branch.region : std::clamp(level.region, 0, most);
    LevelIdUtils::CopyValue(level, {region, std::clamp(level.location, 0, most), std::clamp(level.level, 0, mostLevels)});
}

// The core branch has a field of its own, some branches bring a function that finds their record,
// and the rest share a map by id. This is more than a getter: it creates a missing record and
// level, and corrects a level out of range in the save itself.
ProgressState& ProgressStrategy::Progress() {
    PlayerState& player = state.State();
    ProgressState* saved = IsSequential()      ? &player.progress.OrNew()
                           : branch.progress ? &branch.progress(player)
                                             : &player.progressStateMap.OrNew(std::string(Id()));
    if (!saved->levelId) {
        saved->levelId.OrNew();
        StateChangedEvent::Fire();
    }
    KeepInRange(*saved->levelId, branch);
    return *saved;
}

HotelLocationInfosProvider& ProgressStrategy::Hotels() { return *(*hotels)[branch.id]; }

RegionState* ProgressStrategy::FindRegion(int region) { return Progress().regionsMap.Find(region); }

// A location of -1 means the last saved hotel. With 3 hotels it finds index 2; with none it stays
// -1 and gives null. Callers for whom -1 means "no hotel" have to rule it out first.
LocationState* ProgressStrategy::FindLocation(int region, int location) {
    RegionState* found = FindRegion(region);
    if (!found) return nullptr;
    int count = int(found->locations.size());
    if (location == -1) location = count - 1;
    return location >= 0 && location < count ? &found->locations[location] : nullptr;
}

/// A guest plays the first level of the house, and what is saved stays as it was.
LevelId ProgressStrategy::CurrentLevelId() {
    // Relies on PostLoad, which makes a hotel current before it sets isGuest.
    if (isGuest) return {currentLocation->Main.RegionIndex, currentLocation->Main.LocationIndex, 0};
    return ConvertToLevelId(Progress().levelId);
}

int ProgressStrategy::FailCount() {
    LevelId level = CurrentLevelId();
    LocationState* location = FindLocation(level.region, level.location);
    return location ? location->failCount : 0;
}

bool ProgressStrategy::IsOnRateUsLevel() {
    LevelId level = CurrentLevelId();
    LocationInfoRef info = Hotels().GetLocationInfo(level, true);
    return info && info->Balance().IsRateUsLevel(level.level);
}

bool ProgressStrategy::IsCycledLevel(LevelId level) {
    const ChapterInfo* chapter = Hotels().FindChapterInfo(level);
    return chapter && chapter->IsCycled;
}

// If the highest region has no saved hotel, no level counts as reached, so that is checked before
// the comparison.
bool ProgressStrategy::IsLevelReached(LevelId level) { return FindLocation(MaxRegionIndex(), -1) && LastLocationLevelId() >= level; }

/// A special hotel counts as visited with any other of its region.
bool ProgressStrategy::IsLocationVisited(int region, int location) {
    // Without the check for a negative index, -1 would find the last hotel and count as visited.
    return IsSequential() ? location >= 0 && FindLocation(region, location) : bool(FindRegion(region));
}

// In the core branch a hotel is ready if it was visited or is an initial one, or if the hotel
// before it is finished. Levels count from 0, so with 40 progress levels the next hotel opens when
// the level to play reaches 40, after level 39 is won. Elsewhere the hotel must be known and, in a
// branch with tickets, its ticket owned; the order plays no part.
bool ProgressStrategy::IsLocationReady(int region, int location) {
    if (!IsSequential()) {
        const LocationInfoRef hotel = Hotels().GetLocationInfo(region, location);
        return hotel && (!branch.tickets || tickets.HasTicket(hotel->Name));
    }
    if (IsLocationVisited(region, location) || Hotels().IsInitialLocation(region, location)) return true;
    Opt<LevelId> previous = Hotels().TryGetPrevLocationNum({region, location, 0});
    if (!previous || !IsLocationVisited(previous->region, previous->location)) return false;
    const LocationMainInfo* main = Hotels().GetLocationMainInfo(previous->region, previous->location);
    return main && Hotels().CheckLocationExists(region, location) &&
           GetLocationLevel(previous->region, previous->location) >= main->ProgressLevelsCount;
}

// Special branches have no next hotel here, so for them the answer is false.
bool ProgressStrategy::IsNextLocationReady(LevelId level) {
    Opt<LevelId> next = IsSequential() ? Hotels().TryGetNextLocationNum(level) : Opt<LevelId>();
    return next && IsLocationReady(next->region, next->location);
}

int ProgressStrategy::OpenHotelsCount() {
    std::size_t count = 0;
    for (auto [index, region] : Progress().regionsMap) count += region.locations.size();
    return int(count);
}

int ProgressStrategy::MaxRegionIndex() {
    // Starts from the region of the current level, which may not be in the map yet. Indexes in the
    // map above LastRegion are passed over, so a damaged save can't stretch the result.
    int last = ConvertToLevelId(Progress().levelId).region;
    for (auto [index, region] : Progress().regionsMap)
        if (index <= HotelLocationInfosProvider::LastRegion) last = std::max(last, index);
    return last;
}

// Gives -1 for a region that isn't saved and for one without hotels. AddLocation counts on this:
// -1 + 1 makes 0 the first index it accepts.
int ProgressStrategy::GetMaxLocationIndex(int region) {
    RegionState* found = FindRegion(region);
    return found ? int(found->locations.size()) - 1 : -1;
}

// A hotel that isn't saved gives -1, one with nothing won gives 0. IsLocationReady compares the
// result with the number of levels, and SetCurrentLocation raises -1 to 0.
int ProgressStrategy::GetLocationLevel(int region, int location) {
    LocationState* found = location >= 0 ? FindLocation(region, location) : nullptr;
    return found ? ConvertToLevelId(found->levelId).level : -1;
}

// Here -1 does mean the last hotel of the region, and a missing hotel gives the start level.
LevelId ProgressStrategy::GetCurrentLocationLevelId(int region, int location) {
    LocationState* found = FindLocation(region, location);
    return found ? ConvertToLevelId(found->levelId) : LevelId::Start;
}

std::string ProgressStrategy::LastLocationName() {
    LocationState* last = FindLocation(MaxRegionIndex(), -1);
    return last ? last->name : "";
}

LocationInfoRef ProgressStrategy::LastVisitedLocationInfo() {
    LevelId last = LastLocationLevelId();
    LocationInfoRef info = Hotels().GetLocationInfo(last, true);
    if (!info) Log::Error("ProgressStrategy. LocationInfo for last ready location is null. R:{0}, L:{1}", last.region, last.location);
    return info;
}

// Tries three choices in turn: the hotel after the last saved one if it is ready, the last visited
// one, and the first hotel in the configs. The result is null if there are no hotels at all.
LocationInfoRef ProgressStrategy::LastReadyLocationInfo() {
    int region = MaxRegionIndex();
    Opt<LevelId> next = Hotels().TryGetNextLocationNum({region, GetMaxLocationIndex(region), 0});
    if (FindRegion(region) && next && IsLocationReady(next->region, next->location))
        if (LocationInfoRef info = Hotels().GetLocationInfo(*next)) return info;
    if (LocationInfoRef visited = LastVisitedLocationInfo()) return visited;
    Log::Warning("Last visited location not found. Returning the first available location.");
    return Hotels().GetAllInfos().IsEmpty() ? nullptr : Hotels().GetAllInfos().begin()->value;
}

ProgressStrategy::Upgrades* ProgressStrategy::GetUpgrades(int region, int location) {
    LocationState* found = location >= 0 ? FindLocation(region, location) : nullptr;
    return found ? &found->upgrades : nullptr;
}

// A level outside the linear order, or one played as a guest, adds to the win streak and clears
// the fails but leaves the next level alone. Otherwise a win in {1, 2, 14} writes {1, 2, 15} to
// the branch, the hotel and the region. AddLevel comes first so that the hotel's record exists,
// and the events come last so that listeners see the finished state.
void ProgressStrategy::CompleteLevel(bool isLinearLevel) {
    LevelId level = CurrentLevelId();
    isLinearLevel &= !isGuest;
    if (isLinearLevel) AddLevel(level);
    if (LocationState* location = FindLocation(level.region, level.location)) location->failCount = 0;
    ++Progress().winCount;
    if (isLinearLevel) {
        ++level.level;
        SetLevel(level);
        if (RegionState* region = FindRegion(level.region)) region->currentLevel = ConvertToLevelIdData(level);
    }
    lives->RestoreDroppedLive();
    StateChangedEvent::Fire();
    EventManager::Fire(Level_Complete{});
}

// Fails are counted for each hotel, wins for the branch as a whole. A loss in any hotel therefore
// ends the streak, while a win clears only the fails of its own hotel.
void ProgressStrategy::LoseLevel() {
    LevelId level = CurrentLevelId();
    if (LocationState* location = FindLocation(level.region, level.location)) ++location->failCount;
    Progress().winCount = 0;
    StateChangedEvent::Fire();
}

/// The level to play next, in its branch and in its location.
void ProgressStrategy::SetLevel(LevelId level) {
    // From here on CurrentLevelId reads the save again and no longer the hotel of the guest.
    isGuest = false;
    Progress().levelId = ConvertToLevelIdData(level);
    if (LocationState* location = FindLocation(level.region, level.location)) location->levelId = ConvertToLevelIdData(level);
}

void ProgressStrategy::MakeCurrent(LocationInfoRef location) {
    currentLocation = std::move(location);
    EventManager::Fire(ProgressLocationUpdated{currentLocation});
}

/// Nobody is sent where there is no hotel, not even by force: the save would lead nowhere for good.
bool ProgressStrategy::CanEnter(int region, int location, bool force, bool silent) {
    if (Hotels().GetLocationInfo(region, location, true) && (force || IsLocationReady(region, location))) return true;
    if (!silent && IsSequential() && !isGuest)
        Log::Error("Can't set location, it's not ready! Region: {0}, location: {1}", region, location);
    return false;
}

void ProgressStrategy::SetCurrentLocation(int region, int location, bool force, bool silent) {
    if (!CanEnter(region, location, force, silent)) return;
    // A hotel that isn't saved yet reports -1 and is entered at level 0; a known one goes on where
    // it was left.
    LevelId level(region, location, std::max(GetLocationLevel(region, location), 0));
    Progress().levelId = ConvertToLevelIdData(level);
    // Creates the hotel's record if it is missing. SetLevel skips a hotel without a record, so it
    // has to come after this.
    AddLevel(level);
    SetLevel(level);
    MakeCurrent(Hotels().GetLocationInfo(level));
}

void ProgressStrategy::SetCurrentLocation(const LocationInfo& location, bool force) {
    int region = location.Main.RegionIndex, index = location.Main.LocationIndex;
    // The save is searched by name, as a hotel may have another index there than in the configs.
    // If the configs place it at 1-4 and the save at 1-3, the player enters 1-3.
    for (auto [savedRegion, saved] : Progress().regionsMap)
        if (int found = saved.locations.FindIndex([&](const LocationState& l) { return l.name == location.Name; }); found >= 0) {
            region = savedRegion;
            index = found;
        }
    if (!CanEnter(region, index, force, false)) return;
    MakeCurrent(Hotels().GetLocationInfo(location.Name));
    SetCurrentLocation(region, index, force, false);
}

// Opens a hotel without sending the player there, unless the branch has no current hotel yet. An
// unknown name changes nothing.
void ProgressStrategy::InitLocationProgressData(std::string_view locationName) {
    const LocationMainInfo* main = Hotels().GetLocationMainInfo(locationName);
    if (!main) return;
    AddLevel({main->RegionIndex, main->LocationIndex, 0});
    if (!currentLocation) SetCurrentLocation(main->RegionIndex, main->LocationIndex, false, true);   // the first of a special branch
}

// Opens everything on the way to the level. For {2, 1, 5} in a branch that begins at region 0,
// these are all hotels of regions 0 and 1, then 2-0 and 2-1. What is already saved is skipped with
// its progress intact, so calling this again does no harm to it.
void ProgressStrategy::AddLevel(LevelId level) {
    for (int r = branch.region; r < level.region; ++r) {
        AddRegion(r, {r, 0, 0});
        if (Hotels().GetMaxLocationNum(r) < 0) Log::Error("ProgressStrategy. RegionInfo is null. R:{0}", r);
        for (int l = 0; l <= Hotels().GetMaxLocationNum(r); ++l) AddLocation(r, l);
    }
    AddLocationsOfRegion(level);
}

// Leaves earlier regions alone, which is why DebugSetLevel uses it by itself for special branches.
void ProgressStrategy::AddLocationsOfRegion(LevelId level) {
    AddRegion(level.region, level);
    for (int l = 0; l <= level.location; ++l) AddLocation(level.region, l);
    // AddRegion sets up coins only when it creates the region, so a region that came with the save
    // is covered here.
    InitCoins(level);
}

void ProgressStrategy::AddRegion(int region, LevelId level) {
    if (!Hotels().GetRegions().Has(region) || FindRegion(region)) return;
    Progress().regionsMap.Add(region, New<RegionState>()).currentLevel.OrNew();
    InitCoins(level);
}

void ProgressStrategy::InitCoins(LevelId level) {
    if (!Hotels().GetRegions().Has(level.region)) return;
    Log::Guarded([&] { (*coins)[branch.id]->TryInitRegionCoins(level, Hotels().GetInitialCoins(level)); });
}

// A hotel's place in the list is its index, so hotels are only ever appended. With 2 saved, only
// index 2 is accepted: 0 and 1 exist, and 3 would leave a gap. A name already in the list isn't
// added again, even if its index differs from the configs. AddRegion has to come first, as the
// region's record is used without a check.
void ProgressStrategy::AddLocation(int region, int location) {
    const RegionInfo* info = Hotels().GetRegions().Find(region);
    if (!info || location != GetMaxLocationIndex(region) + 1 || location >= int(info->Locations.size())) return;
    const std::string& name = info->Locations[location];
    List<LocationState>& saved = FindRegion(region)->locations;
    if (saved.Find([&](const LocationState& other) { return other.name == name; })) return;

    auto added = New<LocationState>();
    added->name = name;
    added->levelId = ConvertToLevelIdData({region, location, 0});
    added->incomeTimer = OffTimerDataUtils::CreateInitializedData();
    // The very first hotel, 0-0, keeps a timer that isn't running. For the others the income
    // cooldown begins when they are added.
    if (region > 0 || location > 0)
        OffTimerDataUtils::StartTimer(*added->incomeTimer, time.DateTimeNowUtc(),
                                      TimeSpan::FromSeconds(GeneralConfigs::HotelsIncomeCooldown));
    saved.Add(added);
    EventManager::Fire(OnAddLocation{Hotels().GetLocationInfo(region, location)});
}

/// The player was given levels far ahead: the hotels on the way there are done. Who has been further keeps all.
void ProgressStrategy::BonusSetLevel(LevelId level) {
    if (IsLevelReached(level)) return;
    // Fired before anything changes, so listeners can still read the old progress.
    // Progress_LevelGiven follows when the new one is in place.
    EventManager::Fire(ProgressJump{std::string(Id()), level});
    DebugSetLevel(level);
    if (IsSequential()) MakePreviousHotelsCompleted();
    EventManager::Fire(Progress_LevelGiven());
    StateChangedEvent::Fire();
}

static void RaiseAllUpgrades(LocationState& saved, const LocationInfo& hotel) {
    saved.upgrades.clear();
    for (const UpgradeItemData& item : hotel.Balance().UpgradesList) {
        UpgradeState& upgrade = saved.upgrades.OrNew(item.ItemId);
        upgrade.name = item.ItemId;
        // Tiers count from 0, so an item with 4 tiers ends at tier 3. Because the old entries were
        // cleared, upgrades that the configs don't list are gone afterwards.
        upgrade.tier = upgrade.shownTier = int(item.Tiers.size()) - 1;
        upgrade.timer = OffTimerDataUtils::CreateInitializedData();
    }
}

// Completes all saved hotels but the current one. These are the earlier ones only because
// DebugSetLevel has just cut off whatever lay beyond the given level.
void ProgressStrategy::MakePreviousHotelsCompleted() {
    LevelId current = CurrentLevelId();
    for (auto [region, saved] : Progress().regionsMap)
        for (int l = 0; l < int(saved.locations.size()); ++l)
            if (region != current.region || l != current.location) CompleteHotel(region, l);
}

void ProgressStrategy::CompleteHotel(int region, int location) {
    const LocationInfoRef info = Hotels().GetLocationInfo(region, location, true);
    LocationState* saved = FindLocation(region, location);
    if (!info || !saved) return;
    const LevelId cycled = info->FirstCycledLevel(), current = CurrentLevelId();
    // A hotel is done at its first cycled level, or after its progress levels if it has no cycle.
    // With a cycle from level 50, a hotel at 12 goes to 50 and one at 57 stays there.
    const int completed = cycled.IsUnknown() ? info->Main.ProgressLevelsCount : cycled.level;
    const LevelId level(region, location, std::max(completed, GetLocationLevel(region, location)));
    saved->levelId = ConvertToLevelIdData(level);
    RaiseAllUpgrades(*saved, *info);
    // The branch keeps its own copy of the level, which has to follow if this is the current
    // hotel. A guest is left out, as SetLevel would end the visit and overwrite the saved level.
    if (!isGuest && current.region == region && current.location == location) SetLevel(level);
}

void ProgressStrategy::UpgradeAllToMax(int region, int location) {
    LocationInfoRef hotel = Hotels().GetLocationInfo(region, location);
    LocationState* saved = FindLocation(region, location);
    if (hotel && saved) RaiseAllUpgrades(*saved, *hotel);
}

// Moves the player to exactly this level, forward or back. In the core branch the hotels beyond it
// are removed from the save; in a special branch the other hotels stay. If the hotel or the level
// isn't found, an error is logged and nothing changes.
void ProgressStrategy::DebugSetLevel(LevelId level) {
    Log::Info("ProgressController.DebugSetLevel: {0}", level.ToString());
    LocationInfoRef info = Hotels().GetLocationInfo(level, true);
    if (!info) {
        Log::Error("LocationInfo is null for lvlId:'{0}'.", level.ToString());
        return;
    }
    if (level.level < 0 || !Hotels().FindAppropriateLevelInfo(level))
        return Log::Error("{0} has no level '{1}'.", info->Name, level.ToString());
    // Without the ticket, IsLocationReady would refuse this hotel at the next load.
    if (branch.tickets) tickets.SetHasTicket(info->Name, true);
    if (IsSequential()) {
        AddLevel(level);
        // The loop walks a copy, because regions are removed from the map itself meanwhile.
        const auto reached = Progress().regionsMap;
        for (auto [index, region] : reached)
            if (index > level.region) Progress().regionsMap.Remove(index);
        // AddLevel has made sure of the region. For location 1 the list is cut from its end down
        // to 2 hotels.
        List<LocationState>& locations = FindRegion(level.region)->locations;
        while (int(locations.size()) > level.location + 1) locations.RemoveAt(int(locations.size()) - 1);
    } else AddLocationsOfRegion(level);
    SetLevel(level);
    if (LocationState* location = FindLocation(level.region, level.location)) location->failCount = 0;
    if (auto& stats = state.State().commonStats) stats->failCount[info->Name] = 0;
    MakeCurrent(info);
    StateChangedEvent::Fire();
}

/// The coins of its hotels are gone too.
void ProgressStrategy::ResetProgress() {
    // Has to come before the clearing, as the regions whose coins go are read from the map.
    for (auto [region, saved] : Progress().regionsMap) (*coins)[branch.id]->ForgetRegion(region);
    Progress().regionsMap.clear();
    // Forced, because after the clearing no hotel counts as visited. With no saved level left, the
    // first hotel starts at level 0.
    SetCurrentLocation(branch.region, 0, true, false);
    StateChangedEvent::Fire();
}

void ProgressStrategy::Init() {
    // The flag is set before the work, so a listener that leads back here during it can't start it
    // a second time.
    if (std::exchange(isInitialized, true)) return;
    LevelId level = CurrentLevelId();
    // The saved hotel is added first: in the core branch that makes it visited, and so ready for
    // SetCurrentLocation.
    AddLevel(level);
    SetCurrentLocation(level.region, level.location, false, false);
    Log::Info("[ProgressStrategy]Init: {0}", branch.id);
}

/// Nothing would be saved any more with a region that has no hotel.
void ProgressStrategy::DropEmptyRegions() {
    const auto reached = Progress().regionsMap;
    for (auto [index, region] : reached)
        if (region.locations.empty()) Progress().regionsMap.Remove(index);
}

/// The player goes on in his last hotel. One that was finished has led to the next; those of the special branches don't.
void ProgressStrategy::PostLoad() {
    DropEmptyRegions();
    Hotels().ShowReachedLocations(Progress());
    // With special hotels 0 to 3 saved and tickets for 0 and 1, the search steps from 3 down to 1.
    // Index 0 isn't tested here but by SetCurrentLocation. In the core branch a saved hotel is a
    // visited one, so the search ends at once.
    int region = MaxRegionIndex(), last = GetMaxLocationIndex(region);
    const LevelId lastLevel(region, last, 0);
    while (last > 0 && !IsLocationReady(region, last)) --last;   // of a special branch he may own only some
    // Asks about the last saved hotel, not the lowered index. Since the answer is yes only if a
    // next hotel exists, its value can be read directly.
    if (IsNextLocationReady(lastLevel)) {
        LevelId next = *Hotels().TryGetNextLocationNum(lastLevel);
        SetCurrentLocation(next.region, next.location, false, false);
    } else if (last >= 0) SetCurrentLocation(region, last, false, false);
    // SetCurrentLocation may have refused and left everything as it was, so the level in the save
    // is checked against the configs as well.
    const bool isKnown = bool(Hotels().GetLocationInfo(ConvertToLevelId(Progress().levelId), true));
    if ((currentLocation && isKnown) || !IsSequential()) return;
    // His hotel can't be shown, or has gone from the game. The one where he is may be that of another save.
    LocationInfoRef other = LastReadyLocationInfo();
    if (!other) return;
    // A ready hotel is entered for good and written to the save. One that isn't ready is only
    // shown, and the player stays there as a guest until a level is set.
    if (IsLocationReady(other->Main.RegionIndex, other->Main.LocationIndex)) return SetCurrentLocation(*other, false);
    MakeCurrent(other);
    isGuest = true;
}

}
