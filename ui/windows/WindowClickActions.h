#pragma once
#include "engine/object/Object.h"
#include <functional>
#include <vector>

namespace velmora {

class Animator;

/// What the taps on an information window do, one after the other: the first hurries its animation, the next closes it.
class WindowClickActions {
public:
    void InitClickActions(std::vector<std::function<void()>> clickCallbacks) { steps = std::move(clickCallbacks); }
    void DoNextClickAction();
    /// A tap near the animation's end counts as one beside the window.
    void DoInfoSkipAnimation(const Ref<Animator>& animator, const std::function<void()>& baseBackgroundClick);

private:
    std::vector<std::function<void()>> steps;
};

}
