#pragma once
#include "engine/object/Scenes.h"

namespace velmora {

/// The one component of its kind in the loaded scenes: `SceneSingleton<LoadingScreen> screen;` finds it when it is used,
/// an active one before those that are hidden. False when no scene has it.
template <class T> class SceneSingleton {
public:
    explicit operator bool() const { return bool(Get()); }
    T* operator->() const { return &*Get(); }
    T& operator*() const { return *Get(); }

    const Ref<T>& Get() const {
        if (!found) found = scenes->Stage().template Find<T>(false);
        if (!found) found = scenes->Stage().template Find<T>(true);
        return found;
    }

private:
    Lazy<Scenes> scenes;
    mutable Ref<T> found;
};

}
