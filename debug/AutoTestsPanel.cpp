/*
 * A debug page that runs the injected self-tests side by side and lists their results. Run starts
 * them through Try, which writes each outcome into the slot of results with the test's number, and
 * then waits for one after another. The order of tests gives the index for both results and
 * running, so it has to stay the same between listing and running.
 */
#include "core/debug/DebugPage.h"
#include "core/debug/IAutoTest.h"
#include "engine/Log.h"
#include "engine/object/Inject.h"

namespace velmora {
namespace {

/// What the installed game finds out about itself.
class AutoTestsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}: {1}", infoText.empty() ? "Tests" : infoText, Summary())
            .Button("Start", [this] { StartTests(); })
            .Button("Stop", [this] { Stop("Tests is stopped"); })
            .Button("Reset", [this] { Stop(""), results.assign(tests.Count(), {}); });
        // Try writes by index, so the slots must exist before Start can be pressed. Results
        // already there are kept.
        results.resize(tests.Count());
        std::size_t number = 0;
        for (IAutoTest& test : tests) {
            const TestResult& result = results[number++];
            rows.Text("{0}: {1} {2}", test.TestInfo(), result.TestState, result.TestResultInfo);
        }
    }
    TestState Summary() const {
        TestState all = TestState::Success;
        for (const TestResult& result : results) {
            // One failure decides at once. An unknown result only outweighs success, so the loop
            // goes on looking for a failure.
            if (result.TestState == TestState::Failure) return TestState::Failure;
            if (result.TestState == TestState::Unknown) all = TestState::Unknown;
        }
        return all;
    }

    void StartTests() {
        // Pressing Start during a run does nothing.
        if (run.IsDone()) run = Run();
    }
    void Stop(std::string why) {
        // Run is stopped too, so that its closing text doesn't replace the one set below.
        run.Stop();
        for (Task<>& each : running) each.Stop();   // what it finds out now counts no more
        infoText = std::move(why);
    }
    Task<> Run() {
        infoText = "In progress";
        running.clear();
        // The size before the push is the number of the test. They are started before the first is
        // awaited, so a slow one doesn't delay the start of the rest.
        for (IAutoTest& test : tests) running.push_back(Try(running.size(), test.StartTest()));
        for (std::size_t i = 0; i < running.size(); ++i) co_await running[i];
        infoText = "All tests is completed";
    }
    // A test that throws becomes a failed result here, so Run goes on to wait for the others.
    Task<> Try(std::size_t number, Task<TestResult> test) {
        try {
            results[number] = co_await test;
        } catch (const std::exception& failure) {
            Log::Exception();
            results[number] = {TestState::Failure, failure.what()};
        }
    }

    std::string infoText;
    std::vector<TestResult> results;
    std::vector<Task<>> running;
    Task<> run;   // until all of them have ended
    All<IAutoTest> tests = Inject();
};

}

static const DebugPageEntry selfTestsPage("Self-tests", TypeOf<AutoTestsPanel>());
}
