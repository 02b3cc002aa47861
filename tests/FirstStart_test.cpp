/*
 * Starts the whole game as often as a test needs and checks what it fires, what it saves and how
 * it ends. The starts of one test share a folder, so each finds the saves of the one before unless
 * they are removed. Saved() blanks what differs from start to start, so that two saves can be
 * compared as text.
 */
#include "app/Game.h"
#include "core/events/ConfigEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "messages/PlayerCommonStatsData.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerSessionsProfileData.h"
#include "messages/PlayerState.h"
#include "messages/ProfileTournament.h"
#include "messages/TimeState.h"
#include "tests/EventRecorder.h"
#include <filesystem>
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// The whole game, as a player starts it.
struct FirstStart : testing::Test {
    std::string Play(std::vector<std::string> taps, int status = 0) {
        EventManager::isQuitting = false;
        // Stands before the game because State_Init and others may be fired while it is being
        // made.
        EventRecorder events;
        events.Only<State_Init, EndDownloadRemoteConfigs, OnProgressInit, State_Loaded, OnHotelChangeStart, LoadingHotelStart,
                    LoadingHotelComplete, Level_Reset, Level_Out, MainMenuController_ActiveChanged, Game_MainMenuControllerEnabled>();
        Game game({.isHeadless = true, .seconds = 6, .data = folder / "", .taps = taps});
        EXPECT_EQ(game.Play(), status);
        return events.Take();
    }

    /// What is saved, but for the clock and where the configuration came from.
    Shared<PlayerState> Saved() {
        // Throws when there is no save, so it can only follow a start that has written one.
        auto state = Parse<PlayerState>(ReadWhole(folder / "save.dat").value());
        state->time = nullptr;
        state->playerReturn->lastExitDate = nullptr;
        state->configsState = nullptr;
        state->configsAnalytics = nullptr;
        state->tournamentProfile->localState = nullptr;
        state->commonStats->lastInitDate = 0;
        state->commonStats->statsValues = {};
        return state;
    }
    TemporaryFolder folder;
};

}

TEST_F(FirstStart, LeadsIntoTheFirstLevelAndTheSecondFindsEverythingAsItWas) {
    const std::string intoTheLevel =
        "State_Init, EndDownloadRemoteConfigs, State_Init, OnProgressInit, State_Loaded, "
        "OnHotelChangeStart, LoadingHotelStart, Level_Reset, LoadingHotelComplete";
    // Only the first start has an okButton to tap; the second must fire the same events without
    // it.
    EXPECT_EQ(Play({"okButton", "playButton"}), intoTheLevel);
    Shared<PlayerState> saved = Saved();
    EXPECT_EQ(Play({"playButton"}), intoTheLevel);
    Shared<PlayerState> again = Saved();
    // The start of the session has to move on. The first save's profile then takes its place in
    // the second, so the texts must agree in all the rest.
    EXPECT_GT(again->sessionsProfileData->lastSessionStartTicks, saved->sessionsProfileData->lastSessionStartTicks);
    again->sessionsProfileData = saved->sessionsProfileData;
    EXPECT_EQ(saved->ToJson(), again->ToJson());
}

TEST_F(FirstStart, OneGameAtATimeUsesTheSaves) {
    const Options options{.isHeadless = true, .seconds = 1, .data = folder / ""};
    // Keeps its hold on the folder until the test ends, without being played. The second game gets
    // the same folder and must fail while it is being made.
    Game first(options);
    EXPECT_THROW(Game second(options), std::runtime_error);
}

TEST_F(FirstStart, EndsWhereThePlayerCanGoOnWhenContentIsDamaged) {
    // Each case names one file to damage and the taps that must still be possible then, such as
    // "retry" twice when the start menu can't be read.
    struct {
        const char* file;
        std::vector<std::string> taps;
    } cases[] = {
        {"widgets/StartMenu.json", {"okButton", "retry", "retry"}},
        {"Configs/LocationsListDataSet.json", {"okButton", "closeButton"}},
        {"Configs/ActivitiesDataSet.json", {"okButton", "playButton"}},
        {"scenes/GameScene.json", {"okButton", "playButton", "closeButton", "playButton"}},
    };
    // Read before the loop, where a temporary folder takes the place of the assets.
    const std::string whole = Folders::Assets();
    for (const auto& [file, taps] : cases) {
        SCOPED_TRACE(file);
        TemporaryAssets assets;
        std::filesystem::copy(whole, assets / "",
                              std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        // The file is still there but breaks off after its first brace, so it can be opened and
        // not parsed.
        WriteWhole(assets / file, "{");
        // Without the saves of the case before, each case is a first start again, which is why all
        // the taps begin with okButton.
        std::filesystem::remove_all(folder / "");
        Play(taps, 1);   // it has logged what is damaged
    }
}

}
