#pragma once

namespace velmora {

/// Lives that others have given the player, if the lobby shows somewhere that there are some.
class IDonatedLives {
public:
    virtual ~IDonatedLives() = default;
    /// Offers them. False: there are none, or they can't be taken now.
    virtual bool TryShowOnLevelStart() = 0;
};

}
