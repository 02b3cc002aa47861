/*
 * Keeps closed windows for another opening, at most one of each class: Push destroys an older one
 * that TryPop finds, and TryPop first drops those that are gone or no longer Hidden.
 */
#include "ui/windows/WindowsCache.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "ui/windows/WindowController.h"

namespace velmora {

void WindowsCache::Push(const Ref<WindowController>& window) {
    // Otherwise a window pushed twice would be found as its own predecessor and destroyed.
    std::erase(cached, window);
    if (Ref<WindowController> old = TryPop(window->Type())) {
        Log::Warning("Cached window already exists, old value will be destroyed! {0}", ClassName(*old));
        old->node->Destroy();
    }
    cached.push_back(window);
}

Ref<WindowController> WindowsCache::TryPop(const ComponentType& component) {
    auto isInUse = [](const Ref<WindowController>& window) { return !window || window->State() != WindowState::Hidden; };
    std::erase_if(cached, isInUse);
    for (auto at = cached.begin(); at != cached.end(); ++at)
        if (Ref<WindowController> window = *at; &window->Type() == &component) {
            cached.erase(at);
            return window;
        }
    return {};
}

}
