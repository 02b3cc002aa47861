#pragma once
#include "engine/task/Task.h"
#include <string_view>

namespace velmora {

/// The switchboard on which developers and testers turn features off on their own device.
class IConcentratedDevelopment {
public:
    virtual ~IConcentratedDevelopment() = default;
    virtual bool IsFeatureAllowed(std::string_view feature) const = 0;
    /// Lets a developer choose before his game begins: at his first start, and where he wants that. Ends when he has.
    virtual Task<> ShowScreenAtAppStart() { return {}; }
};

/// Where he sees it. Ends when he has closed it.
class ISwitchboardScreen {
public:
    virtual ~ISwitchboardScreen() = default;
    virtual Task<> ShowScreen() = 0;
};

}
