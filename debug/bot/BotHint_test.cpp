/*
 * Checks the designer's hints in a played level: decisions read from JSON, a hint beside the level
 * bot, and a scenario tree that opens a window and waits for it to close.
 */
#include "debug/bot/Decisions.h"
#include "debug/bot/LevelAutoBot.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/file/File.h"
#include "engine/record/Json.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "level/goals/ObjectivesController.h"
#include "tests/PlayedLevel.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class JournalWindow;

using BotHints = PlayedLevel;

// Builds a new decision for each call, so nothing is remembered between calls; the delay is
// therefore tested on an object of its own.
static bool Decide(const char* json) {
    OneOf<DecisionComponent> decision;
    FromJson(json, decision);
    return decision->IsTrue();
}

TEST_F(BotHints, AskAboutTheLevel) {
    // Besides the level's state these fix the empty cases: an And without parts is true, an Or
    // without parts is false. The last one nests both and is true through its first part.
    const std::pair<const char*, bool> cases[] = {
        {R"({"type": "DecisionLevelTimeLeft", "op": "Greater", "seconds": 5})", true},
        {R"({"type": "DecisionLevelTimeLeft", "op": "Greater", "seconds": 5, "invertResult": true})", false},
        {R"({"type": "DecisionServantHasEmptySlot", "role": "Bellboy"})", true},
        {R"({"type": "DecisionServantHasEmptySlot", "role": "Drone"})", false},
        {R"({"type": "DecisionInteractableCanStart", "interactableWaypoint": "juice-bar"})", true},
        {R"({"type": "ItemHeapIsFullDecision", "itemHeapObjWayPointTag": "no such heap"})", false},
        {R"({"type": "DecisionUpgradeTierMatches", "itemId": "Reception", "op": "Equals", "tier": 0})", true},
        {R"({"type": "OrderCountDecision", "order": "Juice", "op": "LesserOrEquals", "count": 0})", true},
        {R"({"type": "DecisionAnd"})", true},
        {R"({"type": "DecisionOr"})", false},
        {R"({"type": "DecisionOr", "decisions": [{"type": "DecisionAnd"}, {"type": "DecisionOr"}]})", true},
    };
    for (const auto& [decision, expected] : cases) EXPECT_EQ(Decide(decision), expected) << decision;

    OneOf<DecisionComponent> delay;
    FromJson(R"({"type": "DelayDecision", "delayTime": 5})", delay);
    // The first question is answered with yes and starts the delay. The second comes at once,
    // within the 5 seconds, and gets no; after 6 more seconds it is yes again.
    EXPECT_TRUE(delay->IsTrue());
    EXPECT_FALSE(delay->IsTrue());
    Frames(6);
    EXPECT_TRUE(delay->IsTrue());
}

/// One that always wants to tap.
struct EagerHint : BotHint {
    bool Process() override { return true; }
};

TEST_F(BotHints, HoldUpNothingElse) {
    scenes.Stage().AddChild().Add<EagerHint>();
    LevelAutoBot bot;
    // Gives the bot up to 600 * 0.1 = 60 seconds and stops at the first score. If a hint that
    // reports success in each round kept the bot from everything else, the score would stay at 0.
    for (int i = 0; i < 600 && game.Get<ObjectivesController>().ScoreObjective.CurrentScore() == 0; ++i) {
        Frames(0.1);
        bot.TapSomething();
    }
    EXPECT_GT(game.Get<ObjectivesController>().ScoreObjective.CurrentScore(), 0);
}

TEST_F(BotHints, AScenarioOpensAWindowAndWaitsForItsEnd) {
    auto& tree = scenes.Stage().AddChild().Add<BehaviorTree>();
    {
        // The temporary assets end with this block, so the tree has to read its file inside it; it
        // is started only afterwards.
        TemporaryAssets assets;
        WriteWhole(assets / "trees/Scenario.json", R"({"variables": {"object journal": null}, "root": {"Sequence": [
            {"ShowWindow": "JournalWindow", "window": "$journal"}, {"WaitWindowState": "Hidden", "windowType": "JournalWindow"}]}})");
        tree.SetExternalBehavior({"Scenario"});
        tree.Has("self");   // reads it now
    }
    tree.Start();
    Frames(2);
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<JournalWindow>());
    // The window is open, so the sequence must still stand at its second step, waiting for it to
    // be hidden.
    EXPECT_TRUE(tree.IsStarted());
    EXPECT_EQ(tree.Value<Ref<Node>>("journal"), windows.CurrentWindow()->node);
    // Hiding the window fulfils the wait, and with that last step the tree ends by itself.
    windows.HideAllWindows();
    Frames(2);
    EXPECT_FALSE(tree.IsStarted());
}

}
