#include "core/IStateProvider.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "messages/PlayerState.h"
#include "state/PlayerStateUtils.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"

namespace velmora {

namespace {

/// Time changes an answer without a word: it is asked anew each minute.
class TimeConditionBase : public ConditionBase {
public:
    TimeConditionBase() { Listen<&TimeConditionBase::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled); }

protected:
    TimeController& time = Inject();

private:
    void OnOneSecondTick() {
        const std::int64_t now = time.UnixTimeNowSeconds() / 60;
        if (std::exchange(minute, now) != now) NotifyConditionStatusChanged();
    }

    Ticker& ticker = Inject();
    std::int64_t minute = 0;
};

class DateTimeCondition : public TimeConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        return condition.argValue == "CurrentDate" && ConditionComparer::DateTimeCompare(condition, time.DateTimeNowUtc());
    }
};
const ConditionKind dateTime("Misc_DateTime", &ConditionKind::Make<DateTimeCondition>);
const ConditionKind levelDateTime("LevelEvent_DateTime", &ConditionKind::Make<DateTimeCondition>);

/// How long ago the player began, in "Days" or "Hours". Who came from a game that did not note it began long ago.
class InstallTimeCondition : public TimeConditionBase {
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        const TimeSpan elapsed = PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc());
        if (condition.argValue == "Days") return ConditionComparer::Compare(condition, int(elapsed.TotalDays()));
        return condition.argValue == "Hours" && ConditionComparer::Compare(condition, int(elapsed.TotalHours()));
    }

    IStateProvider& state = Inject();
};
const ConditionKind installTime("LevelEvent_InstallTime", &ConditionKind::Make<InstallTimeCondition>);

}

}
