#pragma once
#include "engine/object/SceneServices.h"

namespace velmora {

/// What belongs to the hotel whose scene stands: its orders, its guests, and who of them comes when.
class HotelServices : public SceneServices {
public:
    HotelServices();
};

}
