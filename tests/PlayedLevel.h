#pragma once
#include "engine/ui/Pointer.h"
#include "level/goals/ObjectivesRewardController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// A new game, in whose first hotel a level is played.
struct PlayedLevel : StartedGame {
    PlayedLevel() {
        game.Get<ObjectivesRewardController>().PassObjectiveTuror(ObjectiveType::Gold);   // so that no lesson is given
        hotel->StartLevel();
    }
    /// As soon as a player could: what costs must have been read.
    void Tap(std::string_view button) {
        bool isTapped = TapByName(scenes.Stage(), button);
        for (int i = 0; i < 15 && !isTapped; ++i) Frames(0.1), isTapped = TapByName(scenes.Stage(), button);
        EXPECT_TRUE(isTapped) << button;
        Frames(1);
    }
    bool Shows(std::string_view name) {
        Ref<WindowController> top = windows.CurrentWindow();
        Ref<Node> node = top ? top->node->FindNode(name) : nullptr;
        return node && node->IsActive();
    }

    WindowManager& windows = game.Get<WindowManager>();
};

}
