#pragma once
#include <functional>
#include <string>

namespace velmora {

/// Where the game finds its content and where it keeps its own files.
class Folders {
public:
    /// The folder `assets` beside or above the program.
    static const std::string& Assets();
    /// The player's own folder on this device: saves, preferences, caches.
    static const std::string& Persistent();

    /// The file of "scenes/Lobby.json": a newer one, where that has been fetched, else the one that came with the game.
    static std::string AssetFile(const std::string& address);
    /// Knows the newer ones; an empty path for others.
    static inline std::function<std::string(const std::string& address)> findNewer;

    /// Set before anything is read.
    static void SetAssets(std::string folder);
    static void SetPersistent(std::string folder);
};

}
