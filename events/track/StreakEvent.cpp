/*
 * Puts points at stake with each level that counts: a win adds its worth, a loss drops the score
 * to a floor. The loss is saved as the level starts and taken back at its end, so a level that is
 * broken off leaves the floor standing. While such a level runs the event is kept from finishing,
 * and Settle lets it end afterwards if its time is over.
 */
#include "events/track/StreakEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/SuperHardLevelController.h"
#include <utility>

namespace velmora {

StreakEvent::StreakEvent(std::string name, EventSchedule schedule) : TrackEvent(std::move(name), std::move(schedule)) {
    Listen<&StreakEvent::OnLevelStarted>();
    Listen<&StreakEvent::OnLevelEnd>();
    Listen<&StreakEvent::OnSkipped>(superHard.Skiped);
    Listen<&StreakEvent::OnStateReplaced>(Scheduler().OnStateReplaced);
}

bool StreakEvent::CountsIn(IProgressStrategy& branch) const {
    return IProgressControllerFacade::IsCoreBranch(branch.Id()) && branch.IsOnLastLocation();
}

LevelStake StreakEvent::StakeOf(const LevelInfo* level) const {
    const int score = Score();
    IProgressStrategy& branch = progress.CurrentProgress();
    if (!level || !IsOpen() || !CountsIn(branch)) return {.before = score, .floor = score, .now = score};
    return {true, Worth(*level, branch.Id()), score, Floor(), score};
}

LevelStake StreakEvent::NextStake() const { return StakeOf(superHard.FindCurrentLevelInfo()); }

void StreakEvent::Note(const LevelInfo* level) {
    stake = StakeOf(level);
    playedLevel = level ? ComposeLevelParameter(level->GetLevelId(), progress.CurrentProgress().Id()) : "";
}

/// One that never ended was lost.
void StreakEvent::OnLevelStarted(const Level_Started& level) {
    isPlaying = false;
    Note(level.LevelInfo ? &*level.LevelInfo : nullptr);
    if (!stake.counts) return;
    playedEvent = EventId();
    SavedTrack(playedEvent, true)->score = stake.floor;
    isPlaying = true;
    StateChangedEvent::Fire();
}

void StreakEvent::OnLevelEnd(const Level_End& level) {
    // The flag is cleared before Settle, since TimeOver and IsFinished hold the event back while
    // it is set. A level begun in another occurrence changes nothing here.
    if (std::exchange(isPlaying, false) && playedEvent == EventId()) Settle(level.Win);
}

/// A super-hard level that the player declines is lost.
void StreakEvent::OnSkipped() {
    Note(superHard.FindCurrentLevelInfo());
    if (stake.counts) Settle(false);
}

void StreakEvent::Settle(bool isWon) {
    // With 12 points, a worth of 3 and a floor of 10, the save holds 10 during play. It goes back
    // to 12 here, then to 15 or 10. Where the result equals the old score, SetScore is not called
    // and this line alone undoes the lowering.
    SavedTrack(EventId(), true)->score = stake.before;
    stake.now = isWon ? stake.before + stake.worth : stake.floor;
    if (stake.now != stake.before) SetScore(stake.now, {isWon ? "level_win" : "level_lose", playedLevel});
    if (IsActive() && IsTimeOver()) TimeOver();
}

bool StreakEvent::IsFinished(const std::string& eventId) const {
    return !(isPlaying && eventId == playedEvent) && TrackEvent::IsFinished(eventId);
}

void StreakEvent::TimeOver() {
    if (!isPlaying && !HasAvailableRewards()) NotifyCanFinishEvent();
}

}
