#pragma once
#include "engine/tree/TreeTask.h"
#include "level/people/PersonWalker.h"
#include "level/people/SceneObject.h"

namespace velmora {

/// Walks there: {"GoTo": "$seat"}, {"GoTo": "guest-spawn"}. Fails when somebody sends him elsewhere.
class GoTo : public TreeTask, public IMovementSource {
public:
    void Describe(Fields& f) override { f(FIELDS(position, character)); }
    void OnDestinationChanged() override { status = TaskStatus::Failure; }
    void OnDestinationReached() override { status = TaskStatus::Success; }

private:
    void OnStart() override;
    TaskStatus OnUpdate() override { return status; }
    void OnEnd() override;

    SceneObject position;
    Var<Ref<Node>> character;   // who; else its own
    Ref<PersonWalker> walker;
    TaskStatus status = TaskStatus::Inactive;
};

}
