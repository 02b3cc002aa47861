#pragma once
#include "engine/task/Task.h"
#include <string>

namespace velmora {

/// Attempts that go on until one succeeds, with pauses of game time that grow up to five minutes:
/// `for (StubbornAsync attempts; !(asset = co_await attempts.Try(assets.Load(key)));) co_await attempts.Pause();`
class StubbornAsync {
public:
    using Delay = double (*)(int iterationCount);

    explicit StubbornAsync(std::string logPrefix = "", Delay calculateDelay = CalculateDelayPow3)
        : logPrefix(std::move(logPrefix)), calculateDelay(calculateDelay) {}

    /// An attempt that fails gives an empty value, like one that found nothing. Developers read why.
    template <class T> Task<T> Try(Task<T> attempt) const { return Absorb(std::move(attempt), logPrefix); }
    Seconds Pause() { return Seconds(calculateDelay(++iterationCount)); }

    static double CalculateDelayPow3(int iterationCount);      // 3, 9, 27 … seconds
    static double CalculateDelay10xPow4(int iterationCount);   // 40, 160 … seconds

private:
    template <class T> static Task<T> Absorb(Task<T> attempt, std::string logPrefix) {
        try {
            co_return co_await attempt;
        } catch (const std::exception& error) { LogFailure(logPrefix, error); }
        co_return T();
    }
    static void LogFailure(std::string_view logPrefix, const std::exception& error);

    std::string logPrefix;
    Delay calculateDelay;
    int iterationCount = 0;
};

}
