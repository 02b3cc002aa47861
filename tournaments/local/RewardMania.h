#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Alarm.h"
#include "engine/time/DateTime.h"
#include <functional>
#include <string>

namespace velmora {

class ProgressControllerFacade;
class TimeController;

/// The tournament in which somebody earns presents of his own.
struct PersonalTournament {
    bool isKnown = false;   // settings and schedule are here: only then does an empty id mean that there is none
    std::string id;         // that takes points now
    DateTime end;
};

struct PersonalRewardManiaConfig {
    std::int64_t activeDurationTicks = 0;
    int startLevel = 0;   // counted from 1
    std::int64_t cooldownTicks = 0;

    TimeSpan ActiveDuration() const { return TimeSpan(activeDurationTicks); }
    TimeSpan Cooldown() const { return TimeSpan(cooldownTicks); }
    void Describe(Fields& f);
};

/// Where a mode saves its mania.
struct RewardManiaProfile {
    bool& isActive;
    bool& extraRewardsUnlocked;
    std::int64_t& cooldownStartUnixSeconds;   // of the phase, whichever it is
};

/// Hours in which each present is two, in turn with hours of rest. The first present of a tournament begins them.
class PersonalRewardManiaModel : public Object {
public:
    PersonalRewardManiaModel(PersonalRewardManiaConfig config, std::function<PersonalTournament()> tournament,
                             std::function<RewardManiaProfile()> saved);

    bool IsActive() const { return IsRewardManiaAllowed() && Now().isActive; }
    bool IsRewardManiaAllowed() const;
    DateTime NextStateTimeUtc() const;   // DateTime::Max: it stays as it is
    TimeSpan GetRemainingTime() const;   // none while it rests
    CallbackList<> OnRewardManiaStatusChanged;

    void HandlePersonalRewardReceived();
    /// The tournament is known now, or another one.
    void Refresh();
    void DebugSwitchState() { Begin({!IsActive(), {}}); }

private:
    struct Phase {
        bool isActive = false;
        TimeSpan spent;
    };
    TimeSpan LengthOf(bool isActive) const { return isActive ? config.ActiveDuration() : config.Cooldown(); }
    Phase Now() const;
    void Begin(Phase phase);

    const PersonalRewardManiaConfig config;
    const std::function<PersonalTournament()> tournament;
    const std::function<RewardManiaProfile()> saved;
    TimeController& time = Inject();
    ProgressControllerFacade& progress = Inject();
    Alarm alarm;
};

}
