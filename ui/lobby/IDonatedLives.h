#pragma once

namespace velmora {

/// Lives that others have given the player, if the lobby shows somewhere that there are some.
class IDonatedLives {
public:
    virtual ~IDonatedLives() = default;
    /// Some can be taken now; also while a level hides the lobby.
    virtual bool HasSome() = 0;
    /// Offers them. False: there are none, or the lobby is hidden.
    virtual bool TryShowOnLevelStart() = 0;
};

}
