/*
 * Counts things per local day in the saved state and sorts players into cohorts by an average. Add
 * finds or inserts today's entry, and Trim drops the oldest ones beyond the configured limit.
 * GetAverageValue and Trim both rely on the entries being in ascending order of days.
 */
#include "state/stats/PlayerStatistics.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerCommonStatsData.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<PlayerStatisticsDataSet> settings("PlayerStatisticsSettings");
static const Installer playerStatisticsInstaller("PlayerStatisticsInstaller", [](Container& c) {
    c.Single<WinPlayerStatistic>();
    c.Single<QuestsExpeditionCompletedStatistic>();
});
// Saved day numbers count from here, 2024-01-03 being 2. Moving it would shift the meaning of
// every number already saved.
static const DateTime StartStatisticsDate(2024, 1, 1);

std::optional<std::string> CohortsConfigCollection::TryGetCohortId(float avgValue) const {
    if (cohorts.empty()) return {};
    // Rounded to thousandths: 2.3456 becomes 2346. Negative averages count as 0.
    const int average = int(std::max(avgValue, 0.f) * 1000 + 0.5f);
    // The first match wins. The lower bound belongs to the cohort, the upper one does not; the
    // test for equality lets a cohort with bounds 0 and 0 take exactly 0.
    for (const CohortConfig& cohort : cohorts)
        if (average == cohort.avgMinValueInt || (average >= cohort.avgMinValueInt && average < cohort.avgMaxValueInt))
            return cohort.CohortId;
    if (average >= cohorts.back().avgMinValueInt) return cohorts.back().CohortId;
    Log::Error("No matching cohort found for avgValue = {0}", avgValue);
    return {};
}

state::player_sessions_profile::PlayerStat& PlayerStatisticValue::Saved() const {
    return state.State().commonStats.OrNew().statsValues.OrNew(StatId);
}

float PlayerStatisticValue::GetAverageValue(int activeDaysCount) const {
    const auto& days = Saved().StateValues;
    int sum = 0, count = 0;
    // Starts one before the newest entry, which stands for today. Values 4, 6, 9 over two days
    // give (6 + 4) / 2 = 5; fewer than two entries give 0.
    for (int day = int(days.size()) - 2; day >= 0 && count < activeDaysCount; --day, ++count) sum += days[day].Value;
    return count > 0 ? float(sum) / float(count) : 0;
}

/// Days begin at the player's midnight.
void PlayerStatisticValue::Add(int amount) {
    auto& days = Saved().StateValues;
    const int today = (time.DateTimeNow() - StartStatisticsDate).Days();
    const int known = days.FindIndex([&](const PlayerStatValueByDay& day) { return day.DayNumber == today; });
    if (known >= 0) days[known].Value += amount;
    else {
        const int later =
            days.FindIndex([&](const PlayerStatValueByDay& day) { return day.DayNumber > today; });   // the clock was set back
        auto day = New<PlayerStatValueByDay>();
        day->DayNumber = today;
        day->Value = amount;
        // Goes before the first later day: 11 lands between 10 and 12.
        days.Insert(later < 0 ? days.size() : std::size_t(later), day);
        Trim();
    }
    StateChangedEvent::Fire();
}

void PlayerStatisticValue::Trim() {
    const OrderedMap<std::string, int>& limits = config.DataSet().daysLimitPlayerStatistics;
    if (!limits.Has(StatId)) return Log::Error("Limitation for StatId: {0} not found", StatId);
    auto& days = Saved().StateValues;
    // The limit includes today, so an average over 7 days needs a limit of at least 8.
    days.RemoveRange(0, std::max(0, int(days.size()) - limits.Get(StatId)));
}

WinPlayerStatistic::WinPlayerStatistic() : PlayerStatisticValue("WinPlayer") {
    // A day with levels started but none won gets an entry of 0 and so lowers the average.
    Listen<Level_Started, &WinPlayerStatistic::OnLevelStarted>();
    Listen<Level_Complete, &WinPlayerStatistic::OnLevelComplete>();
}

}
