/*
 * Decides whether the level to play next is a super-hard one and remembers in the save which of
 * them are used up. Preparing a level takes a snapshot of it and then marks it as used; from there
 * on the save leads to the usual level, so the snapshot and the playing flag answer for the
 * running level until it is left. Used levels are kept per hotel by level number. With the feature
 * switched off the questions about levels say no and nothing is marked.
 */
#include "state/progress/SuperHardLevelController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include <cmath>

namespace velmora {

static const Installer superHardLevelInstaller("SuperHardLevelInstaller", [](Container& c) {
    c.Single<SuperHardEnableProvider>();
    c.Single<SuperHardLevelController>();
});

bool SuperHardEnableProvider::IsEnabled() const {
    // A refusal matters just while the switch is paused: On wins over it, and a state other than
    // these two means off.
    return remote.State() == SwitchState::On || (remote.State() == SwitchState::Paused && !remote.IsRefused());
}

/// None when the player was never there.
static Shared<LocationState> FindHotel(ProgressControllerFacade& progress, LevelId level, std::string_view branch) {
    ProgressStrategy* strategy = progress[branch];
    RegionState* region = strategy ? strategy->Progress().regionsMap.Find(level.region) : nullptr;
    // The location is an index into the saved list here, so a negative one or one past the visited
    // hotels has to be caught before the access.
    const bool isVisited = region && level.location >= 0 && level.location < int(region->locations.size());
    return isVisited ? region->locations[level.location] : Shared<LocationState>();
}

bool IsSuperHardLevelCompleted(ProgressControllerFacade& progress, LevelId level, std::string_view branch) {
    const Shared<LocationState> hotel = FindHotel(progress, level, branch);
    // The set belongs to one hotel, so the level number alone is enough as key. An unvisited hotel
    // has completed none.
    return hotel && hotel->usedSuperHardLevels.Contains(level.level);
}

SuperHardLevelController::SuperHardLevelController() {
    // Coming back to the main menu announces a change, so that listeners there look at the state
    // again.
    Listen<Game_MainMenuControllerEnabled, &SuperHardLevelController::RaiseChanged>();
}

const LevelInfo* SuperHardLevelController::FindCurrentLevelInfo() const {
    return FindCurrentBranchLevelInfo(progress.CurrentProgress().CurrentLevelId());
}

const LevelInfo* SuperHardLevelController::FindCurrentBranchLevelInfo(LevelId level) const {
    return locationInfos.LocationInfosProvider().FindAppropriateLevelInfo(level);
}

bool SuperHardLevelController::IsOnSuperHardLevel() const {
    if (!IsEnabled()) return false;
    // Has to come before the lookup: the running level is already marked as used, and the lookup
    // would give the usual one.
    if (isPlayingSuperHardLevel) return true;
    const LevelInfo* next = FindCurrentLevelInfo();
    return next && next->IsSuperHard();
}

/// The one that is played has been used up, so that its number leads to the usual level already.
bool SuperHardLevelController::IsSuperHardLevelInfo(const LevelInfo* level) const {
    if (!IsEnabled() || !level) return false;
    // Compares ids with the snapshot from the preparation, because the info passed in may already
    // be the usual level of the same number.
    const bool isPlayed = isPlayingSuperHardLevel && lastPlayingLevelInfo && lastPlayingLevelInfo->IsSuperHard() &&
                          lastPlayingLevelInfo->LevelId == level->LevelId;
    return isPlayed || level->IsSuperHard();
}

bool SuperHardLevelController::IsLevelUsedAsSuperHardLevel(LevelId level, std::string_view branch) const {
    if (!IsEnabled() || !HotelsId::IsHotelId(branch)) return false;
    // A missing hotel gives false either way; looking it up first separates "not used" from "never
    // there", which is logged.
    if (FindHotel(progress, level, branch)) return IsSuperHardLevelCompleted(progress, level, branch);
    Log::Error("LocationState is not found for levelId: {0} and progressBranch: {1}", level.ToString(), branch);
    return false;
}

// Does nothing for a usual level, so callers may pass whatever level is current, null included.
void SuperHardLevelController::MarkAsUsed(const LevelInfo* level) {
    if (!IsEnabled() || !level || !level->IsSuperHard()) return;
    const LevelId id = level->GetLevelId();
    const Shared<LocationState> hotel = FindHotel(progress, id, progress.CurrentProgress().Id());
    if (!hotel) return;
    hotel->usedSuperHardLevels.Add(id.level);
    // Fired after the number is in the set, so that listeners see the changed save.
    StateChangedEvent::Fire();
}

void SuperHardLevelController::SkipCurrentSuperHardLevel() {
    // Marking comes first: whoever reacts to the skip then finds the usual level as the current
    // one.
    MarkAsUsed(FindCurrentLevelInfo());
    Skipped();
}

// Rounds to the nearest whole number. In the default rounding mode a half goes to the even
// neighbour: 2.5 becomes 2 and 3.5 becomes 4.
int SuperHardLevelController::MultiplyLevelReward(int amount) { return int(std::lrint(float(amount) * LevelRewardsMultiplier)); }
int SuperHardLevelController::DeMultiplyLevelReward(int amount) { return int(std::lrint(float(amount) / LevelRewardsMultiplier)); }

void SuperHardLevelController::OnLevelPrepare(bool) {
    const LevelInfo* level = FindCurrentLevelInfo();
    // Still reads the old flag and snapshot, so preparing the same super-hard level again without
    // leaving it keeps it super-hard although it is used up.
    isPlayingSuperHardLevel = IsSuperHardLevelInfo(level);
    // A copy, taken before the marking, keeps the level as it was when it began.
    lastPlayingLevelInfo = level ? Opt<LevelInfo>(*level) : Opt<LevelInfo>();
    MarkAsUsed(level);
    Changed();
}

void SuperHardLevelController::OnLevelOut() {
    isPlayingSuperHardLevel = false;
    lastPlayingLevelInfo = {};
    // Raised after both fields are cleared, so listeners no longer see a running level.
    Changed();
}

void SuperHardLevelController::OnLevelReset() {
    const LevelInfo* next = IsEnabled() ? FindCurrentLevelInfo() : nullptr;
    const bool isSuperHard = next && next->IsSuperHard();
    // Stores the new flag and compares it with the old one in a single step, so a reset that
    // changes nothing stays silent. The snapshot is left as it is.
    if (std::exchange(isPlayingSuperHardLevel, isSuperHard) != isSuperHard) Changed();
}

void SuperHardLevelController::DebugClearUsedSuperHardLevelsGreaterThenLevel(LevelId level) {
    // The given level goes too: with 3, 7 and 9 used, level 7 leaves just 3. Walking from the back
    // keeps the indexes still to be visited valid after a removal.
    if (const Shared<LocationState> hotel = FindHotel(progress, level, progress.CurrentProgress().Id()))
        for (int i = int(hotel->usedSuperHardLevels.size()) - 1; i >= 0; --i)
            if (hotel->usedSuperHardLevels[i] >= level.level) hotel->usedSuperHardLevels.RemoveAt(i);
    Changed();
}

}
