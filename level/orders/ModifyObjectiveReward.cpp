/*
 * Lets a behavior tree switch a formula for one objective's rewards on and off. The variable
 * wasAdded guards it: adding sets it and removing clears it, so a repeated add or remove does
 * nothing, and tasks that share the variable act on one modification. What is still added when the
 * tree ends is removed then. The modifier that receives the formulas is installed here as a
 * single.
 */
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/tree/TreeTask.h"
#include "engine/tree/Var.h"
#include "level/orders/ObjectivesRewardModifier.h"

namespace velmora {

ENUM(ChangeType, TryAddModification, TryRemoveModification);

/// Changes what orders earn, until another one ends it or the tree does:
/// {"ModifyObjectiveReward": "TryAddModification", "objective": "Gold", "modification": "BASE*10", "wasAdded": "$isGoldDay"}
/// "percent": "$Tips" stands for a modification by so much.
class ModifyObjectiveReward : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(changeType, objective, modification, percent, wasAdded)); }

private:
    TaskStatus OnUpdate() override {
        // 50 percent becomes "BASE*0.5", half as much on top. At 0 the formula given in
        // modification stays.
        if (*percent != 0) *modification = Format("BASE*{0}", *percent / 100);
        if (changeType == ChangeType::TryRemoveModification) Remove();
        else if (!std::exchange(*wasAdded, true)) modifier->AddModification(objective, *modification);
        return TaskStatus::Success;
    }
    void OnTreeEnd() override { Remove(); }
    void Remove() {
        if (std::exchange(*wasAdded, false)) modifier->RemoveModification(objective, *modification);
    }

    ChangeType changeType = ChangeType::TryAddModification;
    ObjectiveType objective = ObjectiveType::None;
    Var<std::string> modification;
    Var<float> percent;
    Var<bool> wasAdded;
    Lazy<ObjectivesRewardModifier> modifier = Inject();
};

static const bool modifyObjectiveRewardIsKnown = (TreeTasks::Add<ModifyObjectiveReward>(), true);
static const Installer objectivesRewardModifierInstaller("ObjectivesRewardModifier",
                                                         [](Container& c) { c.Single<ObjectivesRewardModifier>(); });
}
