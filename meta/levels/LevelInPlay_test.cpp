/*
 * Plays levels by firing events at a full set of game services and asks LevelInPlay afterwards
 * what it remembers. One level is won in the main line while a new hotel opens, then two are
 * started in Renovation, the first without an end. A small listener writes down the end signals,
 * so that one string shows their number and order.
 */
#include "meta/levels/LevelInPlay.h"
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(LevelInPlay, CountsByWhereItBeganAndTellsOfEachEndOnce) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    GameServices game;
    LoadGameState(game);
    struct Ends : Object {
        explicit Ends(LevelInPlay& level) { Listen<&Ends::Note>(level.OnEnd); }
        void Note(bool isWon) { text += isWon ? "won " : "lost "; }
        std::string text;
    };
    LevelInPlay& level = game.Get<LevelInPlay>();
    Ends ends(level);
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();

    EventManager::Fire(Level_Started{});
    OrderReward order;
    order.Set(ObjectiveType::Smile, 2);
    // Two orders of 2 smiles each make the 4 expected below; the next start sets the sum back to
    // 0.
    for (int i = 0; i < 2; ++i) EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
    progress.CurrentProgress().CompleteHotel(0, 0);   // with it the next hotel opens
    EventManager::Fire(Level_End{.Win = true});
    EXPECT_EQ(level.Earned(ObjectiveType::Smile), 4);
    // IsIn keeps the answer from the start, when hotel 0 was the last open one, while IsNextIn
    // looks at the hotels as they are now.
    EXPECT_TRUE(level.IsIn(Hotels::NewestOfCore));
    EXPECT_FALSE(level.IsNextIn(Hotels::NewestOfCore));
    EXPECT_TRUE(level.IsNextIn(Hotels::Core));

    progress["Renovation"]->SetCurrentLocation(0, 0, true);
    progress.SwitchProgressStrategy("Renovation");
    ASSERT_EQ(progress.CurrentProgress().Id(), "Renovation");
    EventManager::Fire(Level_Started{});   // the game goes on without its end
    // The level before is still being played, so this start ends it as lost.
    EventManager::Fire(Level_Started{});
    EXPECT_TRUE(level.IsIn(Hotels::NewestOfItsLine));
    EXPECT_FALSE(level.IsIn(Hotels::NewestAndNotRenovated));
    EXPECT_FALSE(level.IsIn(Hotels::NewestOfCore)) << "none of those hotels comes after another, so each would be the last";
    EXPECT_EQ(level.Earned(ObjectiveType::Smile), 0);
    EventManager::Fire(Level_End{});
    // Nothing is being played any more, so this second end adds no word.
    EventManager::Fire(Level_End{});
    EXPECT_EQ(ends.text, "won lost lost ");
}

}
