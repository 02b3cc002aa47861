#pragma once
#include "engine/Loop.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <atomic>
#include <chrono>
#include <thread>

namespace velmora {

class AnrCachedLogsPlatform;

/// Looks from a thread of its own whether frames still come. When the game stands still it writes down what came before:
/// the player may well end it now.
class AnrCatcher : public Object, public ITickable {
public:
    static constexpr std::chrono::milliseconds TimeoutMs{4500}, PollPeriodMs{50};

    void EnableAnrWatchDog(std::chrono::milliseconds timeout = TimeoutMs);
    void Tick() override { ++frames; }
    /// For testers: stands still for a little longer than that.
    void CauseAnr() const { std::this_thread::sleep_for(TimeoutMs + 10 * PollPeriodMs); }

private:
    void Watch(const std::stop_token& end, std::chrono::milliseconds timeout);

    AnrCachedLogsPlatform& logs = Inject();
    std::atomic<unsigned> frames = 0;
    std::jthread watcher;
};

}
