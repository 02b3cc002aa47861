#pragma once
#include "engine/object/Node.h"
#include "level/orders/IOrder.h"

namespace velmora {

/// Rides on an order's bubble. Who is served at once leaves it there for the player.
class HolidayToy : public Object {
public:
    HolidayToy(IOrder& order, std::string currency);
    ~HolidayToy() override { Vanish(); }

    /// The one that an order's bubble shows.
    static Ref<Node> Find(const Node& bubble) { return bubble.FindNode("holidayToy"); }

private:
    void OnOrderUpdate(const Ref<IOrder>& updated);
    void OnOrderDecay(const Ref<IOrder>& decayed);
    void Vanish();

    const Ref<IOrder> order;
    const std::string currency;
    Ref<Node> toy;
    bool isLost = false;
};

}
