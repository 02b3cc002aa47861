#pragma once
#include <string_view>
#include <vector>

namespace velmora {

class Container;
class IStateControllerInterface;

/// The services that come to life with the player's state, by name. In this order they begin to listen, start, and run in each frame.
/// "MadeAtStart" are those of AtStart (`core/AtStart.h`).
class StateControllerRegistry {
public:
    static const std::vector<std::string_view> PrimarySteps;   // as soon as the state is loaded
    /// When the configuration is there too: first those whose place matters.
    static std::vector<std::string_view> SecondarySteps(const Container& container);

    /// Makes the service, or all of an interface, and gives the state controllers among them. A failure is logged.
    static std::vector<IStateControllerInterface*> Make(Container& container, std::string_view service);
};

}
