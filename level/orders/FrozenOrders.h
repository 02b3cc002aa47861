#pragma once
#include <string>

namespace velmora {

/// The guests in the house wait as long as it takes while it stands: `FrozenOrders patient("first_ghost");`
class FrozenOrders {
public:
    explicit FrozenOrders(std::string owner) : owner(std::move(owner)) { Freeze(true); }
    FrozenOrders(const FrozenOrders&) = delete;
    ~FrozenOrders() { Freeze(false); }

private:
    void Freeze(bool freeze);
    const std::string owner;
};

}
