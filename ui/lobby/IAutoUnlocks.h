#pragma once

namespace velmora {

/// Gives the upgrades that come by themselves with a level.
class IAutoUnlocks {
public:
    virtual ~IAutoUnlocks() = default;
    virtual void PushAutoUnlocks(bool forceDown = false, bool overwritePreview = false) = 0;
};

}
