#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// Opens the window with the road, and ends when that has closed. At the end of the road it offers the ticket.
Task<> ShowHotelTour(std::string source);

}
