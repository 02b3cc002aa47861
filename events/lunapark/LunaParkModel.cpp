/*
 * Turns won and lost levels into a place on a road of marks, and keeps that place, the presents
 * taken and the better car in the player's save. ChooseTrack lays the road from the configs; the
 * functions of the road then only read Marks() and Score(). A lost level sets the score to
 * Floor(), which is Gate() without the better car. The windows shown and the lessons seen are
 * saved once for all occurrences, so OnStarted clears them for a new park. At the end presents are
 * paid first, then IsEndDue lets the closing window come, and HandleEndShown lets the event
 * finish.
 */
#include "events/lunapark/LunaParkModel.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "events/lunapark/LunaParkPersistentData.h"
#include "messages/LunaParkData.h"
#include "messages/PlayerState.h"
#include "meta/track/EventRecords.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<LunaParkDataSet> parks("LunaParkSettings");
static const SettingsEntry<LunaParkScheduleSet> schedule("LunaParkScheduleSettings");
static const OwedRewards owed("LunaPark", &OwedBy<LunaParkModel>);
static const std::string Next = "next";   // in place of an occurrence that is not known yet

LunaParkModel::LunaParkModel(ApplicationConfig<LunaParkDataSet>& parks)
    : StreakEvent("LunaPark", LiveopsConfig<LunaParkScheduleSet>()),
      bonus([this]() -> Values<std::string>& { return Saved().modelData.OrNew().purchasedBonuses; }),
      parks(parks.DataSet()) {
    Listen<&LunaParkModel::OnStarted>(OnEventStarted);
    Listen<&LunaParkModel::OnReady>(OnModelInitialized);
    Listen<&LunaParkModel::OnLevelEnd>();
}

// What is saved

LunaParkData& LunaParkModel::Saved() const { return stateProvider.State().lunaPark.OrNew(); }

// Null when the save has no record of the occurrence. Asking this way adds nothing to the save.
static LunaParkEventModelData* Find(const LunaParkModel& park, const std::string& eventId) {
    return FindEventRecord(park.Saved().modelData.OrNew().eventsData, eventId);
}

static LunaParkEventModelData& Record(const LunaParkModel& park, const std::string& eventId) {
    return EventRecord(park.Saved().modelData.OrNew().eventsData, eventId);
}

EventSchedulerProfile LunaParkModel::SavedScheduler(state::PlayerState&) const {
    LunaParkModelData& saved = Saved().modelData.OrNew();
    return {saved.eventId, saved.TimeOverNotified, saved.EventCanBeFinished};
}

EventMarks LunaParkModel::SavedMarks(const std::string& eventId) const {
    LunaParkEventModelData& record = Record(*this, eventId);
    return {record.startNotified, record.timeOverNotified};
}

std::optional<TrackRecord> LunaParkModel::SavedTrack(const std::string& eventId, bool orNew) const {
    // Without orNew an occurrence that was never played stays unknown; Record would add it to the
    // save.
    if (!orNew && !Find(*this, eventId)) return {};
    LunaParkEventModelData& record = Record(*this, eventId);
    // The best score is kept beside the current one, so presents already reached still wait after
    // a fall: after two wins and a loss the score is 0, and both can be taken.
    return TrackRecord{.score = record.score, .rewards = record.pinRewards, .best = &record.maxEarnedScore};
}

/// One flag serves all occurrences: until a new one has started it is still that of the last.
bool LunaParkModel::IsAnnounced(const std::string& eventId) const {
    const LunaParkEventModelData* record = Find(*this, eventId);
    return record && record->startNotified && Saved().announcementWindowShowed;
}

void LunaParkModel::SetAnnounced(const std::string&) { Saved().announcementWindowShowed = true; }

void LunaParkModel::ForgetEvents() {
    LunaParkData& saved = Saved();
    // The event's id and the scheduler's two flags stay. OrNew comes first, so that the arrow on
    // the next line has something to point at.
    saved.modelData.OrNew().eventsData.clear();
    saved.modelData->purchasedBonuses.clear();
    saved.announcementWindowShowed = saved.endWindowShowed = false;
    saved.tutors.clear();
    StreakEvent::ForgetEvents();
}

// From its first day to its last

void LunaParkModel::OnStarted() {
    Saved().announcementWindowShowed = Saved().endWindowShowed = hasBraked = false;
    Saved().tutors.clear();
    LunaParkPersistentDataProvider& seen = Inject();
    seen.ResetData();
    // A car that found no use in its own park waits under "next". It is moved to the real id and
    // not copied, or the park after this one would have it too.
    if (!bonus.IsBonusActivated(Next)) return;
    bonus.DeactivateBonus(Next);
    bonus.ActivateBonus(EventId(), {"luna_park", "next_event"});
}

/// Older saves note a level that has begun, and not what it costs when it never ends.
void LunaParkModel::OnReady() {
    LunaParkEventModelData* record = Find(*this, EventId());
    // The flag is cleared as it is read, so the next start does not take the score again. With the
    // better car Floor() is Score(), and nothing is lost.
    if (record && std::exchange(record->isLevelInProgress, false)) HandleScoreLost({"level_lose", "luna_park_score"});
}

bool LunaParkModel::IsFinished(const std::string& eventId) const {
    if (eventId == EventId()) return Saved().endWindowShowed && StreakEvent::IsFinished(eventId);
    const LunaParkEventModelData* record = Find(*this, eventId);
    // The & binds tighter than &&, so this tests the bit that SetReceived sets for the road's end.
    // The flag of the end window tells nothing about an occurrence that is not the current one.
    return record && record->mainRewards & 1;
}

/// Who knows the park is told how it ended. To others it never was there.
void LunaParkModel::TimeOver() {
    if (!IsOpen() || Saved().endWindowShowed) StreakEvent::TimeOver();
}

bool LunaParkModel::IsEndDue() const {
    // Presents come before the farewell: while one still waits this is false, even when the time
    // is over.
    return IsOpen() && !Saved().endWindowShowed && (IsTimeOver() || IsMainRewardReceived()) && !HasAvailableRewards();
}

void LunaParkModel::HandleEndShown() {
    // IsFinished reads this flag, so it is set before the event hears that it may finish.
    Saved().endWindowShowed = true;
    StateChangedEvent::Fire();
    NotifyCanFinishEvent();
}

std::optional<OwedReward> LunaParkModel::Owed() {
    std::optional<OwedReward> waiting = StreakEvent::Owed();
    // The base decides whether something is due and how it is paid. Only the window is replaced.
    if (waiting)
        waiting->window =
            BonusesWindowModel{.Items = AvailableRewards(), .Title = "LunaPark/AutoRewards/Title", .Body = "LunaPark/AutoRewards/Body"};
    return waiting;
}

// The road

std::vector<TrackMark> LunaParkModel::ChooseTrack(const LiveopsConfigData& event) {
    const LunaParkEventConfig* park = parks.FindSettings(event.settingId);
    // Without marks RoadEnd() is -1, and PinAt answers -1 too.
    if (!park) return Log::Error("eventData not found, SettingId={0};", event.settingId), std::vector<TrackMark>();
    std::vector<TrackMark> marks;
    int milestone = 0;
    auto lastTarget = [&marks] { return marks.empty() ? 0 : marks.back().target; };
    // Pins at 1, 2, 3 and then at 5, 7 give the targets 0 1 2 3, then 3 5 7, then 7. A gate shares
    // the target of the pin before it, and the road's end that of the last pin. The end has a
    // milestone number of its own, one past the last stretch.
    for (const LunaParkMilestoneConfig& stretch : park->milestones) {
        marks.push_back({lastTarget(), {}, milestone});
        for (const LunaParkPinConfig& pin : stretch.pins) marks.push_back({pin.targetTotalScore, pin.freeReward.reward, milestone});
        ++milestone;
    }
    marks.push_back({lastTarget(), park->mainRewardFree, milestone});
    return marks;
}

int LunaParkModel::PinAt(int score) const {
    // The min passes on the -1 of an empty road. The loop stops short of the road's end: with the
    // targets named in ChooseTrack a score of 7 gives 6, not 7. A score of 3 gives 4, the gate,
    // because pin and gate share that target.
    int pin = std::min(RoadEnd(), 0);
    while (pin + 1 < RoadEnd() && Marks()[pin + 1].target <= score) ++pin;
    return pin;
}

float LunaParkModel::Place() const {
    const int pin = CurrentPin();
    // From the last target on there is no way left to divide, since the last pin and the road's
    // end lie at the same score.
    if (pin < 0 || pin >= RoadEnd() || Score() >= Marks()[RoadEnd()].target) return float(pin);
    const int from = Marks()[pin].target, to = Marks()[pin + 1].target;
    // A score of 6 between pin 5 at 5 and pin 6 at 7 gives 5 + (6 - 5) / (7 - 5) = 5.5. The max
    // keeps the divisor above zero.
    return float(pin) + float(Score() - from) / float(std::max(to - from, 1));
}

int LunaParkModel::PinInMilestone(int mark) const {
    // Walks back as long as the mark before is of the same milestone. With a gate at mark 4, mark
    // 6 gives 2 and the gate itself 0.
    int gate = mark;
    while (gate > 0 && Marks()[gate - 1].milestone == Marks()[mark].milestone) --gate;
    return mark - gate;
}

int LunaParkModel::LastPin(int mark) const {
    while (mark < RoadEnd() && Marks()[mark + 1].milestone == Marks()[mark].milestone) ++mark;
    return mark;
}

int LunaParkModel::LastWaitingPin() const {
    int pin = RoadEnd() - 1;
    while (pin >= 0 && !IsAvailableToReceive(pin)) --pin;
    return pin;
}

int LunaParkModel::AvailableToReceiveRewardsCount() const {
    int count = 0;
    for (int mark = 0; mark <= RoadEnd(); ++mark) count += IsAvailableToReceive(mark);
    return count;
}

// Levels

int LunaParkModel::Worth(const LevelInfo&, std::string_view) const { return ProgressMilestoneIndex() < 0 ? 0 : 1; }

/// At the road's end there is no way back.
int LunaParkModel::Gate() const {
    // The last start that the score has reached wins, which needs the milestones in rising order.
    // With starts at 0 and 3 a score of 6 falls to 3, and one of 2 to 0.
    int gate = 0;
    for (const EventMilestone& milestone : Milestones())
        if (milestone.startTotalScore <= Score()) gate = milestone.startTotalScore;
    return gate;
}

void LunaParkModel::OnLevelEnd(const Level_End& level) {
    // Only a fall that was really stopped is noted. On the gate itself Gate() equals Score(), and
    // a loss costs nothing anyway.
    if (!level.Win && Stake().counts && IsBonusActivated() && Gate() < Score()) hasBraked = true;
}

// Presents

bool LunaParkModel::IsReceived(int mark) const {
    if (mark != RoadEnd()) return StreakEvent::IsReceived(mark);
    const LunaParkEventModelData* record = Find(*this, trackId);
    return record && record->mainRewards & 1;
}

void LunaParkModel::SetReceived(int mark) {
    // The main present has its own field, apart from those of the pins. Its other bits are left as
    // the save has them.
    if (mark == RoadEnd()) Record(*this, trackId).mainRewards |= 1;
    else StreakEvent::SetReceived(mark);
}

WalletFlowMessage LunaParkModel::RewardSource(int mark) const {
    return {mark == RoadEnd() ? "luna_park_main_free" : "luna_park_pin_free", Marks()[mark].reward.CashId};
}

void LunaParkModel::ActivateBonus(const WalletFlowMessage& message) {
    const std::string running = Saved().modelData.OrNew().eventId;
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(running, LevelId::MaxValue);
    // ProgressMilestoneIndex speaks of the event that is loaded, so it counts only when the save
    // names that same one.
    const bool isAtItsEnd = running == EventId() && ProgressMilestoneIndex() < 0;
    const bool hasUse = event && event->EndDateTimeUtc() > time.DateTimeNowUtc() && !isAtItsEnd && !bonus.IsBonusActivated(running);
    // A second car for the same park, or one paid after its end, goes to the next.
    bonus.ActivateBonus(hasUse ? running : Next, message);
    // The car lifts the floor from the gate to the score. A level may be running whose loss was
    // noted at the old floor: with a score of 2 the save must now say 2 and no longer 0.
    NoteFloor();
}

CashData LunaParkModel::Prizes(const LiveopsConfigData& event) const {
    const LunaParkEventConfig* park = parks.FindSettings(event.settingId);
    if (!park) return {};
    // The worth of the whole road, whatever the player has reached or taken of it.
    CashData prizes = park->mainRewardFree;
    for (const LunaParkMilestoneConfig& stretch : park->milestones)
        for (const LunaParkPinConfig& pin : stretch.pins) prizes.Add(pin.freeReward.reward);
    return prizes;
}
}
