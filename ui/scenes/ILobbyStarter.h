#pragma once

namespace velmora {

/// What brings the player from anywhere to the lobby: each hotel's scene has one.
class ILobbyStarter {
public:
    virtual ~ILobbyStarter() = default;
    virtual void StartMenu(bool instantLobbyZoom) = 0;
};

}
