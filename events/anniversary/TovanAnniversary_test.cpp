/*
 * Plays the birthday in a started game by moving the clock and looking at the window, the wallet
 * and HasReward. The fixture brings the player to a level and closes the calendar; each GoTo then
 * sets a date and announces focus.
 */
#include "events/anniversary/TovanAnniversary.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "engine/ui/Pointer.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

const WindowSample<TovanAnniversaryRewardWindow> cake("",
                                                      BonusesWindowModel{.Items = {{ItemIds::Crystals, 25}, {"GuestJokerSuiteBooster", 1}},
                                                                         .Title = "Birthday/Title",
                                                                         .Body = "Birthday/Text"});

struct Birthday : QuietLobby, StartedGame {
    Birthday() : QuietLobby({"TovanAnniversaryShowRewardWindowActivity"}) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 5});
        CloseCalendar();
    }
    // The clock is set first, so that whoever hears of the focus already reads the new date. The
    // frames after it give the lobby time to open the window.
    void GoTo(DateTime now) {
        Clock::SetUtcNow(now);
        EventManager::Fire(State_AppFocus{true});
        Frames(3);
    }
    bool IsShown() { return game.Get<WindowManager>().IsWindowOpened<TovanAnniversaryRewardWindow>(); }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
};

}

TEST_F(Birthday, GivesItsPresentOnceAYear) {
    const int crystals = Crystals();
    GoTo(DateTime(2027, 9, 9));
    EXPECT_FALSE(IsShown());
    GoTo(DateTime(2027, 9, 12));
    ASSERT_TRUE(IsShown());
    EXPECT_EQ(Crystals(), crystals) << "nobody has taken it yet";
    TapByName(scenes.Stage(), "gainRewardButton");
    // The second tap must not pay again: 25 crystals are expected in all, not 50.
    TapByName(scenes.Stage(), "gainRewardButton");
    Frames(0.05);
    EXPECT_EQ(Crystals(), crystals + 25);
    auto& birthday = game.Get<TovanAnniversaryFeatureController>();
    // A day later, after the end, and with the clock set back before the day of the payment.
    for (DateTime later : {DateTime(2027, 9, 13), DateTime(2027, 9, 21), DateTime(2027, 9, 11)}) {
        GoTo(later);
        EXPECT_FALSE(birthday.HasReward()) << later.Ticks();
    }
    // The next year's event has an id other than the saved one, so a present is due again.
    GoTo(DateTime(2028, 9, 12));
    EXPECT_TRUE(birthday.HasReward());
}

TEST_F(Birthday, PaysAlsoWhenItEndsWhileThePlayerLooks) {
    const int crystals = Crystals();
    // An hour before midnight the event still runs; the next step is two hours later, past its
    // end, with the window still open.
    GoTo(DateTime(2027, 9, 19, 23));
    ASSERT_TRUE(IsShown());
    GoTo(DateTime(2027, 9, 20, 1));
    TapByName(scenes.Stage(), "gainRewardButton");
    Frames(0.05);
    EXPECT_EQ(Crystals(), crystals + 25);
}

}
