#pragma once

namespace velmora {

/// Clears away what floats above the hotel: a level's guests fade out, and nothing may stay behind in the air.
class GameUICleaner {
public:
    static void HideAll();
};

}
