/*
 * Decides whether a level can end before its last guests, and what the work still open is worth.
 * The checks narrow down from the feature to the hotel to the level; once these and the goals
 * agree, the remaining work is read and handed to the calculator. LevelGuestSpawnGate asks the
 * same question of the running session and holds back new guests while the answer is yes.
 */
#include "level/early/EarlyLevelCompletionFacade.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/settings/FtueService.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/early/EarlyLevelCompletionFoodOrderStats.h"
#include "level/early/EarlyLevelCompletionRewardCalculator.h"
#include "level/goals/ObjectivesController.h"
#include "level/session/LevelController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer earlyLevelCompletionFacadeInstaller("EarlyLevelCompletionFacade", [](Container& c) {
    c.Single<EarlyLevelCompletionFoodOrderStats>();
    c.Single<EarlyLevelCompletionFacade>();
    AtStart<EarlyLevelCompletionFoodOrderStats>(c);
});

bool EarlyLevelCompletionFacade::IsFeatureEnabled() const { return ftue.IsEnabled(); }
LevelId EarlyLevelCompletionFacade::LimitLevelId() const { return LevelId::TryLoadFromString(ftue.RemoteData.ELCLimitLevelStr); }

bool EarlyLevelCompletionFacade::IsFeatureAvailableForHotel() const {
    if (!IsFeatureEnabled() || !progress.IsReady() || !progress.TargetBranchIsCore()) return false;
    const LevelId now = progress.CurrentProgress().CurrentLevelId();
    // Asks for the first level of the hotel, so a hotel in which the limit lies still counts. With
    // the limit at index 10 there, the hotel is available, but its level 12 is refused by the
    // check for levels.
    return LevelId{now.region, now.location, 0} < LimitLevelId();
}

/// Whoever has to last until the end, or plays for as much as he can, has no goal that he could reach before.
bool EarlyLevelCompletionFacade::IsFeatureAvailableForLevel(const LevelInfo& level) const {
    if (!IsFeatureAvailableForHotel() || level.IsSurvival) return false;
    const LevelId id = level.GetLevelId();
    // The first goal of at least 1 decides alone, and later ones are not looked at. Without such a
    // goal the level is not available.
    for (const auto& [type, goal] : level.Scores())
        if (goal >= 1) return type != ObjectiveType::Key && type != ObjectiveType::MatchKey && !id.IsUnknown() && id < LimitLevelId();
    return false;
}

bool EarlyLevelCompletionFacade::IsGoalComplete() const {
    // Inactive objectives do not hold the level back, and an empty list counts as complete.
    return std::ranges::all_of(objectives.Objectives, [](const ILevelObjective* each) { return !each->IsActive() || each->IsComplete(); });
}

EarlyLevelCompletionInfo EarlyLevelCompletionFacade::ComputeEarlyCompletionInfo(const LevelInfo& level) {
    // The remaining work is not read until the goals are reached and the level qualifies.
    if (!IsGoalComplete() || !IsFeatureAvailableForLevel(level)) return {};
    return CalculateEarlyCompletionInfo(remainingWork.Read(level));
}

bool EarlyLevelCompletionFacade::CanCompletedLevelNow(const LevelInfo& level) { return ComputeEarlyCompletionInfo(level).IsEarlyVictory; }

// Asks neither for complete goals nor for availability, unlike ComputeEarlyCompletionInfo.
// Contributions of 30 and 20 gold give 50, or 100 with double income; other types are never
// doubled.
int EarlyLevelCompletionFacade::WorthOfRemainingWork(const LevelInfo& level, ObjectiveType type) {
    const EarlyLevelCompletionInfo left = CalculateEarlyCompletionInfo(remainingWork.Read(level));
    int worth = 0;
    for (const EarlyLevelCompletionBonusContribution& each : left.BonusBreakdown) worth += each.Reward[type];
    return type == ObjectiveType::Gold && left.DoubleIncomeApplied ? 2 * worth : worth;
}

bool LevelGuestSpawnGate::ShouldBlockNewGuests() {
    // Kept between calls so that the log gets a line when the answer changes, not at each call.
    static bool wasBlocked = false;
    SceneSingleton<LevelController> session;
    // Without a session that is playing there is no level, and guests are not blocked.
    const LevelInfo* level = session && session->IsPlaying() ? session->FindActualLevelInfo() : nullptr;
    EarlyLevelCompletionFacade& facade = Inject();
    const bool isBlocked = level && facade.CanCompletedLevelNow(*level);
    if (std::exchange(wasBlocked, isBlocked) != isBlocked) Log::Info("[GuestSpawn] blocking {0}", isBlocked ? "on" : "off");
    return isBlocked;
}

}
