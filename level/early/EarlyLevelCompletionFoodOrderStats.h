#pragma once
#include "core/events/HotelPlayEvents.h"

namespace velmora {

/// Remembers whose orders of a level are done or have expired. Rooms and bills are none of them.
class EarlyLevelCompletionFoodOrderStats : public Object {
public:
    EarlyLevelCompletionFoodOrderStats();

    int GetResolvedFoodOrderCount(const Ref<Guest>& guest) const;   // without his taxi
    int ExpiredFoodSlots() const;

private:
    struct Resolved {
        Ref<IOrder> order;   // gone as soon as its guest wants something else
        Ref<Guest> guest;
        bool isTransport = false, isExpired = false;
    };
    void OnOrderFinished(const Order_Finished& e);
    void OnOrderStateChange(const Order_StateChange& e);
    void Note(IOrder& order, Order_State state);
    void Reset() { resolved.clear(); }

    std::vector<Resolved> resolved;
};

}
