/*
 * Keeps one shared list of standing locks and tells the tutor screen only when it goes from empty
 * to held or back.
 */
#include "meta/lessons/ScreenLock.h"
#include "core/SceneSingleton.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

ScreenLock::ScreenLock() : screen(SceneSingleton<TutorScreen>().Get()) {
    all.push_back(this);
    if (all.size() == 1 && screen) screen->OnLockChange();
}

ScreenLock::~ScreenLock() {
    // After FreeAll the erase finds nothing, so a lock that outlives it reports no second change.
    if (std::erase(all, this) && all.empty() && screen) screen->OnLockChange();
}

void ScreenLock::FreeAll() {
    if (all.empty()) return;
    const Ref<TutorScreen> screen = all.front()->screen;
    all.clear();
    if (screen) screen->OnLockChange();
}

}
