/*
 * Keeps the score of an occurrence along a track of marks, and the presents taken there, in the
 * record that SavedTrack() gives. What a level is worth is fixed when it starts and added when it
 * is won; SetScore() then saves the score and tells of newly reached marks. Taking the last
 * present ends the occurrence early, and otherwise TimeOver() hands out what is left. Score and
 * rewards are read by trackId, so ShowTrack() must have chosen the track before they mean
 * anything.
 */
#include "meta/track/TrackEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/Log.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

TrackEvent::TrackEvent(std::string name, EventSchedule schedule, std::string featureKey, std::string remoteKey)
    : LiveEvent(std::move(name), std::move(schedule), SwitchState::Asleep, std::move(featureKey), std::move(remoteKey)) {
    Listen<&TrackEvent::OnLevelStarted>();
    Listen<&TrackEvent::LevelEnded>(played.OnEnd);
    Listen<&TrackEvent::OnBeforeEnd>(OnBeforeEventEnded);
}

// The track

void TrackEvent::ShowTrack(const LiveopsConfigData* event) {
    // A track that came out empty is chosen again at the next call, even for the same event.
    if (event && event->id == trackId && !Marks().empty()) return;
    trackId = event ? event->id : "";
    SetMarks(event ? ChooseTrack(*event) : std::vector<TrackMark>());
}

int TrackEvent::ActualMilestoneIndex() const {
    const int inProgress = ProgressMilestoneIndex();
    return inProgress >= 0 ? inProgress : CompletedMilestoneIndex();
}

// Points

int TrackEvent::Score() const {
    const std::optional<TrackRecord> record = SavedTrack(trackId, false);
    return record ? record->score : 0;
}

void TrackEvent::OnLevelStarted(const Level_Started& level) { LevelStarted(level.LevelInfo ? &*level.LevelInfo : nullptr); }

void TrackEvent::LevelStarted(const LevelInfo* level) {
    // Set at every start, also to 0, so that the worth of an earlier level is never paid for this
    // one.
    worth = level && IsOpen() && !IsTimeOver() && played.IsIn(CountedHotels()) ? Worth(*level, progress.CurrentProgress().Id()) : 0;
}

void TrackEvent::LevelEnded(bool isWon) {
    // The time is not asked again: a level begun in time still counts if the time ran out
    // meanwhile, as long as the event is open.
    if (isWon && worth > 0 && IsOpen()) HandleScoreEarned(worth, {"level", "level_win"});
}

void TrackEvent::HandleScoreEarned(int count, const WalletFlowMessage& message) {
    if (!IsActive()) return Log::Error("Couldn't apply score because an event isn't active now!");
    if (count < 1) return Log::Error("Couldn't handler earned score because negative score isn't supported!");
    SetScore(Score() + count, message);
}

void TrackEvent::SetScore(int score, const WalletFlowMessage& message) {
    const std::string id = EventId();
    if (id.empty()) return;   // over since the level began
    // The best score only rises, and IsReached() goes by it too: after a fall from 12 to 8 a mark
    // at 10 stays reached. A record without one leaves this to ReceiveRewardsAbove(), before the
    // score changes.
    if (int* best = SavedTrack(trackId, true)->best) *best = std::max({*best, Score(), score});
    else ReceiveRewardsAbove(score);
    if (EventId() != id) return;   // that was the last one
    // Both are taken before the new score is written, because Score() reads the same record.
    const int before = Score(), milestone = ProgressMilestoneIndex();
    SavedTrack(trackId, true)->score = score;
    StateChangedEvent::Fire();
    OnFeatureScoreChanged();
    // With no milestone in progress, more points are saved but the marks and score listeners below
    // hear nothing; a fall is still told.
    if (milestone < 0 && score >= before) return;
    // From 8 to 15, with marks at 5, 10 and 20, only the 10 is told, and only if it can be taken.
    // A present still waiting at 5 is not told again.
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (Marks()[mark].target > before && IsAvailableToReceive(mark)) {
            OnRewardStatusChanged(mark);
            EventManager::Fire(PresentReached());
        }
    OnScoreChanged(ItemCountDiff{std::string(FeatureName()) + "Score", score, score - before, message});
    if (const int now = ProgressMilestoneIndex(); now != milestone) OnProgressMilestoneChanged(milestone, now);
}

// Rewards

/// A reward is saved by its milestone and its place there.
int TrackEvent::RewardKey(int mark) const {
    // Marks of one milestone must stand side by side. If marks 4 to 6 share milestone 3, mark 6 is
    // two places after the first, and its key is 3 | 2 << 16 = 131075. The milestone has to fit in
    // the lower 16 bits, or keys would collide. These keys are saved, so another formula would
    // lose track of what was received.
    int first = mark;
    while (first > 0 && Marks()[first - 1].milestone == Marks()[mark].milestone) --first;
    return Marks()[mark].milestone | (mark - first) << 16;
}

bool TrackEvent::IsReached(int mark) const {
    const std::optional<TrackRecord> record = SavedTrack(trackId, false);
    return RewardTrack::IsReached(mark) || (record && record->best && *record->best >= Marks().at(mark).target);
}

bool TrackEvent::IsReceived(int mark) const {
    const std::optional<TrackRecord> record = SavedTrack(trackId, false);
    return record && record->rewards.Contains(RewardKey(mark));
}

WalletFlowMessage TrackEvent::RewardSource(int mark) const { return {ToLower(FeatureName()), std::to_string(Marks()[mark].milestone)}; }

/// With the last reward of a whole track the event ends early.
bool TrackEvent::Receive(int mark) {
    if (!RewardTrack::Receive(mark)) return false;
    if (IsActive() && IsFinished(EventId())) {
        // IsFinished() is also true when the time is over and nothing is left to take. The flag
        // becomes true only if no milestone is in progress, so a track left halfway isn't saved as
        // complete.
        if (bool* isFinished = SavedTrack(EventId(), true)->isFinished) *isFinished = ProgressMilestoneIndex() < 0;
        NotifyCanFinishEvent();
    }
    return true;
}

RewardDisplayingModel TrackEvent::Present(CashData reward) const {
    const std::string name(FeatureName());
    return {.CashData = std::move(reward),
            .TitleLocalizeKey = name + "/Reward/Title",
            .OkButtonLocalizeKey = name + "/Reward/ClaimButton",
            .AnalyticsSource = ToLower(name)};
}

OwedReward TrackEvent::OwedPresent(CashData reward, std::function<void()> pay) const {
    RewardDisplayingModel window = Present(std::move(reward));
    window.AnalyticsSource += "_disabled_rewards";
    return {std::move(window), std::move(pay)};
}

std::optional<OwedReward> TrackEvent::Owed() {
    CashData sum = IsActive() ? AvailableRewards() : CashData();
    if (sum.IsEmpty()) return {};
    sum.CashId = ToLower(FeatureName()) + "_not_received";
    // The payment may be called later. The id is kept so that it takes nothing from another
    // occurrence that has begun since.
    return OwedPresent(std::move(sum), [this, id = EventId()] {
        if (EventId() == id) ReceiveAllAvailableRewards();
    });
}

// The end

/// A track that is not read yet is no complete one.
bool TrackEvent::IsFinished(const std::string& eventId) const {
    // The running occurrence is judged by its marks as they are now, any other one by its saved
    // flag. Without a record or a flag it counts as not finished.
    if (!eventId.empty() && eventId == EventId())
        return !Marks().empty() && !HasAvailableRewards() && (ProgressMilestoneIndex() < 0 || IsTimeOver());
    const std::optional<TrackRecord> record = SavedTrack(eventId, false);
    return record && record->isFinished && *record->isFinished;
}

void TrackEvent::TimeOver() {
    // Taking the last present can already end the occurrence in Receive(). Without comparing the
    // id, the second notice could end the one that follows.
    const std::string id = EventId();
    ReceiveAllAvailableRewards();
    if (EventId() == id) NotifyCanFinishEvent();
}

/// Of an event that the schedule no longer names everything stays.
void TrackEvent::SwitchedOff() {
    // The scheduler is asked, because the event's own EventId() is also empty when the content is
    // not here, and presents may be owed even then.
    const std::string id = Scheduler().EventId();
    if (id.empty()) return;
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(id, LevelId::MaxValue);
    if (!event) return Log::Warning("config not found, eventId={0};", id);
    // The order matters: the track must be set before its rewards can be summed, and they must be
    // settled before ForgetEvents() drops the records they are read from.
    ShowTrack(event);
    if (const CashData owed = AvailableRewards(); !owed.IsEmpty()) SettleDisabledEvent(owed);
    ForgetEvents();
    StateChangedEvent::Fire();
}

void TrackEvent::SettleDisabledEvent(const CashData& owed) { wallet.Payroll(owed, {ToLower(FeatureName()), "disabled"}); }

}
