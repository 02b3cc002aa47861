/*
 * Runs a live event whose score grows with won levels and unlocks the marks of a track. Progress
 * lives in saved records, one per occurrence, while trackId and the marks hold the occurrence
 * shown now; ShowTrack must set them before score, rewards or milestones are read. A level's
 * points are fixed at its start and added at its end, and only once the announcement has been
 * shown. Rewards are taken through Receive, which may finish the event, while SwitchedOff turns
 * untaken ones into a saved debt.
 */
#include "events/track/TrackEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "messages/EventSchedulerData.h"
#include "messages/FloretData.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/stats/PlayerCommonStatsProvider.h"
#include "state/wallet/SavedRewards.h"
#include "state/wallet/WalletController.h"
#include <cmath>

namespace velmora {

static constexpr std::size_t MaxSavedEventsCount = 3;

TrackEvent::TrackEvent(std::string name, EventSchedule schedule, const TrackEventDataSet& tracks)
    : LiveEvent(std::move(name), std::move(schedule)), tracks(tracks) {
    Listen<Level_Started, &TrackEvent::OnLevelStarted>();
    Listen<&TrackEvent::OnLevelEnd>();
    Listen<&TrackEvent::OnBeforeEnd>(OnBeforeEventEnded);
}

// What is saved

EventSchedulerProfile TrackEvent::SavedScheduler(state::PlayerState&) const {
    auto& saved = Saved().modelData.OrNew().schedulerData.OrNew();
    return {saved.EventId, saved.timeOverNotified, saved.eventCanBeFinished};
}

FloretEventModelData* TrackEvent::FindRecord(const std::string& eventId) const {
    auto& records = Saved().modelData.OrNew().eventsData;
    const int index = records.FindIndex([&](const FloretEventModelData& record) { return record.eventId == eventId; });
    return index < 0 ? nullptr : &records[index];
}

/// The newest is the last.
FloretEventModelData& TrackEvent::Record(const std::string& eventId) const {
    if (FloretEventModelData* known = FindRecord(eventId)) return *known;
    auto& records = Saved().modelData.OrNew().eventsData;
    FloretEventModelData& added = records.Add();
    added.eventId = eventId;
    if (records.size() > MaxSavedEventsCount) records.RemoveAt(0);
    return added;
}

EventMarks TrackEvent::SavedMarks(const std::string& eventId) const {
    FloretEventModelData& record = Record(eventId);
    return {record.startNotified, record.timeOverNotified};
}

// The announcement

static std::string& Announced(const TrackEvent& event) { return event.Saved().windows.OrNew().announceLastEventId; }

bool TrackEvent::WindowShowed() const { return IsActive() && Announced(*this) == EventId(); }
bool TrackEvent::NeedShowAnnounceWindow() const {
    // Without marks there is no track to show yet, so the announcement waits.
    return IsActive() && !IsTimeOver() && !Marks().empty() && Announced(*this) != EventId();
}

void TrackEvent::HandleAnnounceShown() {
    Announced(*this) = EventId();
    windowShowedThisSession = true;
    StateChangedEvent::Fire();
    OnDataUpdated();
}

// The track

/// A clock that was ahead may have ended it: then it goes on, and ends once more.
void TrackEvent::Refreshed() {
    ShowTrack(CurrentEventConfig());
    if (IsActive() && !IsTimeOver()) Record(EventId()).timeOverNotified = false;
}

/// Each occurrence has its own, which stays the same until it ends.
void TrackEvent::ShowTrack(const LiveopsConfigData* event) {
    // Marks may be missing because no pack was found for this event; then the choice is tried
    // again instead of keeping the empty track.
    if (event && event->id == trackId && !Marks().empty()) return;
    trackId = event ? event->id : "";
    SetMarks(event ? ChooseTrack(*event) : std::vector<TrackMark>());
}

/// Who has not won anything yet gets the middle one.
std::vector<TrackMark> TrackEvent::ChooseTrack(const LiveopsConfigData& event) {
    const GroupsPack* pack = tracks.FindGroupsConfig(event.settingId);
    if (!pack) return {};
    FloretEventModelData& record = Record(event.id);
    if (record.averageWinsGroup < 1) {
        const float wins = stats.AverageWinsPerDay();
        // The group is saved so that the track stays the same as the average moves. An average of
        // 2.6 gives 3; with no wins, a pack of five groups gives index 2 and one of four gives
        // index 1, the lower middle.
        record.averageWinsGroup = wins != 0 ? int(std::nearbyint(wins)) : pack->groups[(pack->groups.size() - 1) / 2].winsRequirement;
        StateChangedEvent::Fire();
    }
    return pack->FindMilestoneGroup(record.averageWinsGroup).Marks();
}

int TrackEvent::UserGroup() const {
    const LiveopsConfigData* event = CurrentEventConfig();
    const GroupsPack* pack = event ? tracks.FindGroupsConfig(event->settingId) : nullptr;
    return pack ? pack->FindMilestoneGroup(Record(event->id).averageWinsGroup).winsRequirement : -1;
}

int TrackEvent::ActualMilestoneIndex() const {
    const int inProgress = ProgressMilestoneIndex();
    return inProgress >= 0 ? inProgress : CompletedMilestoneIndex();
}

// Points

int TrackEvent::Score() const {
    const FloretEventModelData* record = FindRecord(trackId);
    return record ? record->score : 0;
}

int TrackEvent::Worth() const { return WindowShowed() && progress.CurrentProgress().IsOnLastLocation() ? 1 : 0; }

void TrackEvent::OnLevelEnd(const Level_End& event) {
    // Taking the worth out means that a second end without a new start brings nothing.
    const int worth = std::exchange(levelWorth, 0);
    if (event.Win && worth > 0 && WindowShowed()) HandleScoreEarned(worth, {"level", "level_win"});
}

void TrackEvent::HandleScoreEarned(int count, const WalletFlowMessage& message) {
    if (!IsActive()) return Log::Error("Couldn't apply score because an event isn't active now!");
    if (count < 1) return Log::Error("Couldn't handler earned score because negative score isn't supported!");
    const int before = Score(), milestone = ProgressMilestoneIndex();
    Record(trackId).score += count;
    StateChangedEvent::Fire();
    // Past the last milestone the score still grows and is saved, but OnScoreChanged stays silent.
    if (milestone < 0) return;
    // Only marks passed by this gain are reported: going from 4 to 7 with targets 3, 5 and 9
    // reports 5, but not 3, even if that one is still untaken.
    for (int mark = 0; mark < int(Marks().size()); ++mark)
        if (Marks()[mark].target > before && IsAvailableToReceive(mark)) OnRewardStatusChanged(mark);
    OnScoreChanged(ItemCountDiff{std::string(FeatureName()) + "Score", before + count, count, message});
    if (const int now = ProgressMilestoneIndex(); now != milestone) OnProgressMilestoneChanged(milestone, now);
}

// Rewards

/// A reward is saved by its milestone and its place there.
int TrackEvent::RewardKey(int mark) const {
    // Marks of one milestone must stand side by side, as the search stops at the first different
    // one.
    int first = mark;
    while (first > 0 && Marks()[first - 1].milestone == Marks()[mark].milestone) --first;
    // The milestone takes the low 16 bits and the place the bits above, so milestone 3 gives 3 for
    // its first reward and 131075 (3 + 2 * 65536) for its third. These keys are in the save;
    // another layout would make taken rewards look untaken.
    return Marks()[mark].milestone | (mark - first) << 16;
}

bool TrackEvent::IsReceived(int mark) const {
    const FloretEventModelData* record = FindRecord(trackId);
    return record && record->rewards.Contains(RewardKey(mark));
}

void TrackEvent::SetReceived(int mark) { Record(trackId).rewards.Add(RewardKey(mark)); }

WalletFlowMessage TrackEvent::RewardSource(int mark) const { return {ToLower(FeatureName()), std::to_string(Marks()[mark].milestone)}; }

/// With the last reward of a whole track the event ends early.
bool TrackEvent::Receive(int mark) {
    if (!RewardTrack::Receive(mark)) return false;
    if (IsActive() && IsFinished(EventId())) {
        // Saved because IsFinished can only ask the record once another occurrence runs. It stays
        // false when time ran out with a milestone still in progress.
        Record(EventId()).isFinished = ProgressMilestoneIndex() < 0;
        NotifyCanFinishEvent();
    }
    return true;
}

/// A track that is not read yet is no complete one.
bool TrackEvent::IsFinished(const std::string& eventId) const {
    if (eventId.empty() || eventId != EventId()) {
        const FloretEventModelData* record = FindRecord(eventId);
        return record && record->isFinished;
    }
    // While time remains, taking every reward reached so far is not enough; no milestone may be
    // left in progress.
    return !Marks().empty() && !HasAvailableRewards() && (ProgressMilestoneIndex() < 0 || IsTimeOver());
}

/// A clock that is set back ends it early, and it may not be seen again.
void TrackEvent::OnBeforeEnd() { ReceiveAllAvailableRewards(); }

void TrackEvent::TimeOver() {
    const std::string id = EventId();
    ReceiveAllAvailableRewards();
    // Receive can already have reported the end, and a new occurrence may have taken over; that
    // one must not be ended here.
    if (EventId() == id) NotifyCanFinishEvent();
}

void TrackEvent::ForgetEvents() {
    Saved().modelData.OrNew().eventsData.clear();
    ShowTrack(nullptr);
}

/// Complete milestones that were not taken wait for the player. Of an event that the schedule no longer names everything stays.
void TrackEvent::SwitchedOff() {
    auto& saved = Saved().modelData.OrNew();
    if (saved.eventsData.empty()) return;
    const std::string id = saved.eventsData[saved.eventsData.size() - 1].eventId;
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(id, LevelId::MaxValue);
    if (!event) return Log::Warning("config not found, eventId={0};", id);
    // Milestones and marks belong to the track shown, so it is shown once more to count what is
    // owed.
    ShowTrack(event);
    // Starts from the debt saved earlier, because the result replaces it.
    CashData owed = DisabledEventRewards();
    // A reached mark inside a milestone that is not complete is left out, and goes when the
    // records are cleared.
    for (const EventMilestone& milestone : Milestones())
        for (int mark = milestone.firstMark; milestone.index <= CompletedMilestoneIndex() && mark <= milestone.lastMark; ++mark)
            if (IsAvailableToReceive(mark)) owed.Add(Marks()[mark].reward);
    ShowTrack(nullptr);
    if (!owed.IsEmpty()) saved.disabledEventsReward = ConvertToRewardDataState(owed);
    saved.eventsData.clear();
    Announced(*this).clear();
    StateChangedEvent::Fire();
}

CashData TrackEvent::DisabledEventRewards() const {
    const auto& owed = Saved().modelData.OrNew().disabledEventsReward;
    CashData reward = owed ? ConvertToRewardData(*owed) : CashData();
    reward.CashId = ToLower(FeatureName()) + "_disabled_rewards";
    return reward;
}

void TrackEvent::ApplyDisabledEventRewards() {
    const CashData owed = DisabledEventRewards();
    if (owed.IsEmpty()) return Log::Error("There aren't available disabled event rewards!");
    // The debt is deleted only after the payment went through; a refused one stays for another
    // try.
    if (!wallet.Payroll(owed, {ToLower(FeatureName()), owed.CashId})) return;
    Saved().modelData->disabledEventsReward = nullptr;
    StateChangedEvent::Fire();
}

}
