#pragma once
#include <string>

namespace velmora {

/// Sells upgrades for money, too.
class IUpgradePayments {
public:
    virtual ~IUpgradePayments() = default;
    /// Whether a payment that may still come brings this one into the hotel that is played.
    virtual bool IsStillToBePaid(const std::string& upgradeId) const = 0;
};

}
