#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// What flies to its counter as icons.
ENUM(FlyingResourceType, Crystals, Gold, SuperStaff, SuperStation, DoubleIncome, Immortal, Djinn, Rocket, Common, FashionFeverWechsel,
     GrandPrixTickets, Fireworks, TopGradeFeedback, Pearls, Ingredients, GuestGoldenOrder, GuestDoubleIncome, GuestJokerSuite,
     HotelAccessStar = 19, Headquarters);

}
