#pragma once
#include "engine/draw/Geometry.h"
#include "state/wallet/WalletTarget.h"
#include <string_view>

namespace velmora {

/// Where something that flies is counted: a component with a place on the screen.
class IFlyingResourceTarget {
public:
    virtual ~IFlyingResourceTarget() = default;
    virtual bool Takes(std::string_view itemId) const = 0;
    /// Coins lie in many purses: a plate counts only what is paid into its own.
    virtual bool Counts(std::string_view itemId, const WalletTarget&) const { return Takes(itemId); }
    virtual Vec2 Position() const = 0;

    /// So much is on its way and shall not be shown yet.
    virtual void Retain(int amount) {}
    /// A part of it has landed.
    virtual void Release(int amount) = 0;
};

}
