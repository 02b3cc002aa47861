#pragma once

namespace velmora {

/// A way that the automated player goes once after some levels. When something stands before the door he tries again.
class Errand {
    static constexpr int mostTries = 10;   // a window may come or go just now

public:
    explicit Errand(int levelsBetween) : levelsBetween(levelsBetween) {}

    bool IsDue(int levels) const { return levels >= doneAt + levelsBetween; }
    /// True while he is at it.
    bool Try(int levels, bool hasGone) {
        const bool givesUp = !hasGone && ++tries >= mostTries;
        if (hasGone || givesUp) doneAt = levels, tries = 0;
        return !givesUp;
    }

private:
    int levelsBetween, doneAt = -1000, tries = 0;
};

}
