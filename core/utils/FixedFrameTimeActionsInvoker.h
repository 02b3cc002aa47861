#pragma once
#include "engine/task/Task.h"
#include <deque>
#include <functional>

namespace velmora {

/// Does many small things one after the other, and goes on in the next frame when this one has had its share of them.
class FixedFrameTimeActionsInvoker : public Object {
public:
    void EnqueueAction(std::function<void()> action);
    void ClearActions() { actions.clear(); }
    /// Ends when nothing is left. While it runs, a second call waits for it and sets a new share.
    /// An action that fails ends the run and is logged; the rest waits for the next call.
    Task<> InvokeAsync(int maxMillisecondsPerFrame);
    bool IsInvoking() const { return isInvoking; }

private:
    bool IsShareSpent();

    std::deque<std::function<void()>> actions;
    int millisecondsPerFrame = 0;
    std::int64_t currentFrame = -1;
    std::int64_t currentFrameStart = 0;
    bool isInvoking = false;
};

}
