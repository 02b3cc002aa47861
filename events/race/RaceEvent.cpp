/*
 * Leads the player through the sprints of a live event and pays what he reaches. StartNextSprint
 * saves a new race, OnLevelEnd and Away move it on, CheckSprintState decides it, and
 * CompleteSprint pays and closes it; the next won level then leads to NextSprintDue. No race is
 * kept between calls: each method takes it anew through Saved or Sprint. Payment has to come
 * before a sprint is closed or forgotten, because GiveOutRewards finds the presents only in a
 * sprint that is still there.
 */
#include "events/race/RaceEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "events/welcome/PlayerReturnController.h"
#include "meta/levels/LevelInPlay.h"
#include "state/conditions/ConditionProvider.h"
#include "state/conditions/Counting.h"
#include "state/wallet/WalletController.h"

namespace velmora {

RaceEvent::RaceEvent(std::string name, EventSchedule schedule, const RaceDataSet& data)
    : LiveEvent(std::move(name), std::move(schedule)),
      data(data),
      secondChances(Counting::Count("UseSecondChance")),
      boosters(Counting::Count("UseBooster", "anyLevelBooster:true;anyLobbyBooster:true")) {
    Listen<Level_Started, &RaceEvent::OnLevelStarted>();
    Listen<&RaceEvent::OnLevelEnd>(level.OnEnd);
    Listen<&RaceEvent::OnSecondChance>(secondChances->OnTrigger);
    Listen<&RaceEvent::OnBooster>(boosters->OnTrigger);
    Listen<&RaceEvent::OnActivity>(OnActiveChanged);
}

RaceEvent::~RaceEvent() = default;

// The event

bool RaceEvent::MayStart(const LiveopsConfigData&) const { return conditions.AreAllConditionsMet(data.generalConfig.LaunchConditions); }

/// A sprint whose event the schedule doesn't name rests until it does, or until another one begins.
void RaceEvent::Refreshed() {
    // The old sprint is paid first, while its presents can still be found. The new id is written
    // after forget, which puts a fresh record over the old one and would wipe it out.
    RaceRecord saved = Saved();
    if (EventId().empty() || saved.sprintEventId == EventId()) return;
    GiveOutRewards();
    saved.forget();
    saved.sprintEventId = EventId();
    StateChangedEvent::Fire();
}

void RaceEvent::OnActivity() {
    if (!IsActive()) return;
    if (std::optional<Race> race = Sprint(); race && !IsTimeOver()) race->GoOnInTime();
    // Only the first activity since the game started counts the time since the last exit; later
    // ones would count the same hours again. Away judges the sprint itself, so the other branch is
    // needed only without it.
    if (!std::exchange(hasCaughtUp, true)) Away(time.DateTimeNowUtc() - returned.LastExitGameDateUtc());
    else CheckSprintState();
}

/// Who takes part sees in the lobby how it has ended; then it may finish.
void RaceEvent::TimeOver() { HasEntered() ? CheckSprintState() : NotifyCanFinishEvent(); }

void RaceEvent::CompleteEvent() {
    if (!IsActive() || !IsTimeOver()) return;
    GiveOutRewards();
    NotifyCanFinishEvent();
}

// With an end at 12:00 and a window time of two hours this holds until just before 14:00.
bool RaceEvent::IsEndWindowDue() const { return EndDateTimeUtc() + data.generalConfig.TimeForDisplayEndWindow > time.DateTimeNowUtc(); }

void RaceEvent::SwitchedOff() {
    GiveOutRewards();
    ForgetEvents();
    StateChangedEvent::Fire();
}

// Sprints

RaceRules RaceEvent::Rules() const {
    // Looks up the event that the sprint belongs to, not the current one. When Refreshed pays an
    // old sprint, EventId already names the next event, whose setting may have other rewards.
    const LiveopsConfigData* event = Scheduler().Schedule().FindConfigById(Saved().sprintEventId, LevelId::MaxValue);
    return {data, event ? event->settingId : ""};
}

std::optional<Race> RaceEvent::Sprint() const {
    std::optional<Race> race = Saved().sprint(Rules());
    return race && race->IsSound() ? std::move(race) : std::nullopt;
}

SprintState RaceEvent::SprintState() const {
    const std::optional<Race> race = Sprint();
    return race ? race->State() : velmora::SprintState::None;
}

bool RaceEvent::CanStartNextSprint() const {
    const RaceRecord saved = Saved();
    return IsActive() && !IsTimeOver() && !saved.sprint(Rules()) && (!HasEntered() || saved.winCountFromLastSprint > 0);
}

bool RaceEvent::StartNextSprint() {
    RaceRecord saved = Saved();
    const RaceRules rules = Rules();
    // Asks for the launch conditions, which CanStartNextSprint leaves out, but not for a level won
    // since the last sprint; that is up to the caller.
    if (!IsActive() || IsTimeOver() || saved.sprint(rules) || !conditions.AreAllConditionsMet(data.generalConfig.LaunchConditions))
        return false;
    // Must come before the number is raised, for begin itself looks for serialSprintNumber + 1:
    // after two sprints it asks for the third, and then 3 is saved. If it finds none, the record
    // stays as it was.
    if (!saved.begin(rules)) return Log::Error("{0} has no sprint for {1}", FeatureName(), EventId()), false;
    ++saved.serialSprintNumber;
    saved.winCountFromLastSprint = 0;
    saved.isStartEvent = true;
    PrepareSprint();
    CheckSprintState();
    OnSprintStarted();
    return true;
}

void RaceEvent::DebugRestart(int serialNumber, int wonSprints) {
    RaceRecord saved = Saved();
    if (saved.sprint(Rules())) saved.end();
    // One less, as the start adds it again. The one won level below satisfies CanStartNextSprint,
    // in case NextSprintDue asks it.
    saved.serialSprintNumber = serialNumber - 1;
    saved.sprintWinCount = wonSprints;
    saved.winCountFromLastSprint = 1;
    NextSprintDue();
}

// Can be called repeatedly: a present that is marked as received is passed over, so each is
// credited once. Without a sprint the sum is empty.
CashData RaceEvent::GiveOutRewards() {
    CashData all;
    const std::optional<Race> race = Sprint();
    if (!race) return all;
    auto give = [&](const std::vector<RacePresent>& presents, bool isOnTheWay) {
        for (const RacePresent& present : presents) {
            if (!present.IsPending() || present.racerId != race->Player().id) continue;
            // If the wallet refuses, the present stays pending and a later call tries again. One
            // without a reward is still marked as received, but nobody is told of it.
            if (present.reward && !wallet.Payroll(*present.reward, RewardSource(isOnTheWay, *present.reward))) continue;
            present.isReceived = true;
            StateChangedEvent::Fire();
            if (!present.reward) continue;
            all.Add(*present.reward);
            (isOnTheWay ? OnReceiveIntermediateReward : OnReceiveResultReward)(*present.reward);
        }
    };
    give(race->PresentsOnTheWay(), true);
    give(race->Prizes(), false);
    return all;
}

// A won sprint keeps the series going, a lost one starts it over: after a won sprint 3 the next is
// number 4, after a lost one it is number 1. The state is read at the top, because it is None once
// the sprint has ended.
void RaceEvent::CompleteSprint() {
    const auto state = SprintState();
    if (state != velmora::SprintState::Win && state != velmora::SprintState::Lose) return;
    GiveOutRewards();
    RaceRecord saved = Saved();
    if (state == velmora::SprintState::Win) ++saved.sprintWinCount;
    else saved.serialSprintNumber = 0;
    saved.winCountFromLastSprint = 0;
    saved.end();
    StateChangedEvent::Fire();
    OnSprintEnd();
}

// A sprint that is already decided is left alone, so OnSprintFinished is called once for each,
// however often this is asked.
void RaceEvent::CheckSprintState() {
    std::optional<Race> race = Sprint();
    if (!race || race->State() != velmora::SprintState::InProcess) return;
    // The end of the event decides nothing while a level is being played, because that level may
    // still count.
    race->Judge(IsActive() && IsTimeOver() && !level.IsPlaying());
    StateChangedEvent::Fire();
    if (race->State() == velmora::SprintState::InProcess) return;
    EventManager::Fire(PresentReached());   // the next one begins only when the lobby has closed this one
    OnSprintFinished(race->State() == velmora::SprintState::Win);
}

void RaceEvent::Away(TimeSpan time) {
    if (std::optional<Race> race = Sprint()) race->Away(time);
    CheckSprintState();
}

// Levels

bool RaceEvent::IsAtStake() const {
    return HasEntered() && SprintState() == velmora::SprintState::InProcess && level.IsNextIn(Hotels::NewestOfCore);
}

void RaceEvent::Help(SkipperType kind) {
    std::optional<Race> race = Sprint();
    if (!race || !HasEntered() || !level.IsNextIn(Hotels::NewestOfCore)) return;
    race->Help(kind);
    StateChangedEvent::Fire();
}

/// The first one that counts takes the player to the start, whether or not he has seen a window.
void RaceEvent::OnLevelStarted() {
    if (!HasEntered() && CanStartNextSprint() && level.IsIn(Hotels::NewestOfCore)) StartNextSprint();
}

/// One that began in time counts, also when the event ends meanwhile.
void RaceEvent::OnLevelEnd(bool isWon) {
    if (!HasEntered()) return;
    const bool doesLevelCount = level.IsIn(Hotels::NewestOfCore);
    if (std::optional<Race> race = Sprint()) {
        if (doesLevelCount) race->EndLevel(isWon);
        // Also after a level that doesn't count, since the event may have ended while it was
        // played. Listeners to the progress come after this and see whether the sprint still runs.
        CheckSprintState();
        if (doesLevelCount && isWon) OnPlayerProgressChanged();
        return;
    }
    if (!isWon || !(doesLevelCount || AnyWinBeginsSprint())) return;
    // Reached only without a sprint, so levels won during one don't count towards the next. It is
    // raised before NextSprintDue, as CanStartNextSprint wants more than 0.
    ++Saved().winCountFromLastSprint;
    StateChangedEvent::Fire();
    NextSprintDue();
}

// Adds up the prizes of all three places in every sprint of the setting, and the presents on the
// way. This is what the event holds, not what one player can win; a reward named twice counts
// twice, and an unknown id adds nothing.
CashData RaceEvent::Prizes(const LiveopsConfigData& event) const {
    CashData prizes;
    auto add = [&](const std::string& id) {
        if (const CashData* reward = data.FindReward(id)) prizes.Add(*reward);
    };
    for (const RaceDataSet::SprintConfig& sprint : data.sprintConfigCollection)
        if (sprint.SettingId == event.settingId)
            for (int place : {1, 2, 3}) add(sprint.Reward(place));
    for (const RaceDataSet::IntermediateRewardConfig& present : data.intermediateRewardConfigCollection)
        if (present.SettingId == event.settingId) add(present.RewardId);
    return prizes;
}
}
