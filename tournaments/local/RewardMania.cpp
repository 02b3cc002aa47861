/*
 * Works out whether the mania is active from a saved flag and the saved start of a phase, and
 * switches between activity and rest. The first present received unlocks it. From then on Begin
 * saves the phase and sets the alarm, whose ring calls Refresh, which begins whatever phase the
 * time has reached. Losing permission ends the mania and locks it again.
 */
#include "tournaments/local/RewardMania.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

void PersonalRewardManiaConfig::Describe(Fields& f) { f(FIELDS(activeDurationTicks, startLevel, cooldownTicks)); }

PersonalRewardManiaModel::PersonalRewardManiaModel(PersonalRewardManiaConfig config, std::function<PersonalTournament()> tournament,
                                                   std::function<RewardManiaProfile()> saved)
    : config(config), tournament(std::move(tournament)), saved(std::move(saved)) {
    Listen<&PersonalRewardManiaModel::Refresh>(alarm.OnRing);
}

bool PersonalRewardManiaModel::IsRewardManiaAllowed() const {
    const PersonalTournament now = tournament();
    return saved().extraRewardsUnlocked && !now.id.empty() && now.end > time.DateTimeNowUtc() && config.ActiveDuration() > TimeSpan() &&
           progress.CurrentProgress().CurrentLevelId().level >= config.startLevel - 1;
}

/// The phases follow from the start of one of them, however long nobody looked. A clock that was set back begins that anew.
PersonalRewardManiaModel::Phase PersonalRewardManiaModel::Now() const {
    const bool isActive = saved().isActive;
    const TimeSpan spent = std::max(time.DateTimeNowUtc() - DateTime::FromUnixSeconds(saved().cooldownStartUnixSeconds), TimeSpan());
    const TimeSpan cycle = config.ActiveDuration() + config.Cooldown();
    // Whole cycles drop out. With 2 hours active and 6 of rest, 11 hours after an active start
    // leave 3: the rest, 1 hour in. The check avoids dividing by a cycle of zero.
    const TimeSpan inCycle = cycle > TimeSpan() ? TimeSpan(spent.Ticks() % cycle.Ticks()) : spent;
    const TimeSpan first = LengthOf(isActive);
    return inCycle < first ? Phase{isActive, inCycle} : Phase{!isActive, inCycle - first};
}

DateTime PersonalRewardManiaModel::NextStateTimeUtc() const {
    if (!IsRewardManiaAllowed()) return DateTime::Max;
    const Phase phase = Now();
    // The end of the tournament cuts a phase short: with 30 minutes left, a fresh 2 hour mania
    // shows 30 minutes.
    return std::min(time.DateTimeNowUtc() + LengthOf(phase.isActive) - phase.spent, tournament().end);
}

TimeSpan PersonalRewardManiaModel::GetRemainingTime() const { return IsActive() ? NextStateTimeUtc() - time.DateTimeNowUtc() : TimeSpan(); }

void PersonalRewardManiaModel::HandlePersonalRewardReceived() {
    // The flag is set first because IsRewardManiaAllowed reads it. If the mania is not allowed
    // yet, it is taken back, so that a later present can still begin it.
    if (std::exchange(saved().extraRewardsUnlocked, true)) return;
    if (IsRewardManiaAllowed()) Begin({true, {}});
    else saved().extraRewardsUnlocked = false;
}

void PersonalRewardManiaModel::Refresh() {
    // Until settings and schedule are here, an empty id proves nothing, so the saved mania is
    // kept.
    if (!tournament().isKnown) return;
    if (IsRewardManiaAllowed()) return Begin(Now());
    alarm.Stop();
    saved().extraRewardsUnlocked = false;
    if (std::exchange(saved().isActive, false)) {
        StateChangedEvent::Fire();
        OnRewardManiaStatusChanged();
    }
}

void PersonalRewardManiaModel::Begin(Phase phase) {
    const bool hasChanged = std::exchange(saved().isActive, phase.isActive) != phase.isActive;
    // Needed before NextStateTimeUtc, which reads the saved flag and start. Subtracting the time
    // spent keeps the phase from starting over at each Refresh.
    saved().cooldownStartUnixSeconds = (time.DateTimeNowUtc() - phase.spent).UnixSeconds();
    StateChangedEvent::Fire();
    if (const DateTime next = NextStateTimeUtc(); next != DateTime::Max)
        alarm.Set(std::min(next - time.DateTimeNowUtc(), TimeSpan::FromDays(1)).TotalSeconds());
    if (hasChanged) OnRewardManiaStatusChanged();
}

}
