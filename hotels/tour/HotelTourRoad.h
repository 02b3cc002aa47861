#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// Opens the window with the road. Presents that the player leaves there come at once, as all do when the road is over; at its end the
/// ticket is offered.
Task<> ShowHotelTour(std::string source);

}
