/*
 * Follows the back key from the top window to the question whether to quit, with blockers in
 * between, then tests how long a wait for the network stays and how the agreement is answered.
 * Time passes through the fixture's Run, which lets windows appear and close between the steps.
 */
#include "ui/windows/Prompts.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "engine/ui/WindowCheck.h"
#include "ui/windows/AgreementWindow.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowsFixture.h"

using namespace velmora;

namespace {

struct Prompts : WindowsFixture {
    Pointer& pointer = container.Get<Pointer>();
    BackButtonController& backButton = container.Get<BackButtonController>();
};

}

TEST_F(Prompts, TheBackKeyClosesTheTopWindowAndThenAsksWhetherToLeave) {
    windows.ShowWindow<NoInternetWindow>("test");
    Run(0.5);
    backButton.AddBlocker("loading");
    // Blockers of one name count separately: after one is removed the other remains, and the next
    // press is still lost.
    backButton.AddBlocker("loading");
    backButton.RemoveBlocker("loading");
    pointer.BackKey();
    EXPECT_TRUE(windows.CurrentWindow()->IsShown());
    backButton.RemoveBlocker("loading");
    {
        // The inner blocker has ended before the key is pressed, but the outer one still holds the
        // pointer locked, for keys and taps alike.
        InterfaceBlocker one;
        { InterfaceBlocker another; }
        pointer.BackKey();
        EXPECT_FALSE(Tap("HideButton"));
    }
    EXPECT_TRUE(windows.CurrentWindow()->IsShown());
    pointer.BackKey();
    EXPECT_FALSE(windows.CurrentWindow());
    Run(0.5);
    pointer.BackKey();
    Run(0.5);
    ASSERT_TRUE(windows.IsWindowOpened<QuitGameWindow>());
    // With the question open, the key goes to that window, which closes; the game doesn't end.
    pointer.BackKey();
    Run(0.5);
    EXPECT_TRUE(windows.IsFree()) << "who presses it once too often stays";
    pointer.BackKey();
    Run(0.5);
    EXPECT_TRUE(Tap("quitButton"));
    EXPECT_TRUE(ApplicationDisabler::IsQuitting());
}

TEST_F(Prompts, AWaitForTheNetworkDoesNotLastForEver) {
    windows.ShowWindow<ConnectionWindow>("test");
    // 39 seconds lie just within the limit of 40, and the two that follow go past it.
    Run(39);
    EXPECT_TRUE(windows.CurrentWindow());
    Run(2);
    EXPECT_TRUE(windows.IsFree());
    windows.ShowWindow<ConnectionWindow>("test");
    Run(1);
    windows.ShowWindow<NoInternetWindow>("test");
    // The waiting window has made room for the new one, so a single window is left.
    EXPECT_EQ(windows.OpeningWindows().size(), 1u);
}

TEST_F(Prompts, ThePlayerAgreesOnce) {
    Node& stage = container.Get<Scenes>().Stage();
    auto& agreement = Templates::MakeView<AgreementWindow>(container.Get<Scenes>().Kept());
    int agreed = 0;
    // An update with date 0 gets the text without a date, and any first agreement here gets the
    // plain one.
    for (auto [asUpdate, date, said] : {std::tuple(false, 0, "Windows/Agreement/Text"),
                                        {true, 0, "Windows/Agreement/Updated"},
                                        {true, 86400, "Windows/Agreement/UpdatedOn"}}) {
        agreement.Show([&] { ++agreed; }, asUpdate, date);
        EXPECT_EQ(stage.FindNode("text")->box.text, said);
    }
    EXPECT_TRUE(Tap("okButton"));
    // The first tap has closed the agreement, so nothing answers the second. The callback has run
    // once although Show was called three times.
    EXPECT_FALSE(Tap("okButton"));
    EXPECT_EQ(agreed, 1);
    pointer.BackKey();
    EXPECT_TRUE(ApplicationDisabler::IsQuitting());
}
