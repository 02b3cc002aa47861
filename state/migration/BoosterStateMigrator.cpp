/*
 * Marks lessons as shown for a player whose furthest level lies beyond the level where each lesson
 * belongs. FurthestLevel finds that level from the saved regions, and BoostersAvailability
 * compares it with the tables of boosters and objectives and with the single level of the hotel
 * chooser. A state without a known level is left as it is.
 */
#include "state/migration/BoosterStateMigrator.h"
#include "messages/BoosterName.h"
#include "messages/BoosterState.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/WalletState.h"
#include "state/progress/LevelIdUtils.h"

namespace velmora {

using state::boosters::BoosterName;

static constexpr struct {
    BoosterName booster;
    LevelId level;
} boosterLessons[] = {
    {BoosterName::SuperStaff, {0, 0, 6}},  {BoosterName::DoubleIncome, {0, 1, 5}}, {BoosterName::SuperStation, {0, 0, 27}},
    {BoosterName::DjinnTonic, {0, 0, 23}}, {BoosterName::Rocket, {0, 0, 9}},
};
static constexpr LevelId hotelChooserLesson{0, 0, 6};
static constexpr struct {
    int objective;
    LevelId level;
} objectiveLessons[] = {{2, {0, 0, 5}}, {3, {0, 0, 20}}};

// Takes the last location of the last region that the map yields. Missing progress, no regions or
// no locations give Unknown.
static LevelId FurthestLevel(const PlayerState& state) {
    if (!state.progress || state.progress->regionsMap.empty()) return LevelId::Unknown;
    const state::progress::RegionState* last = nullptr;
    for (auto [index, region] : state.progress->regionsMap) last = &region;
    if (last->locations.empty()) return LevelId::Unknown;
    return LevelIdUtils::ConvertToLevelId(last->locations[last->locations.size() - 1].levelId);
}

void BoosterStateMigrator::BoostersAvailability(PlayerState& state) {
    const LevelId current = FurthestLevel(state);
    // Past this point state.progress is known to exist, since FurthestLevel gives Unknown without
    // it; the lines below rely on that.
    if (current.IsUnknown()) return;
    // Only boosters already in the wallet are marked; none is added. The level must be passed, not
    // just reached: at {0, 0, 6} SuperStaff is still unmarked, at {0, 0, 7} it is marked.
    for (const auto& [booster, level] : boosterLessons)
        if (auto* owned = state.wallet ? state.wallet->boosters.Find(int(booster)) : nullptr; owned && current > level)
            owned->tutorShown = true;
    if (current > hotelChooserLesson) state.progress->hotelChooserTutorShown = true;
    for (const auto& [objective, level] : objectiveLessons)
        if (current > level) state.progress->objectivesTutors[objective] = true;
}

}
