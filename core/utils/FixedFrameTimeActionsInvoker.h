#pragma once
#include "engine/task/Task.h"
#include <chrono>
#include <deque>
#include <functional>

namespace velmora {

/// Does many small things one after the other, and goes on in the next frame when this one has had its share of them.
class FixedFrameTimeActionsInvoker : public Object {
public:
    void EnqueueAction(std::function<void()> action);
    /// Ends when nothing is left. A second call sets a new share and waits for the first.
    /// An action that fails is logged and ends the run; the rest waits for the next call.
    Task<> InvokeAsync(int maxMillisecondsPerFrame);
    bool IsInvoking() const { return isInvoking; }

private:
    using Stopwatch = std::chrono::steady_clock;   // the game's own clock stands still within a frame
    void BeginFrame();

    std::deque<std::function<void()>> actions;
    std::chrono::milliseconds millisecondsPerFrame{};
    std::int64_t currentFrame = -1;
    Stopwatch::time_point currentFrameStart;
    bool isInvoking = false;
};

}
