#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

/// Where the keys of the bonus hotels come from, and what they open.
class HotelMapsInfoWindow : public WindowController {};
class AlternativeHotelMapsInfoWindow : public HotelMapsInfoWindow {};
class RenovationHotelMapInfoWindow : public HotelMapsInfoWindow {};

/// The one of that branch.
void ShowSpecialHotelsInfo(std::string_view branch);

}
