/*
 * Puts the score at risk with each level that counts. The stake is noted when the level starts and
 * the lower floor is saved at once, while Score() still answers the old score during play. When
 * the level ends or is declined, Settle() turns the stake into the new score through SetScore().
 */
#include "meta/track/StreakEvent.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

StreakEvent::StreakEvent(std::string name, EventSchedule schedule) : TrackEvent(std::move(name), std::move(schedule)) {
    Listen<&StreakEvent::OnSkipped>(superHard.Skipped);
}

LevelStake StreakEvent::StakeOf(const LevelInfo* level) const {
    const int score = Score();
    // With all three scores equal, gain and loss are both 0.
    if (!level || !IsOpen() || IsTimeOver() || !played.IsNextIn(CountedHotels())) return {.before = score, .floor = score, .now = score};
    return {true, Worth(*level, progress.CurrentProgress().Id()), score, Floor(), score};
}

LevelStake StreakEvent::NextStake() const { return StakeOf(superHard.FindCurrentLevelInfo()); }

void StreakEvent::Note(const LevelInfo* level) {
    stake = StakeOf(level);
    playedLevel = level ? ComposeLevelParameter(level->GetLevelId(), progress.CurrentProgress().Id()) : "";
}

void StreakEvent::LevelStarted(const LevelInfo* level) {
    stake = {};   // until then the score is what was saved
    Note(level);
    if (!stake.counts) return;
    playedEvent = EventId();
    // With a score of 12 and a floor of 10, 10 is saved now; a win restores the 12 before it adds
    // to it.
    SavedTrack(playedEvent, true)->score = stake.floor;
    StateChangedEvent::Fire();
}

void StreakEvent::NoteFloor() {
    if (!IsAtStake() || playedEvent != EventId()) return;
    SavedTrack(playedEvent, true)->score = stake.floor = Floor();
    StateChangedEvent::Fire();
}

void StreakEvent::LevelEnded(bool isWon) {
    if (stake.counts && playedEvent == EventId()) Settle(isWon);
}

/// A super-hard level that the player declines is lost.
void StreakEvent::OnSkipped() {
    // A declined level never came through LevelStarted(), so its stake must be noted here before
    // it can be settled.
    Note(superHard.FindCurrentLevelInfo());
    if (stake.counts) Settle(false);
}

void StreakEvent::Settle(bool isWon) {
    // SetScore() compares with the saved score, which is still the floor. Put back to 12, a win
    // worth 3 counts as 12 to 15 and not as 10 to 15.
    SavedTrack(EventId(), true)->score = stake.before;
    stake.now = isWon ? stake.before + stake.worth : stake.floor;
    if (stake.now != stake.before) SetScore(stake.now, {isWon ? "level_win" : "level_lose", playedLevel});
    // TimeOver() does nothing while a level is at stake, so an end that came during the level is
    // taken up here.
    if (IsActive() && IsTimeOver()) TimeOver();
}

bool StreakEvent::IsFinished(const std::string& eventId) const {
    return !(IsAtStake() && eventId == playedEvent) && TrackEvent::IsFinished(eventId);
}

void StreakEvent::TimeOver() {
    if (!IsAtStake() && !HasAvailableRewards()) NotifyCanFinishEvent();
}

}
