/*
 * Plays the renovation of one hotel in a started game: earning brushes, buying looks, presents,
 * saved looks, the automated player, and the lesson that leads from the lobby to the rooms. The
 * fixture puts the player into MapleManor; the tests then give brushes or fire level events and
 * read the result from HotelDesign, the wallet or the stage. Taps and scene loads are followed by
 * Frames, because what they set off goes on over later frames.
 */
#include "hotels/decor/HotelDesign.h"
#include "core/events/LevelEvents.h"
#include "debug/bot/HomeAutoBot.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "hotels/decor/HotelDesignItems.h"
#include "level/goals/ObjectivesRewardController.h"
#include "messages/HotelDesignData.h"
#include "messages/HotelDesignHotelData.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/place/FurnishedPlaceView.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// A player in Maple Manor, which is as shabby as on its first day. With SHOTS=FOLDER pictures stay there.
struct Renovation : StartedGame {
    Renovation() {
        CloseCalendar();
        wallet.Payroll({{"MapleManor", 1}}, {"test"});
        ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
        progress.SwitchProgressStrategy("Renovation");
        progress.CurrentProgress().DebugSetLevel({0, 0, 2});
        Frames(0.2);
    }
    // Dereferences without a test, so the design data must contain MapleManor.
    const HotelDesignInfo& Manor() { return *design.Of("MapleManor"); }
    std::string LookOf(const char* room) {
        for (const PlacedThing& thing : design.Things())
            if (thing.id == room) return thing.look;
        // Equals no look that the tests expect, so a missing room shows up as a readable mismatch.
        return "none";
    }
    void Give(int brushes) { wallet.Payroll({{BrushItem("MapleManor"), brushes}}, {"test"}); }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    // A button that is not found fails the test but does not stop it, so later faults are reported
    // too.
    void Tap(std::string_view button, double seconds = 1) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(seconds);
    }
    HotelDesign& design = game.Get<HotelDesign>();
    WalletController& wallet = game.Get<WalletController>();
    Screen screen{false, 1280, 720};
};

}

TEST_F(Renovation, IsPaidWithTheSmilesOfWonLevels) {
    const LevelInfo level{.LevelId = "0-0-000"};
    // The lost level comes first, so the balance goes from 7 * 0 = 0 to 7 * 1 = 7. The other way
    // round, the brushes of the win would still be there after the loss.
    for (bool win : {false, true}) {
        EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)});
        game.Get<ObjectivesRewardController>().TotalReward.Set(ObjectiveType::Smile, 7);
        // Counted while the level still runs, before it is known whether the brushes will be paid.
        EXPECT_EQ(design.LastEarnedLevelBrushes(), 7);
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = level});
        EXPECT_EQ(design.BrushesHere(), 7 * win);
    }
    EXPECT_FALSE(design.Buy("Maple", "Maple_1")) << "rain would ruin it: the roof comes first";
    EXPECT_TRUE(design.Buy("Roof", "Roof_1"));
    // Roof_1 costs 3 of the 7 brushes. The refusals that follow must leave these 4 untouched.
    EXPECT_EQ(design.BrushesHere(), 4);
    // Refused although 4 brushes would cover the price of 3: a look that is already there is not
    // sold again.
    EXPECT_FALSE(design.Buy("Roof", "Roof_1"));
    EXPECT_FALSE(design.Buy("Kitchen", "Kitchen_1")) << "a brush is missing";
    EXPECT_EQ(design.BrushesHere(), 4);
    EXPECT_FALSE(wallet.CanAfford({{"HotelDesign_Hotel[MapleManor]_InteriorState[Roof_2]", 1}})) << "a look is no money";
    EXPECT_EQ(log.faults.find("Nobody keeps"), log.faults.npos) << log.faults;
}

TEST_F(Renovation, IsWorthAVisitForTheAutomatedPlayer) {
    LoadScene("MapleManor");
    Frames(3);
    Give(12);
    BotJournal journal;
    AtticAutoBot attic(journal);
    HomeAutoBot bot(journal, attic);
    const SceneSingleton<FurnishedPlaceView> rooms;
    // Ends when nothing more can be bought, or after 120 turns of half a second, so a bot that is
    // stuck fails the test instead of hanging it.
    for (int i = 0; i < 120 && design.CanAffordAny(); ++i) {
        // A lesson is served first, then an open window, and only then the rooms. The second name
        // of each pair is tried only if the first tap found nothing.
        if (ScreenLock::IsAny()) TapByName(scenes.Stage(), "hole") || TapByName(scenes.Stage(), "tutor");
        else if (game.Get<WindowManager>().CurrentWindow())
            TapByName(scenes.Stage(), "getBtn") || TapByName(scenes.Stage(), "continueButton");
        else rooms->IsStaying() ? bot.Furnish(*rooms) : void(bot.GoThere(i));
        Frames(0.5);
    }
    EXPECT_FALSE(design.CanAffordAny());
    // Proves that brushes were really spent, and that the loop did not end merely because nothing
    // was on offer.
    EXPECT_LT(design.BrushesHere(), 12);
}

TEST_F(Renovation, PaysEachPresentWithTheLookThatReachesIt) {
    Give(100);
    const int before = wallet.GetItemCount(ItemIds::Crystals);
    for (const auto& [room, look] : {std::pair{"Roof", "Roof_1"}, {"Hall", "Hall_1"}, {"Pond", "Pond_1"}})
        EXPECT_TRUE(design.Buy(room, look));
    // The crystals are in the wallet before TakePresents is called, so the payment does not depend
    // on anyone fetching the presents.
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), before + 3);
    EXPECT_FALSE(design.TakePresents().IsEmpty());
    // The first call has emptied the list; a second one must not hand out the same presents again.
    EXPECT_TRUE(design.TakePresents().IsEmpty());
}

TEST_F(Renovation, EarnsNoBrushesOnceAllIsNew) {
    for (const InteriorData& room : Manor().interiors) {
        // Asked before each change, so it must still hold when just one room is left to renew.
        EXPECT_TRUE(design.AreBrushesEarned());
        // Sets the last look directly, without a purchase, so no brushes are needed or left over.
        design.SetLook(Manor(), room, room.states.back());
    }
    const LevelInfo level{.LevelId = "0-0-000"};
    EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)});
    game.Get<ObjectivesRewardController>().TotalReward.Set(ObjectiveType::Smile, 7);
    // The same 7 smiles are worth 7 brushes in the first test; with every room new they are worth
    // none.
    EXPECT_EQ(design.LastEarnedLevelBrushes(), 0);
    EventManager::Fire(Level_End{.Win = true, .LevelInfo = level});
    EXPECT_EQ(design.BrushesHere(), 0);
}

TEST_F(Renovation, KeepsLooksThatTheDataLack) {
    // Writes into the saved state itself, past HotelDesign, to plant a look that the data do not
    // know.
    auto& saved = game.Get<IStateProvider>().State().hotelDesignData.OrNew().hotelDataMap.OrNew("MapleManor").interiorStates;
    saved["Roof"] = "Roof_of_next_year";
    EXPECT_EQ(LookOf("Roof"), "Roof_0");
    // Read after LookOf, to show that falling back to Roof_0 leaves the saved look alone.
    EXPECT_EQ(saved["Roof"], "Roof_of_next_year");
}

TEST_F(Renovation, IsTaughtInTheLobbyAndGoesOnUntilThePlayerLeaves) {
    LoadScene("MapleManor");
    Frames(2);
    Shoot("manor-first-day");
    game.Get<WindowManager>().HideAllWindows();
    // Just the price of Roof_1, so the lesson has one purchase to teach.
    Give(3);
    Frames(3);
    Shoot("manor-lesson-lobby");
    Tap("hole", 3);
    Shoot("manor-lesson-room");
    // Only 0.3 seconds, so that the picture catches the burst; the look must have changed by then.
    Tap("hole", 0.3);
    Shoot("manor-burst");
    EXPECT_EQ(LookOf("Roof"), "Roof_1");
    Frames(4);
    Shoot("manor-present");
    EXPECT_TRUE(game.Get<GivingOutAwardsController>().IsShowingRewards());
    game.Get<WindowManager>().HideAllWindows();
    Frames(3);
    Shoot("manor-lesson-exit");
    Tap("hole", 3);
    Shoot("manor-lobby");
    SceneSingleton<MainMenuController> lobby;
    // The tap on the lobby button also set the flag of the edit mode activity. Had the lesson not
    // withdrawn it, a second visit would be running now.
    EXPECT_FALSE(lobby->AnyActivityIsRunning());

    Give(200);
    Tap("hotelDesignButton", 3);
    Shoot("manor-prices");
    // With the roof of the lesson, each of the six rooms has its turn twice, and the roof's second
    // look comes before those of the others.
    for (const char* room : {"Hall", "Maple", "Pond", "Kitchen", "Music", "Roof", "Hall", "Maple", "Pond", "Kitchen", "Music"}) {
        EXPECT_TRUE(TapByName(scenes.Stage(), room + std::string("Bubble"))) << room;
        Frames(5);
        // Closes what a purchase may have opened, so that the next bubble can be tapped.
        game.Get<WindowManager>().HideAllWindows();
        Frames(1.5);
    }
    Shoot("manor-new");
    Tap("tutor");   // she praises it
    Tap("exitButton", 3);
    Shoot("manor-end");
    EXPECT_FALSE(lobby->AnyActivityIsRunning());
}

}
