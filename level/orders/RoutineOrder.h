#pragma once
#include "engine/tree/BehaviorTree.h"
#include "level/orders/Order.h"

namespace velmora {

/// An order with a tree of its own, which its guest follows as long as it lasts.
class RoutineOrder : public Order {
public:
    BehaviorFile ExternalBehavior;
    /// Gives the guest's tree that file, and all variables of his logic.
    virtual void InitBehavior(BehaviorTree& behavior);

protected:
    /// Where he takes what is brought to him: his room, unless the tree knows better.
    void FillLocation(BehaviorTree& behavior);
};

}
