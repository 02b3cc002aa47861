/*
 * Moves one achievement through its stages, with a counter and a stage number in the saved
 * profile. Start() settles what is already reached and then listens to the trigger of the current
 * stage; later changes go through ChangedByPlayer, which completes stages, changes the trigger if
 * needed and reports. Rewards are taken as marks of a track, one for each stage. A stage's Amount
 * is a total, so the counter runs on from stage to stage.
 */
#include "people/achievements/Achievement.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/record/Formula.h"
#include "messages/AchievementsState.h"
#include "messages/PlayerState.h"
#include "people/achievements/AchievementsProgressController.h"
#include "state/conditions/EventTriggers.h"

namespace velmora {

Achievement::Achievement(AchievementsProgressController& all, const AchievementMetaData& data) : MetaData(data), all(all) {
    std::vector<TrackMark> marks;
    for (const AchievementStageData& stage : data.Stages) marks.push_back({stage.Amount, stage.Cash, int(marks.size())});
    SetMarks(std::move(marks));
}

AchievementProfileData& Achievement::Saved() const {
    AchievementProfileData& saved = state.State().achievements.OrNew().achievementsProgress.OrNew(MetaData.Id);
    saved.id = MetaData.Id;
    return saved;
}

// After the last stage the saved number equals StageCount(), and the clamp then gives the last
// stage's data. At least one stage is required.
const AchievementStageData& Achievement::StageData(int stage) const { return MetaData.Stages[std::clamp(stage, 0, StageCount() - 1)]; }

AchievementProgress Achievement::Progress(int stage) const {
    const AchievementStageData& data = StageData(stage);
    // Some triggers can tell their present standing themselves; for those the saved counter is not
    // used.
    if (const auto standing = triggers.GetStandingCount(data.Trigger, data.From(), data.To()))
        return {standing->count, standing->target, standing->wanted};
    return {Score(), data.Amount, data.Amount};
}

DateTime Achievement::Today() const {
    TimeController& time = Inject();
    return time.DateTimeNow().Date();
}

void Achievement::Start() {
    const AchievementProfileData& saved = Saved();
    const bool isNew = !saved.startDate && saved.stage == 0 && saved.counter == 0 && saved.pendingStageRewards.empty();
    if (isNew) return CatchUp();
    // Must come before listening, because the stage reached here decides which trigger is listened
    // to.
    CompleteReachedStages();   // what was delivered while he was away
    ListenToTrigger();
}

void Achievement::CatchUp() {
    const AchievementCounterInitData& init = MetaData.CounterInitData;
    Log::Guarded([&] {
        if (init.EvaloFormula.empty()) return;
        OrderedMap<std::string, double> parameters = init.ConstParametersData;
        parameters["LVL"] = init.LocationFilter ? all.CalcLevelsCount(init.LocationMin, init.LocationMax) : all.CalcLevelsCount();
        const double counter = Evaluate(init.EvaloFormula, parameters);
        // The formula can only raise the counter. The bounds also keep out NaN and values too
        // large for an int; 12.7 is stored as 12.
        if (counter > Saved().counter && counter < INT_MAX) Saved().counter = int(counter);
    });
    // Stages reached by catching up bring no reward and no report: a counter of 12 with stages at
    // 5, 10 and 20 goes straight to stage 2.
    CompleteReachedStages(false);
    ListenToTrigger();
}

void Achievement::ListenToTrigger() {
    Ref<EventTrigger> next;
    // A completed achievement leaves this empty, which ends the old subscriptions below. An
    // unchanged trigger returns early, so nothing is subscribed twice.
    if (!IsCompleted()) next = triggers.GetTrigger(StageData().Trigger);
    if (next == trigger) return;
    if (trigger) {
        Ignore<&Achievement::Count>(trigger->OnTrigger);
        Ignore<&Achievement::BeginStageAnew>(trigger->OnReset);
        Ignore<&Achievement::ChangedByPlayer>(trigger->OnProgressChanged);
    }
    trigger = next;
    if (!trigger) return;
    Listen<&Achievement::Count>(trigger->OnTrigger);
    Listen<&Achievement::BeginStageAnew>(trigger->OnReset);
    Listen<&Achievement::ChangedByPlayer>(trigger->OnProgressChanged);
}

void Achievement::Count(int amount) {
    if (all.IsCountedNow(StageData())) Add(amount);
}

void Achievement::Add(int amount) {
    // Added in 64 bits, so that a large amount stops at INT_MAX instead of overflowing; a negative
    // one stops at 0.
    Saved().counter = int(std::clamp<std::int64_t>(std::int64_t(Score()) + amount, 0, INT_MAX));
    ChangedByPlayer();
}

/// A series is broken, or its time is up.
void Achievement::BeginStageAnew() {
    const int stage = Stage();
    if (IsCompleted()) return;
    // Goes back to where this stage began, not to the very start: with stages at 5 and 10, a
    // counter of 8 falls to 5.
    Saved().counter = stage > 0 ? StageData(stage - 1).Amount : 0;
    ChangedByPlayer();
}

void Achievement::ChangedByPlayer() {
    CompleteReachedStages();
    ListenToTrigger();
    StateChangedEvent::Fire();
    all.OnAchievementProgressModified(this);
}

/// One round at most: what a looped one measures may stay reached.
void Achievement::CompleteReachedStages(bool isPaid) {
    for (int i = 0; i < StageCount() && !IsCompleted() && Progress().IsReached(); ++i) CompleteStage(isPaid);
    // The date also marks the record as begun, so that the next Start() does not catch up again.
    if (!Saved().startDate) SetTime(Saved().startDate, Today());
}

void Achievement::CompleteStage(bool isPaid) {
    // Kept apart, since a looped achievement sets the saved stage to 0 before OnStageCompleted is
    // told which one it was.
    const int stage = Stage();
    AchievementProfileData& saved = Saved();
    if (isPaid && !StageData().Cash.IsEmpty()) {
        if (!IsReceived(stage)) Receive(stage);   // the present of the last round still waits
        if (IsReceived(stage)) saved.pendingStageRewards.Add(stage);
    }
    SetTime(saved.startDate, Today());
    saved.stage = stage + 1;
    if (MetaData.IsLooped && IsCompleted()) saved.stage = saved.counter = 0;
    if (isPaid) all.OnStageCompleted(*this, stage);
}

void Achievement::Advance(int amount) {
    const AchievementStageData& stage = StageData();
    if (!triggers.GetStandingCount(stage.Trigger, stage.From(), stage.To())) return Add(amount);
    // Adding to the counter would not show in Progress() here, so the trigger is raised once per
    // unit until it refuses.
    while (amount-- > 0 && triggers.Raise(stage.Trigger, stage.From(), stage.To())) {}
    ChangedByPlayer();
}

int Achievement::Room() const {
    const int target = Progress(StageCount() - 1).Target;
    // What is left to the last stage: with a target of 20, a count of 12 leaves 8 and a count of
    // 25 leaves 0.
    return std::clamp(target - Progress().Count, 0, target);
}

void Achievement::CheckTime(DateTime now) {
    if (IsCompleted() || StageData().TimeLimitHours <= 0) return;
    if (!HasPassed(ToDateTime(Saved().startDate), TimeSpan::FromHours(StageData().TimeLimitHours), now)) return;
    // The limit starts anew together with the stage; with the old date the next check would find
    // it passed again.
    SetTime(Saved().startDate, Today());
    BeginStageAnew();
}

void Achievement::DebugReset() {
    Saved().pendingStageRewards.clear();
    Saved().stage = Saved().counter = 0;
    // With a date the emptied record does not count as new, so Start() will not fill it from the
    // formula.
    SetTime(Saved().startDate, Today());
    ChangedByPlayer();
}

}
