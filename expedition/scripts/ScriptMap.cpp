#include "expedition/map/ExpeditionMapFacade.h"
#include "expedition/scripts/ScriptTask.h"

namespace velmora {

namespace {

struct MapCondition : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(Value)); }
    bool Holds() final { return IsSo() == Value; }
    virtual bool IsSo() = 0;
    bool Value = true;
    Lazy<ExpeditionMapFacade> map = Inject();
};

struct CheckExpeditionMapActive : MapCondition {
    bool IsSo() override { return map->IsActive(); }
};
/// The logbook's road has ended, and leads on.
struct CheckExpeditionMapFinalRewardAvailableToReceive : MapCondition {
    bool IsSo() override { return map->IsNextLocationReady(); }
};
struct CheckNextLocationExists : MapCondition {
    bool IsSo() override { return !map->NextEventId().empty(); }
};
struct HasAnyCompletedExpedition : MapCondition {
    bool IsSo() override {
        return std::ranges::any_of(map->Items(), [](const auto& item) { return item.state == ExpeditionMapItemViewState::Completed; });
    }
};

const bool areMapConditionsKnown =
    (TreeTasks::Add<CheckExpeditionMapActive, CheckExpeditionMapFinalRewardAvailableToReceive, CheckNextLocationExists,
                    HasAnyCompletedExpedition>(),
     true);

}

}
