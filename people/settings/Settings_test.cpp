/*
 * Plays through the settings by tapping named buttons in a whole game, then starts a second game
 * on the same folder to see what was kept. The user id, the chosen language and the withdrawn
 * agreement must outlast the restart. At the end, an id that comes with another save must replace
 * the one the player had.
 */
#include "app/GameServices.h"
#include "content/localization/LocalizationController.h"
#include "core/IStateProvider.h"
#include "core/settings/IAgreement.h"
#include "engine/asset/Texts.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Clipboard.h"
#include "engine/ui/Pointer.h"
#include "messages/PlayerState.h"
#include "messages/UserIdData.h"
#include "platform/accounts/UserIdSaveDataProvider.h"
#include "tests/LoadGameState.h"
#include "ui/windows/WindowManager.h"
#include <gtest/gtest.h>

namespace velmora {

class SettingsWindow;

namespace {

/// A start of the game with what earlier ones have left.
struct Start {
    Start() {
        game.Get<Scenes>().Stage().rect = {0, 0, 1920, 1080};
        game.Get<LocalizationController>().ReloadLastLocalLocalizationAsync();
        LoadGameState(game);
    }
    bool Tap(std::string_view button) {
        // Sixty frames make one second of game time, in which the window opened by the tap before
        // can get ready.
        for (int frame = 0; frame < 60; ++frame) Loop::Frame(1 / 60.0);
        return TapByName(game.Get<Scenes>().Stage(), button);
    }
    const std::string& UserId() { return game.Get<UserIdSaveDataProvider>().UserId(); }
    GameServices game;
};

}

TEST(Settings, HoldThePlayersNumberHisLanguageAndHisConsent) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    std::string id;
    {
        // The inner block ends the first game before the second starts, so the second has to read
        // its state from the folder.
        Start first;
        first.game.Get<IAgreement>().ReportAccepted(false);
        first.game.Get<WindowManager>().ShowWindow(windowType<SettingsWindow>);
        EXPECT_TRUE(first.Tap("copyButton"));
        EXPECT_TRUE(first.game.Get<Scenes>().Kept().FindNode("toast"));
        id = Clipboard::Paste();
        EXPECT_EQ(id, first.UserId());
        EXPECT_EQ(id.size(), 36u);
        EXPECT_TRUE(first.Tap("rejectButton"));
        // Refresh has made the button rest after the first tap, so the second one must fail.
        EXPECT_FALSE(first.Tap("rejectButton"));
        EXPECT_TRUE(first.Tap("langBtn"));
        EXPECT_TRUE(first.Tap("German"));
        EXPECT_FALSE(first.Tap("German"));
    }
    Start second;
    EXPECT_EQ(second.UserId(), id);
    EXPECT_EQ(second.game.Get<Texts>().Language(), "German");
    EXPECT_FALSE(second.game.Get<IAgreement>().IsAccepted());

    second.game.Get<IStateProvider>().State().userIdData->UserId = "4711";   // a save from elsewhere
    // The id was written straight into the state without any loading, so PostLoad is called by
    // hand.
    second.game.Get<UserIdSaveDataProvider>().PostLoad();
    EXPECT_EQ(second.UserId(), "4711");
}

}
