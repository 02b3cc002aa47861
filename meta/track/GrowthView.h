#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// What grows with the player's way along a track. It has one stage more than the track has marks.
class GrowthView : public Component {
public:
    /// Which of its looks; a skin of the event.
    virtual void SetSkin(const std::string& skinId, int stages) {}
    /// At once.
    virtual void SetGrowthStage(int stage) = 0;
    virtual Task<> PlayGrowthAnim(int stage) = 0;
};

}
