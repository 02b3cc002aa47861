#pragma once
#include "engine/object/Component.h"
#include <functional>

namespace velmora {

class WindowController;

/// How a window gets what its caller gives it, before it shows.
using WindowSetup = std::function<Task<>(WindowController&)>;

/// One class of windows that the manager can open.
class AnyWindowClass {
public:
    AnyWindowClass(const AnyWindowClass&) = delete;

    const ComponentType& component;
    /// Without anything from a caller; none when its Setup can't do without.
    const WindowSetup setup;

    static const std::vector<const AnyWindowClass*>& All();

protected:
    AnyWindowClass(const ComponentType& component, WindowSetup setup);
    ~AnyWindowClass();
};

/// Calls `T::Setup(a...)`, which may take its time.
template <class T, class... A> Task<> SetUpWindow(T& window, const A&... a) {
    if constexpr (requires {
                      { window.Setup(a...) } -> std::same_as<Task<>>;
                  })
        return window.Setup(a...);
    else if constexpr (requires { window.Setup(a...); }) return window.Setup(a...), Task<>();
    else static_assert(sizeof...(A) == 0, "the window has no Setup that takes this");
    return {};
}

/// Makes a window known, in its own source: `static const WindowClass<LoseWindow> lose;`
template <class T> class WindowClass : public AnyWindowClass {
public:
    WindowClass() : AnyWindowClass(TypeOf<T>(), WithoutArguments()) {}

private:
    static WindowSetup WithoutArguments() {
        if constexpr (requires(T& window) { window.Setup(); } || !requires { &T::Setup; })
            return [](WindowController& window) { return SetUpWindow(static_cast<T&>(window)); };
        else return {};
    }
};

}
