#pragma once
#include <string>

namespace velmora {

/// Where the game finds its content and where it keeps its own files.
class Folders {
public:
    /// The folder `assets` beside or above the program.
    static const std::string& Assets();
    /// The player's own folder on this device: saves, preferences, caches.
    static const std::string& Persistent();

    /// Set before anything is read.
    static void SetAssets(std::string folder);
    static void SetPersistent(std::string folder);
};

}
