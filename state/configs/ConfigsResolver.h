#pragma once

namespace velmora {

class Container;

/// The game state calls it after every load of the player's state; the first time, the configuration begins to load.
class ConfigsResolver {
public:
    static void ResolveConfigs(Container& container);
};

}
