#include "engine/LogRecorder.h"
#include "engine/time/Clock.h"
#include <cstdio>
#include <cstdlib>
#include <gtest/gtest.h>
#include <optional>

namespace velmora {

/// A quiet Wednesday morning: no test inherits the date of the one before it, or of the day on which it runs.
class OneDate : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Clock::SetUtcNow(DateTime(2026, 5, 20, 9, 0, 0)); }
};

/// What went wrong in the game is of interest in a test that fails.
class LogOfFailures : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { log.emplace(); }
    void OnTestEnd(const testing::TestInfo& test) override {
        if (test.result()->Failed()) std::fputs(log->faults.c_str(), stderr);
        log.reset();
    }
    std::optional<LogRecorder> log;
};

}

/// The developer's language, network and switches are not those of the tests.
static void ForgetSurroundings() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG", "http_proxy", "https_proxy", "HTTPS_PROXY", "all_proxy", "ALL_PROXY",
                                 "VELMORA_DEVELOPER", "VELMORA_READABLE_FILES"})
        unsetenv(variable);
}

int main(int count, char** arguments) {
    ForgetSurroundings();
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest& all = *testing::UnitTest::GetInstance();
    all.listeners().Append(new velmora::OneDate);
    if (GTEST_FLAG_GET(brief)) all.listeners().Append(new velmora::LogOfFailures);
    int status = RUN_ALL_TESTS();
    std::fflush(stderr);
    std::printf("%d passed, %d failed\n", all.successful_test_count(), all.failed_test_count());
    return all.test_to_run_count() == 0 ? 1 : status;
}
