#pragma once
#include "core/events/HotelPlayEvents.h"
#include "engine/record/Fields.h"

namespace velmora {

/// How patiently guests wait, in seconds for each of their moods.
struct OrderTimeConfig {
    float fast = 0;
    float medium = 0;
    float slow = 0;
    bool neverExpires = false;

    float TotalTime() const { return fast + medium + slow; }
    Order_Speed GetSpeed(float time) const;
    float GetTime(Order_Speed speed) const;
    float GetStart(Order_Speed speed) const;

    /// Stage by stage, never below 0. It expires or not as before.
    OrderTimeConfig operator+(const OrderTimeConfig& other) const;
    OrderTimeConfig operator-(const OrderTimeConfig& other) const;
    void Describe(Fields& f);
};

}
