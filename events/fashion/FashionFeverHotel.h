#pragma once
#include "events/fashion/FashionFeverModel.h"

namespace velmora {

/// The way to the event's hotels.
class FashionFeverHotel {
public:
    void Enter(int hotel = -1) {}
};

}
