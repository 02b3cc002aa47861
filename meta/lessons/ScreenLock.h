#pragma once
#include "engine/object/Object.h"
#include <vector>

namespace velmora {

class TutorScreen;

/// While one stands, the player can do nothing but what a lesson asks him for. Nothing pops up, and the level's clock stands.
class ScreenLock {
public:
    ScreenLock();
    ScreenLock(const ScreenLock&) = delete;
    ~ScreenLock();

    static bool IsAny() { return !all.empty(); }
    /// All is free, whoever still holds it.
    static void FreeAll();

private:
    static inline std::vector<const ScreenLock*> all;
    Ref<TutorScreen> screen;
};

}
