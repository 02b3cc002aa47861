#pragma once
#include "app/GameServices.h"
#include "engine/LogRecorder.h"
#include "engine/ui/Layout.h"
#include "tests/LoadGameState.h"

namespace velmora {

/// The game with what earlier starts have left, on a screen where one can tap. At its end it is saved.
struct SavedStart : GameServices {
    ~SavedStart() {
        for (Task<bool> saving = Get<GameState>().ForceSavePlayerState(); !saving.IsDone(); Loop::Frame(1 / 60.0)) Background::WaitForAll();
        EXPECT_EQ(log.errors, 0) << log.faults;
    }
    void Run(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end; Get<GameState>().Update()) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Layout::Arrange(Get<Scenes>().Stage(), {0, 0, 1920, 1080});
        }
    }
    LogRecorder log;
};

}
