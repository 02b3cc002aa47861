#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// Something that may stop a feature. Testers see all of them on one page.
class IFeatureGate {
public:
    virtual ~IFeatureGate() = default;
    virtual std::string_view GateName() const = 0;
    /// Else it only tells.
    virtual bool CanStop() const { return true; }
    /// "OK", or what stops it; blank when it has no say in this feature.
    virtual std::string Status(std::string_view feature) = 0;
};

}
