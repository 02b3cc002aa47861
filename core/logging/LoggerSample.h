#pragma once
#include <chrono>
#include <string_view>

namespace velmora {

/// Measures what happens until its end, and logs it when it was slow: `LoggerSample sample("[Wallet]", "Payroll");`
class LoggerSample {
public:
    enum Type { OnlyWhenSlow, Always };

    /// Both texts must outlive it.
    LoggerSample(std::string_view owner, std::string_view name, Type type = OnlyWhenSlow) : owner(owner), name(name), type(type) {}
    LoggerSample(const LoggerSample&) = delete;
    ~LoggerSample();

private:
    using Stopwatch = std::chrono::steady_clock;
    std::string_view owner, name;
    Type type;
    Stopwatch::time_point start = Stopwatch::now();
};

}
