#pragma once
#include "engine/object/Node.h"
#include <functional>

namespace velmora {

/// Looks at a window as a tester would, and presses every button.
class WindowCheck {
public:
    using Faults = std::vector<std::string>;

    explicit WindowCheck(Node& stage);

    /// `open` gives the window in the state that is to be checked, new each time: once to look, then once for each button.
    Faults Check(const std::function<Node&()>& open);
    /// What is off screen, texts that do not fit or are too small, buttons that are covered or without an answer.
    Faults Look(Node& view);

private:
    void LookAt(Node& node, Faults& faults);

    Node& stage;
};

}
