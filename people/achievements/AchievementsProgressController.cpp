/*
 * Builds the achievements from the settings once the save has loaded, and answers what they need
 * to know of the player's progress: whether a limited stage counts just now, and how many levels
 * were won. Ticks and gifts of levels are passed on from here to each achievement. A completed
 * stage comes back through OnStageCompleted, which marks it as not yet seen, reports it and tells
 * the listeners. What is unseen is held in memory, while the tutorial flags lie in the player's
 * state, where a change has to fire StateChangedEvent.
 */
#include "people/achievements/AchievementsProgressController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "messages/AchievementsState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

static const Installer achievementsInstaller("AchievementsInstaller", [](Container& c) {
    c.Single<AchievementsProgressController>().As<IStateControllerInterface>();
});

AchievementsProgressController::AchievementsProgressController() {
    Ticker& ticker = Inject();
    Listen<&AchievementsProgressController::OnLevelStarted>();
    // OnLevelOut and CatchUp take no argument that would tell their event, so it is named here.
    Listen<Level_Out, &AchievementsProgressController::OnLevelOut>();
    Listen<&AchievementsProgressController::CheckTimes>(ticker.OnOneSecondTickOnlyLobby);
    Listen<Progress_LevelGiven, &AchievementsProgressController::CatchUp>();
}

void AchievementsProgressController::PostLoad() {
    // DebugForget comes here again, so the old ones go first. All are in the list before the first
    // is started, and whatever Start sets off finds the list complete.
    achievements.clear();
    for (const AchievementMetaData& data : config.DataSet().data) achievements.push_back(Make<Achievement>(*this, data));
    for (const Owned<Achievement>& achievement : achievements) achievement->Start();
}

Achievement* AchievementsProgressController::GetAchievement(std::string_view id) const {
    for (const Owned<Achievement>& achievement : achievements)
        if (achievement->MetaData.Id == id) return achievement.get();
    return nullptr;
}

bool AchievementsProgressController::IsReadyToPresentUI() const {
    // The order counts: the level is asked for only after progress has said that it is ready.
    return dependencies.AreReady() && !achievements.empty() && progress.IsReady() &&
           progress.IsLevelReached(config.DataSet().presentationMinLevel, "Core");
}

bool AchievementsProgressController::IsAchievementLocationReady(const Achievement& achievement) const {
    const AchievementStageData& stage = achievement.StageData();
    // A waiting reward is enough, even where the first level of the stage has not been reached.
    return !stage.LocationLimited || achievement.HasAvailableRewards() || progress.IsLevelReached(stage.LocationMin, "Core");
}

bool AchievementsProgressController::HasAvailableReward() const {
    return std::ranges::any_of(achievements, [](const Owned<Achievement>& achievement) { return achievement->HasAvailableRewards(); });
}

bool AchievementsProgressController::IsCountedNow(const AchievementStageData& stage) const {
    // A stage without limits counts in every branch, a limited one only in the core. Both ends
    // belong to the range: with LocationMax at level 10 of a location, the end of level 10 still
    // counts although the current level is 11 by then, because playedLevel goes first.
    if (!stage.LocationLimited) return true;
    const LevelId level = playedLevel ? *playedLevel : progress.CurrentProgress().CurrentLevelId();
    return progress.TargetBranchIsCore() && stage.LocationMin <= level && level <= stage.LocationMax;
}

void AchievementsProgressController::OnLevelStarted(const Level_Started& level) {
    // Cleared first, as the event may carry no id, and the level played before must not stand in
    // for this one.
    playedLevel.reset();
    if (level.LevelId) playedLevel = *level.LevelId;
}

void AchievementsProgressController::OnStageCompleted(Achievement& achievement, int stage) {
    // Marked before the listeners are called, so that one which asks CheckAchievementStagesShown
    // already hears that there is something new.
    notShownAchievements.insert(achievement.MetaData.Id);
    analytics.SendEvent("achievement_complete", {{"achievement_name", achievement.MetaData.Id}, {"achievement_tier", stage}});
    OnAchievementStageCompleted(&achievement, stage);
}

void AchievementsProgressController::CheckTimes() {
    TimeController& time = Inject();
    for (const Owned<Achievement>& achievement : achievements) achievement->CheckTime(time.DateTimeNow());
}

void AchievementsProgressController::CatchUp() {
    for (const Owned<Achievement>& achievement : achievements) achievement->CatchUp();
    // Whoever was brought forward by a gift is taken to know both tutorials. The second flag also
    // lets the lobby banner appear, which waits for it.
    SetWidgetTutorFinished();
    SetWindowTutorFinished();
}

bool AchievementsProgressController::IsWidgetTutorFinished() const { return state.State().achievements.OrNew().widgetTutorFinished; }
bool AchievementsProgressController::IsWindowTutorFinished() const { return state.State().achievements.OrNew().windowTutorFinished; }

void AchievementsProgressController::SetWidgetTutorFinished() {
    // exchange returns the old flag, so the event is fired the first time only and later calls
    // change nothing.
    if (!std::exchange(state.State().achievements.OrNew().widgetTutorFinished, true)) StateChangedEvent::Fire();
}

void AchievementsProgressController::SetWindowTutorFinished() {
    if (!std::exchange(state.State().achievements.OrNew().windowTutorFinished, true)) StateChangedEvent::Fire();
}

void AchievementsProgressController::DebugForget() {
    // Replaced before PostLoad, so that the new achievements start from an empty state. The
    // tutorial flags are part of it and are forgotten as well.
    state.State().achievements = New<AchievementsState>();
    notShownAchievements.clear();
    PostLoad();
    StateChangedEvent::Fire();
}

int AchievementsProgressController::CalcLevelsCount() const {
    return CalcLevelsCount(LevelId::Start, progress["Core"]->LastLocationLevelId());
}

int AchievementsProgressController::CalcLevelsCount(LevelId min, LevelId max) const {
    ProgressStrategy& core = *progress["Core"];
    int sum = 0;
    // Adds up the levels won in each location and cuts the first and the last to the range. From
    // {0,1,3} to {0,2,5}, with 10 won in location 1 and 8 in location 2, this is 10 - 3 = 7 and 8
    // - 3 = 5, so 12. Regions in between are taken whole, from location 0 to their last.
    for (int region = min.region; region <= std::min(max.region, core.MaxRegionIndex()); ++region) {
        int last = core.GetMaxLocationIndex(region);
        if (region == max.region) last = std::min(last, max.location);
        for (int location = region == min.region ? min.location : 0; location <= last; ++location) {
            const int level = GetLocationLevel(region, location);
            int won = level;
            if (min > LevelId{region, location, 0}) won -= min.level;
            if (LevelId{region, location, level} > max) won -= level - max.level;
            // A location where fewer levels were won than min.level gives less than nothing, as 2
            // - 3, and must not lessen the others.
            sum += std::max(won, 0);
        }
    }
    return sum;
}

/// A hotel that he has left behind counts at least as finished.
int AchievementsProgressController::GetLocationLevel(int region, int location) const {
    ProgressStrategy& core = *progress["Core"];
    HotelLocationInfosFacade& hotels = Inject();
    const int level = core.GetLocationLevel(region, location);
    const LevelId last = core.LastLocationLevelId();
    const LocationInfoRef hotel = hotels["Core"]->GetLocationInfo(region, location, true);
    // The last location is still being played, so its own level stands. For an earlier one with a
    // FirstCycledLevel of 10, a level of 7 becomes 10 and one of 14 stays 14.
    if (!hotel || (last.region == region && last.location == location)) return level;
    return std::max(level, hotel->FirstCycledLevel().level);
}

}
