/*
 * Turns the trigger names of the data set into live triggers, and defines the kinds of event that
 * they can count. A name leads to a row; its kind picks what is counted and its filter text
 * narrows that. GetTrigger makes a trigger at the first request and shares it afterwards, while
 * the standing queries work from the same row without making one. The kinds below are handlers
 * that return how much an event adds, some with a state built from the filter.
 */
#include "state/conditions/EventTriggers.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer eventTriggerInstaller("EventTriggerInstaller", [](Container& c) { c.Single<EventTriggerProvider>(); });
static const SettingsEntry<TriggerFactoriesConfig> settings("TriggerFactoriesSettings");

void TriggerFactoriesConfig::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(Map));
}

void TriggerFactoriesConfig::Factory::Check() const {
    if (!Counting::IsKnown(kind)) throw std::runtime_error("nobody counts " + kind);
}

EventTrigger* EventTriggerProvider::GetTrigger(const std::string& triggerId) {
    // The index makes an empty slot for a new name. A name that the config lacks leaves it null,
    // so each later request looks again and logs the error again.
    Owned<EventTrigger>& trigger = activeTriggers[triggerId];
    if (trigger) return trigger.get();
    const TriggerFactoriesConfig::Factory* factory = config.DataSet().Map.Find(triggerId);
    if (factory) trigger = Counting::Count(factory->kind, factory->filter);
    else Log::Error("Trigger factories provider config doesn't contain trigger with Id '{0}'", triggerId);
    return trigger.get();
}

std::pair<const StandingRule*, std::string> EventTriggerProvider::FindStanding(const std::string& triggerId) const {
    const TriggerFactoriesConfig::Factory* factory = config.DataSet().Map.Find(triggerId);
    // The empty pair carries a null rule, which both callers take as no standing count.
    if (!factory) return {};
    return {StandingKind::Find(factory->kind), factory->filter};
}

std::optional<StandingCount> EventTriggerProvider::GetStandingCount(const std::string& triggerId, LevelId from, LevelId to) const {
    const auto [rule, filter] = FindStanding(triggerId);
    return rule ? std::optional(rule->count(CountingFilter(filter), from, to)) : std::nullopt;
}

bool EventTriggerProvider::Raise(const std::string& triggerId, LevelId from, LevelId to) const {
    const auto [rule, filter] = FindStanding(triggerId);
    return rule && rule->raise(CountingFilter(filter), from, to);
}

namespace {

const Counting presents("PresentReceived", [](const Game_PresentReceived&) { return 1; });

/// "period:60;amount:1": so many for each period of real seconds that the player is here.
class TimeSpent : public EventTrigger {
public:
    explicit TimeSpent(const CountingFilter& filter)
        : EventTrigger(filter), period(int(filter.Number("period", 60))), amount(int(filter.Number("amount", 1))) {
        Listen<&TimeSpent::OnSecond>(ticker.OnOneSecondTickUnscaled);
    }

private:
    void OnSecond() {
        // With period 60 the first 59 ticks only count; the 60th starts over at 0 and tells the
        // amount. A period of 1 or less tells at each tick.
        if (++secondsInPeriod < period) return;
        secondsInPeriod = 0;
        Tell(amount);
    }
    const int period, amount;
    int secondsInPeriod = 0;
    Ticker& ticker = Inject();
};
const Counting timeSpent("TimeSpent", &Counting::Make<TimeSpent>);

/// Each day that follows the one before. This device remembers the last visit.
struct Visits {
    explicit Visits(const CountingFilter&) : last(DateTime::FromUnixSeconds(std::atoll(preferences.GetText(key).c_str()))) {}

    // After a visit on 4 May, one on 5 May gives 1, a second on that day 0, and one on 7 May
    // Broken. A clock set back to an earlier day gives Broken too.
    int Visit() {
        const DateTime today = time.DateTimeNow().Date();
        if (last == today) return 0;
        const bool isNextDay = last == today - TimeSpan::FromDays(1);
        Remember(today);
        return isNextDay ? 1 : Counting::Broken;
    }
    int Remember(DateTime day) {
        last = day;
        preferences.SetText(key, std::to_string(day.UnixSeconds()));
        preferences.Save();
        return 0;
    }

    static constexpr std::string_view key = "PlayEveryDayStreakTrigger_lastVisitDay";
    Preferences& preferences = Inject();
    TimeController& time = Inject();
    // Must stay below preferences: members are set up in order of declaration, and the constructor
    // reads this one through preferences.
    DateTime last;
};
// Focus is heard as well as the menu, so a day that changes while the app is in the background is
// noticed on return. Added hours move the remembered day back: 24 of them turn a visit of today
// into one of yesterday.
const Counting daysInRow(
    "PlayEveryDayStreak", [](const Game_MainMenuControllerEnabled&, Visits& visits) { return visits.Visit(); },
    [](const State_AppFocus& e, Visits& visits) { return e.Focus ? visits.Visit() : 0; },
    [](const State_PlusTime& e, Visits& visits) { return visits.Remember(visits.last - TimeSpan::FromHours(e.Hours)); });

/// "TargetTimeHours:24": returns to the lobby after at least so long. This device remembers the last visit.
struct Absence {
    explicit Absence(const CountingFilter& filter)
        : hours(filter.Number("TargetTimeHours", 24)), last(std::atoll(preferences.GetText(key).c_str())) {}

    // The wait starts anew at each call, whether it counted or not. A limit of 24 hours is 86400
    // seconds, so 86399 gives 0. Without a remembered visit the time away is 0, which keeps a
    // first return from counting under any limit above 0.
    int Return() {
        const std::int64_t now = time.UnixTimeNowSeconds(), away = last > 0 ? now - last : 0;
        last = now;
        preferences.SetText(key, std::to_string(now));
        preferences.Save();
        return double(away) >= hours * 3600;
    }

    static constexpr std::string_view key = "ReturnToGame_lastSeen";
    Preferences& preferences = Inject();
    TimeController& time = Inject();
    const double hours;
    std::int64_t last;
};
const Counting returns(
    "ReturnToGame", [](const Game_MainMenuControllerEnabled&, Absence& absence) { return absence.Return(); },
    [](const State_PlusTime& e, Absence& absence) {
        // Changes only the value in memory; the next Return saves the present time anyway.
        absence.last -= std::int64_t(e.Hours * 3600);
        return 0;
    });

/// "TierMin:3;TierMax:5": rewards of these days.
struct TierFilter {
    // Both ends belong to the range, and an end that the filter leaves out hardly limits it.
    explicit TierFilter(const CountingFilter& filter) : least(filter.Number("TierMin", 0)), most(filter.Number("TierMax", 1e9)) {}
    double least, most;
};
const Counting dailyRewards("DailyBonusReceived", [](const RewardReceived& e, const TierFilter& wanted) -> int {
    return e.Tier >= wanted.least && e.Tier <= wanted.most;
});

/// "From:0-1-000;To:0-1-000": visits of the lobby while the player has reached these levels.
struct LevelRange {
    explicit LevelRange(const CountingFilter& filter)
        : from(LevelId::TryLoadFromString(filter.Text("From"))), to(LevelId::TryLoadFromString(filter.Text("To"))) {}
    LevelId from, to;
};
const Counting visitsAt("MenuOpened", [](const Game_MainMenuControllerEnabled&, const LevelRange& wanted) -> int {
    ProgressControllerFacade& progress = Inject();
    // Read at each opening, so one trigger begins and stops counting as the player advances.
    const LevelId level = progress.CurrentProgress().CurrentLevelId();
    return level >= wanted.from && level <= wanted.to;
});

}

}
