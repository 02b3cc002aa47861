/*
 * Lets expedition scripts ask about the map and work its window. The conditions read the map
 * through its facade and answer at once, while the window tasks use the current map window and
 * fail when there is none. Starting the transition and waiting for its end are separate tasks, so
 * a script has to run them in that order.
 */
#include "expedition/map/ExpeditionMapWindow.h"
#include "expedition/scripts/ScriptTask.h"

namespace velmora {

namespace {

struct MapCondition : ScriptCondition {
    void Describe(Fields& f) override { f(FIELDS(Value)); }
    // Value turns the question round: with Value false in the script, an IsSo() of false makes the
    // condition hold.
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

// In its window, where an island can be pointed at by its id

struct MapWindowTask : ScriptTask {
    Ref<ExpeditionMapWindow> Window() const { return windows->CurrentWindow<ExpeditionMapWindow>(); }
    Lazy<WindowManager> windows = Inject();
};

class FindExpeditionMapItem : public MapWindowTask {
    void Describe(Fields& f) override { f(FIELDS(ItemId)); }
    TaskStatus OnUpdate() override { return Window() && Window()->GetItemView(*ItemId) ? TaskStatus::Success : TaskStatus::Failure; }
    Var<std::string> ItemId;
};

class PlayExpeditionMapTransitionAnim : public MapWindowTask {
    TaskStatus OnUpdate() override {
        if (!Window()) return TaskStatus::Failure;
        // A transition that already runs is left alone, and Success comes at once without waiting
        // for its end.
        if (!Window()->AnimationInProgress()) Window()->PlayTransitionAnim();
        return TaskStatus::Success;
    }
};

class WaitExpeditionMapTransitionAnim : public MapWindowTask {
    TaskStatus OnUpdate() override {
        // The window is looked up on each update, so closing it in mid-transition ends the wait
        // with Failure.
        return !Window() ? TaskStatus::Failure : Window()->AnimationInProgress() ? TaskStatus::Running : TaskStatus::Success;
    }
};

const bool areMapConditionsKnown =
    (TreeTasks::Add<CheckExpeditionMapActive, CheckExpeditionMapFinalRewardAvailableToReceive, CheckNextLocationExists,
                    HasAnyCompletedExpedition, FindExpeditionMapItem, PlayExpeditionMapTransitionAnim, WaitExpeditionMapTransitionAnim>(),
     true);

}

}
