#include "app/GameServices.h"
#include "core/IStateProvider.h"
#include "core/events/ConfigEvents.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Owned.h"
#include "engine/task/Background.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/GameState.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// All services of the game and its own content, without a scene.
class WholeGame : public GameServices {
public:
    ~WholeGame() { Background::WaitForAll(); }

    void Play(double seconds) {
        GameState::TryCreate();
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Get<GameState>().Update();
        }
    }
    PlayerState& State() { return Get<IStateProvider>().State(); }
};

}

TEST(SavedGame, BeginsEmptyAndIsFoundByTheNextStart) {
    EventRecorder events;
    events.Only<State_Init, EndDownloadRemoteConfigs, State_Loaded>();
    events.Show<&State_Loaded::FirstLoad>();
    LogRecorder log;
    {
        WholeGame game;
        game.Play(5);
        EXPECT_EQ(events.Take(), "State_Init, EndDownloadRemoteConfigs, State_Init, State_Loaded(True)");
        ASSERT_TRUE(game.Get<GameState>().ControllersPostLoaded());
        EXPECT_EQ(log.errors, 0) << log.text;

        game.State().progress->winCount = 7;
        StateChangedEvent::Fire();
        game.Play(2);
    }
    WholeGame game;
    game.Play(5);
    EXPECT_EQ(events.Take(), "State_Init, EndDownloadRemoteConfigs, State_Init, State_Loaded(True)");
    EXPECT_EQ(game.State().progress->winCount, 7);
    DeleteFolder(Folders::Persistent());
}

}
