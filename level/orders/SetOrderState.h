#pragma once
#include "core/SceneSingleton.h"
#include "engine/tree/TreeTask.h"
#include "engine/tree/Var.h"
#include "level/orders/OrderAssetRef.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

/// Moves a guest's order on: {"SetOrderState": "SERVABLE"}. Nobody can be served before the level has begun: so long it waits.
class SetOrderState : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(state, character)); }

private:
    TaskStatus OnUpdate() override;

    Var<Order_State> state;
    Var<Ref<Node>> character;   // whose; else its own guest's
    SceneSingleton<ILevelSession> level;
};

}
