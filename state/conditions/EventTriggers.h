#pragma once
#include "state/conditions/StandingCount.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

template <class T> class ApplicationConfig;

/// What achievements count, by name: {"golden_orders": {"kind": "CompleteOrder", "filter": "GoldenOrdersOnly:true;RequireWin:true"}}.
struct TriggerFactoriesConfig : ConfigDataSet {
    struct Factory {
        std::string kind, filter;
        void Describe(Fields& f) { f(FIELDS(kind, filter)); }
        void Check() const;
    };
    OrderedMap<std::string, Factory> Map;
    void Describe(Fields& f);
};

/// Keeps one trigger for each name, and gives it to all who ask.
class EventTriggerProvider : public Object {
public:
    /// None, and an error in the log, for a name that the data set does not have.
    EventTrigger* GetTrigger(const std::string& triggerId);

    /// How far it is in the hotels between two levels; nothing for what is summed up.
    std::optional<StandingCount> GetStandingCount(const std::string& triggerId, LevelId from, LevelId to) const;
    /// See StandingRule.
    bool Raise(const std::string& triggerId, LevelId from, LevelId to) const;

private:
    std::pair<const StandingRule*, std::string> FindStanding(const std::string& triggerId) const;   // and the filter

    ApplicationConfig<TriggerFactoriesConfig>& config = Inject();
    std::map<std::string, Owned<EventTrigger>> activeTriggers;
};

}
