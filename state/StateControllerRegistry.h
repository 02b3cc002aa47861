#pragma once
#include <string_view>
#include <vector>

namespace velmora {

class Container;
class IStateControllerInterface;

/// The services that come to life with the player's state, by name. In this order they begin to listen, start, and run in each frame.
/// "MadeAtStart" are those of AtStart (`core/AtStart.h`). What is not built yet is passed over.
class StateControllerRegistry {
public:
    static const std::vector<std::string_view> PrimarySteps;     // as soon as the state is loaded
    static const std::vector<std::string_view> SecondarySteps;   // when the configuration is there too

    /// Makes the service, or all of an interface, and gives the state controllers among them. A failure is logged.
    static std::vector<IStateControllerInterface*> Make(Container& container, std::string_view service);

    /// Tells the log which state controllers no list names: they never start.
    static void CheckIsComplete(const Container& container);
};

}
