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
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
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
