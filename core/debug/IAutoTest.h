#pragma once
#include "engine/record/Enum.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

ENUM(TestState, Success, Failure, Unknown);
struct TestResult {
    velmora::TestState TestState = velmora::TestState::Unknown;
    std::string TestResultInfo;
};

/// Something that the installed game can find out about itself, such as whether a service answers. Testers start it from their page.
class IAutoTest {
public:
    virtual ~IAutoTest() = default;
    virtual std::string TestInfo() const = 0;
    virtual Task<TestResult> StartTest() = 0;
};

}
