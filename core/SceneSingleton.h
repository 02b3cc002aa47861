#pragma once
#include "engine/object/Scenes.h"
#include <ranges>

namespace velmora {

/// The one component of its kind in the loaded scenes: `SceneSingleton<LoadingScreen> screen;` finds it when it is used,
/// that of the newest scene which shows one, before those that are hidden. False when no scene has it.
template <class T> class SceneSingleton {
public:
    explicit operator bool() const { return bool(Get()); }
    T* operator->() const { return &*Get(); }
    T& operator*() const { return *Get(); }

    const Ref<T>& Get() const {
        const Ref<Node> newest = scenes->Shown().empty() ? Ref<Node>() : scenes->Shown().back();
        if (found && newest == lookedIn && dynamic_cast<const Component&>(*found).IsActive()) return found;
        lookedIn = newest;
        return found = Find();
    }

private:
    Ref<T> Find() const {
        for (const Ref<Node>& scene : std::views::reverse(scenes->Shown()))
            if (scene && scene->IsActive())
                if (Ref<T> shown = scene->template Find<T>(false)) return shown;
        if (Ref<T> kept = scenes->Stage().template Find<T>(false)) return kept;
        if (found) return found;
        return scenes->Stage().template Find<T>(true);
    }

    Lazy<Scenes> scenes;
    mutable Ref<T> found;
    mutable Ref<Node> lookedIn;   // the newest scene of that time
};

}
