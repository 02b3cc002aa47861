#pragma once
#include <string_view>

namespace velmora {

/// The switchboard on which developers and testers turn features off on their own device.
class IConcentratedDevelopment {
public:
    virtual ~IConcentratedDevelopment() = default;
    virtual bool IsFeatureAllowed(std::string_view feature) const = 0;
};

}
