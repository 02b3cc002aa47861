#pragma once
#include <optional>
#include <string>

namespace velmora {

/// What follows an island.
struct NextIsland {
    std::string picture, name;   // a sprite and a term
    bool isOpen = false;         // one can go there now
    bool isComingSoon = false;   // there is none yet
};

/// Knows the way from island to island. Where somebody does, the main expedition's road of presents leads there, else to a chest.
class INextIsland {
public:
    virtual ~INextIsland() = default;
    virtual bool LeadsOn() const = 0;                      // there is one, whether it is open or not
    virtual std::optional<NextIsland> Next() const = 0;   // nothing: islands have no order now
    virtual void GoThere() = 0;                           // asks the player first
};

}
