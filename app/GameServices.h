#pragma once
#include "engine/object/Container.h"

namespace velmora {

/// All that the game is made of: what the engine offers, and the services of each feature in their order.
class GameServices : public Container {
public:
    GameServices();
    ~GameServices();
};

}
