/*
 * Takes one started game through the beginnings of four events and checks how the lobby tells of
 * each: there is news behind the door, one press on the tile opens the right window, and with the
 * windows closed the news is gone. Quiet hands over the names of what must not open by itself,
 * WhatBegins sets the level, and GoTo brings each date about. The cases share the game and its
 * clock, so each one has to close its windows before the next begins.
 */
#include "core/events/StateEvents.h"
#include "engine/ui/Pointer.h"
#include "events/flower/FloretModel.h"
#include "events/season/BattlePassModel.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// A player of the second hotel, just before all begins. Nothing is told by itself.
struct Quiet : QuietLobby {
    Quiet()
        : QuietLobby({"ShowBattlePassStartWindowActivityGenerator", "ShowHolidayStartActivityGenerator", "FloretAnnounceWindowActivity",
                      "BankCrystalSaleActivateSaleFromScheduleActivity"}) {
        Clock::SetUtcNow(DateTime(2026, 12, 11));
    }
};

// Quiet comes first among the bases, so the date is set before StartedGame is constructed.
struct WhatBegins : Quiet, StartedGame {
    WhatBegins() {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        CloseCalendar();
    }
    void GoTo(DateTime date) {
        Clock::SetUtcNow(date);
        // Fired after the clock is set, so that whoever listens reads the new date.
        EventManager::Fire(State_AppFocus{true});
        game.Get<DependenciesOfOptionalFeatures>().Prepare();
        for (LiveEvent* event : std::initializer_list<LiveEvent*>{&game.Get<BattlePassModel>(), &game.Get<FloretModel>()}) event->Start();
        EventManager::Fire(Game_MainMenuControllerEnabled());   // as when he comes back from a level
        Frames(3);
    }
};

}

TEST_F(WhatBegins, IsToldWithTheFirstPressOnItsTile) {
    struct {
        DateTime date;
        const char *door, *tile, *window;
    } const all[] = {{DateTime(2026, 12, 14), "holiday", "holidayButton", "HolidaysEventStartWindow"},
                     {DateTime(2026, 12, 14), "season", "seasonButton", "BattlePassWindow"},   // it has a present, too
                     {DateTime(2026, 12, 18), "flower", "flowerButton", "FloretAnnounceWindow"},
                     {DateTime(2027, 1, 27, 12), "crystals", "SaleOffer", "PurchaseSuccessPresentWindow"}};
    ActivitiesController& lobby = game.Get<ActivitiesController>();
    WindowManager& windows = game.Get<WindowManager>();
    for (const auto& event : all) {
        GoTo(event.date);
        // An ASSERT ends the whole test here, since the later cases build on a lobby without
        // windows.
        ASSERT_TRUE(windows.IsFree()) << windows.CurrentWindow()->Kind().Name();
        EXPECT_TRUE(lobby.HasNewsBehind(event.door)) << event.door;
        ASSERT_TRUE(TapByName(scenes.Stage(), event.tile)) << event.tile << " of " << ButtonsToTap(scenes.Stage());
        Frames(1);
        ASSERT_TRUE(windows.CurrentWindow()) << event.tile;
        EXPECT_EQ(windows.CurrentWindow()->Kind().Name(), event.window);
        // Closing one window may bring up another, so this goes on until the manager is free. In
        // between there may be no current window; then only time passes.
        while (!windows.IsFree()) {
            if (const Ref<WindowController> top = windows.CurrentWindow()) top->Hide(true);
            Frames(0.5);
        }
        EXPECT_FALSE(lobby.HasNewsBehind(event.door)) << event.door;
    }
}

}
