#pragma once
#include "state/objectives/LevelInfo.h"
#include <utility>

namespace velmora {

/// What the end of a level left for the lobby to show.
class LevelJustCompleted {
public:
    /// Before progress moves on.
    void Set(const LevelInfo* level, LevelId id, bool isOnLastLocation);
    /// After it: true for a win.
    void Set(bool value);

    LevelId PreviousLevelId;   // the one that ended
    Opt<LevelInfo> PrevLevelInfo;
    bool WasOnLastLocation = false;
    bool Unlocks = false;
    bool MenuTutorOnce = false;   // the lobby's tutorial for right after this level may run

    // Each is told once.
    bool PlayButton() { return std::exchange(playButton, false); }
    bool ChestBar() { return std::exchange(chestBar, false); }

private:
    bool playButton = false, chestBar = false;
};

}
