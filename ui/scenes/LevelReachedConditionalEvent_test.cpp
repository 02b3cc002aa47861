/*
 * Plays a few levels past a component with minLevel 3 and reads what it told the scene, as a
 * string of "+" and "-".
 */
#include "ui/scenes/LevelReachedConditionalEvent.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/Loop.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/object/Scenes.h"
#include "state/progress/TestProgress.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Gate : Component {
    void Open(const std::string& how) { opened += how; }
    std::string opened;
};

}

TEST(LevelReachedConditionalEvent, TellsTheSceneWhetherThePlayerHasComeToALevel) {
    TestProgress game;
    game.AddHotel("Core", "Harbour", 0, 0);
    game.Load();
    game.container.Single<Scenes>();
    AnimationEvents::Add<&Gate::Open>();
    Node& hall = game.container.Get<Scenes>().Kept();
    std::string& heard = hall.Add<Gate>().opened;
    FromJson(R"({"minLevel": 3, "becameTrue": [{"call": "Gate.Open", "with": "+"}], "becameFalse": [{"call": "Gate.Open", "with": "-"}]})",
             hall.Add<LevelReachedConditionalEvent>());
    Loop::Frame(0.1);
    // The "-" comes from the start. Rounds one and two check levels 0 and 1 and add nothing, round
    // three finds level 2 and adds "+", and round four sees no change.
    for (const char* told : {"-", "-", "-+", "-+"}) {
        EventManager::Fire(Level_Out());
        EXPECT_EQ(heard, told);
        game.Core().CompleteLevel(true);
    }
}

}
