#pragma once
#include <memory>
#include <string>

namespace velmora {

class GameServer;

/// Lets the games of this machine call a server: POST /NAME, with "Authorization: Bearer TOKEN" and the question as JSON.
/// It is open as long as it lives.
class ServerDoor {
public:
    /// Throws when the port is taken. 0 takes a free one. When it is full, who says nothing makes room for the next.
    ServerDoor(GameServer& server, int port, int mostVisitors = 500);
    ~ServerDoor();
    int Port() const;

    /// Serves the world in this folder until the program is told to end.
    static void Serve(const std::string& folder, int port);

private:
    class Listener;
    std::unique_ptr<Listener> listener;
};

}
