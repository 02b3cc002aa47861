#pragma once
#include <string_view>

namespace velmora {

/// How far the things of the hotel that is played are upgraded. Its upgrade shop knows.
class IUpgradeTiers {
public:
    virtual ~IUpgradeTiers() = default;
    /// -1 for what the player has not got, or the hotel has not.
    virtual int GetTier(std::string_view upgradeId) = 0;
    /// 0 for what the hotel has not.
    virtual int GetTierCount(std::string_view upgradeId) = 0;
};

}
