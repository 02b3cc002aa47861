#pragma once
#include <string>

namespace velmora {

/// What the player has copied, here or elsewhere. Without a display the game has a clipboard of its own.
class Clipboard {
public:
    static void Copy(const std::string& text);
    static std::string Paste();
};

}
