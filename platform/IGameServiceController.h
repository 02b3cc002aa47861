#pragma once
#include <string>

namespace velmora {

/// The maker's platform, from which gifts come.
class IGameServiceController {
public:
    virtual ~IGameServiceController() = default;
    /// The player has received it: the platform need not send it again.
    virtual void ConfirmBonus(const std::string& bonusId) = 0;
};

}
