#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class IOrder;
class ObjectivesController;
class WinStreakController;
struct PerformOrder_OrderAssigned;

/// A feature that makes a few of a level's ordinary orders into something special.
class ISpecialOrders {
public:
    virtual ~ISpecialOrders() = default;
    /// How many it has still to give away, if this order could be one of them.
    virtual int LeftFor(const IOrder& order) const = 0;
    /// Makes it one, so that fewer are left.
    virtual void Mark(IOrder& order) = 0;
};

/// Decides for each order that a guest gets whether it becomes special, so that these spread over the level. One order may become so
/// for several features.
class SpecialOrderAssigner : public StateControllerBase {
public:
    SpecialOrderAssigner();

private:
    void HandleLevelPrepare() { isLevel = true; }
    void HandleLevelEnd() { isLevel = false; }
    void HandleOrderAssigned(const PerformOrder_OrderAssigned& e);

    All<ISpecialOrders> features = Inject();
    bool isLevel = false;
};

/// How many orders the level still has to offer, about.
int GetApproximateOrdersLeft();
/// Draws whether this order is one of so many special ones that are left.
bool CheckSpecialOrder(const IOrder& order, int specialOrderLeft);

/// The golden orders of a streak of won levels.
class GoldenOrders : public ISpecialOrders {
public:
    int LeftFor(const IOrder& order) const override;
    void Mark(IOrder& order) override;

private:
    WinStreakController& streak = Inject();
};

}
