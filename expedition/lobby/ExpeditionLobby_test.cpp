/*
 * Plays the expedition's way through the lobby in a started game: winning energy, the end and its
 * rewards, conditions, the change of islands, the short expedition and the way home. The samples
 * at the top open single windows with fixed arguments. Each test starts from the fixture, which
 * sets the progress, begins the main expedition and lets some frames pass; then it taps buttons by
 * name, or moves the clock, wallet or network, and runs frames before it looks at the result. Most
 * checks read the same game objects that the windows use.
 */
#include "core/network/INetworkInfoProvider.h"
#include "engine/draw/Screen.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionCoreEnergy.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionBonusHotel.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "expedition/lobby/ExpeditionWindows.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/windows/WinWindow.h"
#include "state/conditions/ConditionProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

class NoInternetWindow;
class PlayWindow;
class PurchaseSuccessPresentWindow;
class RetryLevelWindow;

namespace {

void BeginExpedition() {
    Expeditions& expeditions = Inject();
    BeginNext(expeditions.main);
}
// This window's Setup takes no arguments and reads the expedition itself, so one is begun
// beforehand. The plain samples hand their ids and skins over instead.
const PreparedSample<ExpeditionAnnounceWindow> announced("", &BeginExpedition);
const WindowSample<TemporaryExpeditionAnnounceWindow> temporary("", "sandbank", "Sandbank");
const WindowSample<ExpeditionOverWindow> over("", "RoomOne");
const WindowSample<ExpeditionEndWindow> ended("", "RoomOne", ExpeditionEndWindowState::PlotFinished);

const WindowSample<ExpeditionMapAnnounceWindow> stillClosed("", "late_arrival");
const WindowSample<ExpeditionBonusHotelWindow> bonusHotel("", "CoralPalace");
const PreparedSample<ExpeditionMapWindow> map("", &BeginExpedition);

/// Somebody who has been on the first island, and is back in the lobby of his second hotel. With SHOTS=FOLDER pictures stay there.
struct ExpeditionLobby : QuietLobby, StartedGame {
    // CountsWhatWonLevelsBring depends on ShowExpeditionEnergyAddedAnimation in this list: that
    // step is what brings NewAmount back to zero.
    ExpeditionLobby()
        : QuietLobby({"ShowExpeditionEnergyAddedAnimation", "LevelStarter", "ExpeditionEndEventActivityGenerator",
                      "GiveOwedRewardsActivity", "ExpeditionMapEndEventActivity"}) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
        CloseCalendar();
        EXPECT_TRUE(BeginNext(expeditions.main));
        expeditions.main.SetFlag(Expedition::SceneViewedFlag);
        Frames(2);
    }
    int Count(std::string_view item) { return game.Get<WalletController>().GetItemCount(item); }
    void Tap(std::string_view button) {
        // A button that is not found is reported by name, but the test goes on. The frame
        // afterwards lets the tap take effect before anything is checked.
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    Expeditions& expeditions = game.Get<Expeditions>();
    ExpeditionCoreEnergy& energy = game.Get<ExpeditionCoreEnergy>();
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

}

TEST_F(ExpeditionLobby, CountsWhatWonLevelsBring) {
    Shoot("tile");
    PlayLevel({0, 1, 20}, true);
    // Directly after the win the 3 are still new, as no frame has passed in which the lobby could
    // show them. The short run that follows is for a picture of the flight, the longer one lets it
    // end.
    EXPECT_EQ(energy.NewAmount(), 3);
    Frames(0.9);
    Shoot("energy");
    Frames(2);
    EXPECT_EQ(energy.NewAmount(), 0);
    // The id names the level just played: {0, 1, 20} is written 0-1-020.
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), LevelInfo{.LevelId = "0-1-020"});
    Frames(3);
    Shoot("win");
    Tap("continueButton");
    windows.ShowWindow(windowType<PlayWindow>, "test");
    Frames(4);
    Shoot("play");
}

// The crystals are counted three times over: before the end, while the window that tells of it is
// open, when they must be unchanged, and after the rewards are taken, when there must be more.
TEST_F(ExpeditionLobby, TellsOfTheEndAndThenPaysWhatWasReached) {
    expeditions.main.Current().isExpeditionMapEnabled = false;   // it began before there was a map
    const int crystals = Count(ItemIds::Crystals);
    game.Get<WalletController>().Payroll({{"grass", 200}, {"stick", 200}}, {"test"});   // tasks of 26 points
    // The jump of 15 days carries the clock past the expedition's end, and the forced refresh
    // makes the scheduler notice it now.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(15));
    expeditions.main.Scheduler().ForceRefresh();
    Frames(2);
    EXPECT_TRUE(windows.IsWindowOpened<ExpeditionOverWindow>());
    EXPECT_EQ(Count(ItemIds::Crystals), crystals);
    Tap("HideButton");
    Frames(3);
    // The number of reward windows is left open, so a tap that finds no button is no failure here.
    // The limit of ten keeps a reward that never comes from hanging the test; the last check then
    // reports it.
    for (int i = 0; i < 10 && expeditions.main.IsActive(); ++i) TapByName(scenes.Stage(), "getBtn"), Frames(1);
    EXPECT_GT(Count(ItemIds::Crystals), crystals);
    EXPECT_FALSE(expeditions.main.IsActive());
}

TEST_F(ExpeditionLobby, AnswersWhatWasDoneOnTheIsland) {
    ConditionProvider& conditions = game.Get<ConditionProvider>();
    const auto isMet = [&](const char* type, const char* kind, const char* argument, const char* value) {
        return conditions.AreAllConditionsMet({{{ConditionData{type, kind, ">=", argument, {value}}}}});
    };
    // Each row is asked twice, before and after the deeds below, and only the second answer is
    // compared with isMet. The rows expected to fail show that the filters really hold something
    // back, such as a bush that was worked on but is asked for as unlocked.
    const struct {
        const char *type, *kind, *argument, *value;
        bool isMet;
    } cases[] = {
        {"Expedition", "ExpeditionObjectAction", "Ids:stone|bush", "1", true},
        {"Expedition", "ExpeditionObjectAction", "Ids:bush;Status:unlocked", "1", false},
        {"Expedition", "ExpeditionObjectAction", "", "1", false},
        {"Expedition", "ExpeditionResourceReceived", "Resources:energy;Sources:level", "3", true},
        {"Expedition", "ExpeditionResourceReceived", "Resources:energy", "6", true},
        {"Expedition", "ExpeditionResourceReceived", "Resources:any;SkipResources:energy;Sources:craft", "1", false},
        {"Hotel", "EarnExpeditionEnergy", "", "3", true},
        {"Event", "Active", "Expedition:room_one", "", true},
        {"Event", "Active", "Expedition:other", "", false},
        {"Event", "Completed", "Expedition:room_one", "", false},
        {"Event", "Active", "ExpeditionCoreEnergy", "", true},
    };
    for (const auto& each : cases) isMet(each.type, each.kind, each.argument, each.value);   // from the first question on it counts
    PlayLevel({0, 1, 20}, true);
    Island& island = *expeditions.main.TheIsland();
    // Takes the first bush on which work is possible now; one that calls for another deed is
    // passed over.
    const auto bush = std::ranges::find_if(island.map.Things(),
                                           [&](const Thing& thing) { return thing.key == "bush" && island.DeedFor(thing) == Deed::Work; });
    // The change is tried only if the payment went through, and the rows about the bush mean
    // nothing unless both succeed.
    ASSERT_TRUE(island.Pay(*bush) && island.Change(*bush));
    for (const auto& each : cases)
        EXPECT_EQ(isMet(each.type, each.kind, each.argument, each.value), each.isMet) << each.kind << " " << each.argument;
}

TEST_F(ExpeditionLobby, SailsOnToTheNextIslandWhenTheLogbookIsFull) {
    ExpeditionMapFacade& map = game.Get<ExpeditionMapFacade>();
    // Puts the whole map in one text, an id and a state for each item in the map's order and a
    // space after each, so one comparison also catches an item too many.
    const auto states = [&] {
        std::string all;
        for (const ExpeditionMapItem& item : map.Items()) all += Format("{0}:{1} ", item.id, ToText(item.state));
        return all;
    };
    if (map.NextEventId().empty()) GTEST_SKIP() << "there is only one island";
    BehaviorTree& tree = scenes.Stage().Add<BehaviorTree>();
    // Gives one digit for each question in the order of the names, 1 for success and 0 for any
    // other status. The root holds just the one quoted task, so the tree's result is that task's
    // own.
    const auto answers = [&] {   // what the island's scripts are told
        std::string all;
        for (const char* name : {"CheckExpeditionMapActive", "CheckNextLocationExists", "CheckExpeditionMapFinalRewardAvailableToReceive",
                                 "HasAnyCompletedExpedition"}) {
            ExternalBehaviorTree question;
            question.root = {Format("\"{0}\"", name)};
            question.Check();
            tree.SetExternalBehavior(question, name);
            all += tree.Ask() == TaskStatus::Success ? '1' : '0';
        }
        return all;
    };
    ASSERT_EQ(states(), "room_one:Active late_arrival:Locked ");
    // Read by the order above: the map is active and a next location exists, but the final reward
    // is not ready and no expedition is completed.
    EXPECT_EQ(answers(), "1100");
    map.NoteShown();
    windows.ShowWindow<ExpeditionAnnounceWindow>("test");
    Frames(1.5);
    Shoot("announced");
    EXPECT_FALSE(windows.CurrentWindow<ExpeditionAnnounceWindow>()->node->FindNode("timer")->IsActive()) << "it has no end";
    windows.HideAllWindows();
    Frames(1);
    // The next island is still locked, so this request must leave the current one in place. The
    // same call succeeds further down.
    map.ChangeEvent();
    EXPECT_EQ(expeditions.main.EventId(), "room_one") << "not yet";
    // These tokens are what turns late_arrival from Locked to AvailableToUnlock, and with it the
    // third digit to 1.
    game.Get<WalletController>().Payroll({{"ExpeditionBattlePassToken", 300}}, {"test"});
    EXPECT_EQ(states(), "room_one:Active late_arrival:AvailableToUnlock ");
    EXPECT_EQ(answers(), "1110");
    const int crystals = Count(ItemIds::Crystals);
    map.ChangeEvent();
    Frames(2);
    EXPECT_EQ(expeditions.main.EventId(), "late_arrival");
    EXPECT_GT(Count(ItemIds::Crystals), crystals) << "what waited in the logbook";
    // Other windows may come before the map, so whatever is open is closed until the map appears,
    // at most 20 times. The assertion after it tells a map that came from a loop that ran out.
    for (int i = 0; i < 20 && !windows.IsWindowOpened<ExpeditionMapWindow>(); ++i) windows.HideAllWindows(), Frames(1);
    ASSERT_TRUE(windows.IsWindowOpened<ExpeditionMapWindow>());
    Shoot("sail-0");
    Frames(2.2);
    Shoot("sail-1");
    Frames(3);
    Shoot("sail-2");
    EXPECT_EQ(states(), "room_one:Completed late_arrival:Active coming_soon:ComingSoon ");
    // After the move the first island counts as completed, which sets the last digit. The
    // coming_soon entry is on the map but is no next location, so the second digit falls to 0.
    EXPECT_EQ(answers(), "1001");
}

TEST_F(ExpeditionLobby, FindsTheShortExpeditionOnTheMap) {
    ASSERT_TRUE(BeginNext(expeditions.temporary));
    for (const char* answer : {"HideButton", "startButton", ""}) {   // of the letter, which comes once
        SCOPED_TRACE(answer);
        // The first character is zero only at the end of a text, so isNews holds for each answer
        // that names a button of the letter.
        const bool isNews = *answer;
        // The flag is set by hand in every round, because all rounds share one game and an earlier
        // letter would otherwise decide the later ones.
        expeditions.temporary.SetFlag("temporary_event_announce_shown__sandbank", !isNews);
        windows.ShowWindow<ExpeditionMapWindow>("test");
        Frames(2);
        const Ref<Node> place = scenes.Stage().FindNode("temporaryExpeditionMapButton"), star = place->FindNode("newsMark");
        // A mark that was not found counts the same as one that is switched off.
        EXPECT_EQ(star && star->IsActive(), isNews);
        Shoot(std::string("short-") + answer);
        Tap("temporaryExpeditionMapButton");
        EXPECT_EQ(windows.IsWindowOpened<TemporaryExpeditionAnnounceWindow>(), isNews);
        if (isNews) Tap(answer);
        Frames(4);
        // Closing the letter leaves the player at the map. Accepting it, or pressing when there is
        // no letter, leads to the Sandbank scene and the map window is gone.
        const bool stays = answer == std::string("HideButton");
        EXPECT_EQ(bool(scenes.Find("Sandbank")), !stays);
        EXPECT_EQ(bool(windows.CurrentWindow<ExpeditionMapWindow>()), stays);
        // Either way the round ends back in the lobby without the map, so the next one can open it
        // afresh.
        if (stays) windows.HideAllWindows();
        else game.Get<ExpeditionReturnHotelCommand>().GoHome();
        Frames(4);
        // The visit has set the island as viewed; clearing it lets the next round start like the
        // first.
        expeditions.temporary.SetFlag(Expedition::SceneViewedFlag, false);
    }
}

TEST_F(ExpeditionLobby, SaysWhyAnIslandDoesNotCome) {
    windows.ShowWindow<ExpeditionMapWindow>("test");
    Frames(1);
    // In this fixture late_arrival starts out locked, so its view is put into loading by hand.
    // With the network off, a tap on it must then lead to the window about the connection.
    windows.CurrentWindow<ExpeditionMapWindow>()->GetItemView("late_arrival")->SetState(ExpeditionMapItemViewState::ActiveLoading);
    game.Get<INetworkInfoProvider>().SetOverride(OverrideNetworkReachabilityState::NetworkDisabled);
    Tap("late_arrival");
    EXPECT_TRUE(windows.IsWindowOpened<NoInternetWindow>());
}

TEST_F(ExpeditionLobby, LeadsToTheIslandAndBackToThePlayButton) {
    Tap("expeditionButton");
    Frames(2);
    Shoot("map");
    // The press goes to a point on the screen and not to a named node, so it also shows that
    // nothing lying above the mark takes it. Down and Up at the same point make one press.
    const Vec2 go =
        Layout::OnScreen(*windows.CurrentWindow<ExpeditionMapWindow>()->GetItemView("room_one")->node->FindNode("activeMark")).Centre();
    game.Get<Pointer>().Down(go);   // not the picture above it
    game.Get<Pointer>().Up(go);
    Frames(4);
    ASSERT_TRUE(scenes.Find("RoomOne"));
    Shoot("island");
    game.Get<ExpeditionReturnHotelCommand>().Execute();
    // Execute wants the play window at the end, GoHome does not. If this second call replaced the
    // first, the last check would find no PlayWindow.
    game.Get<ExpeditionReturnHotelCommand>().GoHome();   // he is on his way already
    Frames(5);
    EXPECT_FALSE(scenes.Find("RoomOne"));
    EXPECT_TRUE(windows.IsWindowOpened<PlayWindow>());
}

}
