#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Keeps a hotel, whose people stand where a screen of 1920 by 1080 shows them, as large as the screen really is.
class HotelScenery : public Component {
private:
    void OnLateUpdate() override;
};

}
