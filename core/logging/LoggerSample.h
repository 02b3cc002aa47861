#pragma once
#include <chrono>
#include <string_view>

namespace velmora {

/// Measures what happens until its end, and logs it when it was slow: `LoggerSample sample("[Wallet]", "Payroll");`
class LoggerSample {
public:
    enum class When { Slow, Always };
    /// Both texts must outlive it.
    LoggerSample(std::string_view owner, std::string_view name, When logged = When::Slow) : owner(owner), name(name), logged(logged) {}
    LoggerSample(const LoggerSample&) = delete;
    ~LoggerSample();

private:
    using Stopwatch = std::chrono::steady_clock;
    std::string_view owner, name;
    When logged;
    Stopwatch::time_point start = Stopwatch::now();
};

}
