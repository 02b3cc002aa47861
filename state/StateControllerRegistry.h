#pragma once
#include <string_view>
#include <vector>

namespace velmora {

class Container;
class IStateControllerInterface;

/// The services that come to life with the player's state, by name. In this order they begin to listen, start, and run in each frame.
/// A feature of several services binds one that injects them all. What is not built yet is passed over.
class StateControllerRegistry {
public:
    struct Step {
        std::string_view service;
        bool isController = false;
    };
    static const std::vector<Step> PrimarySteps;     // as soon as the state is loaded
    static const std::vector<Step> SecondarySteps;   // when the configuration is there too

    /// The state controller of the step, if it makes one. A failure is logged.
    static IStateControllerInterface* Make(Container& container, const Step& step);
};

}
