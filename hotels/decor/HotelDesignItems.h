#pragma once
#include "engine/object/Owned.h"
#include <string>

namespace velmora {

class HotelDesign;
class IExternalWalletController;

std::string BrushItem(const std::string& hotel);
/// No thing that one keeps: whoever gets it finds the room changed.
std::string LookItem(const std::string& hotel, const std::string& look);

/// Keeps both.
Owned<IExternalWalletController> MakeHotelDesignItems(HotelDesign& design);

}
