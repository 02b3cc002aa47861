#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Object.h"
#include <vector>

struct _SDL_GameController;

namespace velmora {

/// The game pads that lie at the device, as if they were one. None before Open.
class GamePads : public Object {
public:
    GamePads() = default;
    ~GamePads() override;

    void Open() { isOpen = true; }
    /// Once a frame.
    void Read();

    bool AreThere() const { return !pads.empty(); }
    /// Where a stick or the cross is pushed, the strongest of all: at most 1 long, down is positive.
    Vec2 Push() const { return push; }
    /// The lower of the four buttons, or a stick pressed down.
    bool IsClickHeld() const { return isClickHeld; }

private:
    void Find();

    bool isOpen = false, isClickHeld = false;
    Vec2 push;
    std::vector<_SDL_GameController*> pads;
};

}
