#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/configs/ConfigDataSet.h"
#include <optional>

namespace velmora {

class IStateProvider;
class TimeController;
template <class T> class ApplicationConfig;
namespace state::player_sessions_profile {
struct PlayerStat;
}

/// Of how many days each statistic is kept.
struct PlayerStatisticsDataSet : ConfigDataSet {
    OrderedMap<std::string, int> daysLimitPlayerStatistics;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(daysLimitPlayerStatistics));
    }
};

/// Players whose daily average lies within these bounds, in thousandths.
struct CohortConfig {
    std::string CohortId;
    int avgMinValueInt = 0, avgMaxValueInt = 0;
    void Describe(Fields& f) { f(FIELDS(CohortId, avgMinValueInt, avgMaxValueInt)); }
};

struct CohortsConfigCollection {
    std::vector<CohortConfig> cohorts;
    /// Who is above all of them belongs to the last.
    std::optional<std::string> TryGetCohortId(float avgValue) const;
    void Describe(Fields& f) { f(FIELDS(cohorts)); }
};

/// Something that is counted for each day on which the player plays.
class PlayerStatisticValue : public Object {
public:
    explicit PlayerStatisticValue(std::string statId) : StatId(std::move(statId)) {}
    const std::string StatId;
    /// Over so many of the last active days; today does not count yet.
    float GetAverageValue(int activeDaysCount) const;

protected:
    /// Whoever plays today is active, also when there is nothing to count.
    void SetCurrentDayAsActive() { Add(0); }
    void Add(int amount);

private:
    state::player_sessions_profile::PlayerStat& Saved() const;
    void Trim();

    IStateProvider& state = Inject();
    TimeController& time = Inject();
    ApplicationConfig<PlayerStatisticsDataSet>& config = Inject();
};

/// Won levels.
class WinPlayerStatistic : public PlayerStatisticValue {
public:
    WinPlayerStatistic();

private:
    void OnLevelStarted() { SetCurrentDayAsActive(); }
    void OnLevelComplete() { Add(1); }
};

/// Quests that were completed on the islands.
struct QuestsExpeditionCompletedStatistic : PlayerStatisticValue {
    QuestsExpeditionCompletedStatistic() : PlayerStatisticValue("QuestsExpeditionCompleted") {}
    void OnQuestCompleted() { Add(1); }
};

}
