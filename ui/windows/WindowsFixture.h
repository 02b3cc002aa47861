#pragma once
#include "app/GameServices.h"
#include "core/time/PauseController.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Pointer.h"
#include "tests/AnalyticsRecorder.h"
#include "ui/windows/WindowManager.h"
#include <gtest/gtest.h>

namespace velmora {

/// For tests of windows: the game's services, with a folder of assets of their own.
struct WindowsFixture : testing::Test {
    WindowsFixture() { container.Get<Scenes>().Stage().rect = {0, 0, 1920, 1080}; }
    ~WindowsFixture() override { ForgetPlans(); }

    /// Frames of a sixtieth of a second.
    void Run(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) Loop::Frame(1 / 60.0);
    }
    bool Tap(std::string_view button) { return TapByName(container.Get<Scenes>().Stage(), button); }

    TemporaryAssets folder;
    GameServices container;
    WindowManager& windows = Prepare();
    AnalyticsRecorder told{container};

private:
    WindowManager& Prepare() {
        ForgetPlans();
        return container.Get<WindowManager>();
    }
};

}
