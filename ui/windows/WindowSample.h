#pragma once
#include "ui/windows/WindowClass.h"
#include <string>

namespace velmora {

/// In a window's own test: one of the states in which all windows are looked at and pressed (EveryWindow_test.cpp).
/// `static const WindowSample<LoseWindow> banished("banished", LoseReason::Banished);`: what follows the name goes to Setup.
class AnyWindowSample {
public:
    const ComponentType& component;
    const std::string state;
    const WindowSetup setup;

    static std::vector<const AnyWindowSample*>& All() {
        static std::vector<const AnyWindowSample*> all;
        return all;
    }

protected:
    AnyWindowSample(const ComponentType& component, std::string state, WindowSetup setup)
        : component(component), state(std::move(state)), setup(std::move(setup)) {
        All().push_back(this);
    }
};

template <class T> struct WindowSample : AnyWindowSample {
    template <class... A>
    explicit WindowSample(std::string state, A... a)
        : AnyWindowSample(TypeOf<T>(), std::move(state),
                          [a...](WindowController& window) { return SetUpWindow(static_cast<T&>(window), a...); }) {}
};

/// The same in a game that is made ready for it: `prepare` is called before Setup.
template <class T> struct PreparedSample : AnyWindowSample {
    template <class Prepare, class... A>
    PreparedSample(std::string state, Prepare prepare, A... a)
        : AnyWindowSample(TypeOf<T>(), std::move(state), [prepare, a...](WindowController& window) {
              prepare();
              return SetUpWindow(static_cast<T&>(window), a...);
          }) {}
};

}
