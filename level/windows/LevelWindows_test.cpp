/*
 * Plays levels and their windows as a player would, by taps, the back key and events, and checks
 * what is shown, which events follow and where the game goes next. Frames lets the game run on
 * between a step and its check, since windows appear and go over time. Several cases set progress
 * or fire events directly, to reach a state without playing up to it.
 */
#include "core/events/LevelEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/PauseController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "level/goals/ObjectivesController.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "level/upgrades/DeliveryWinWindowWidget.h"
#include "level/upgrades/UpgradesController.h"
#include "level/windows/LifeLooseController.h"
#include "level/windows/WinFlowSelector.h"
#include "level/windows/WinWindow.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"
#include "ui/lobby/LevelStarter.h"

namespace velmora {

class JournalWindow;
class LevelExitWindow;
class LevelFailedWindow;
class PauseWindow;
class PlayWindow;
class RetryLevelWindow;

namespace {

struct LevelWindows : PlayedLevel {};

}

TEST_F(LevelWindows, LetTheLevelRestAndThePlayerLeave) {
    Frames(5);
    ASSERT_TRUE(LevelController::IsPlayingToGame());
    EventManager::Fire(State_AppFocus{false});
    Frames(1);
    ASSERT_TRUE(windows.IsWindowOpenedAndShown<PauseWindow>());
    EXPECT_TRUE(game.Get<PauseController>().IsPaused());
    // The lost focus opens the pause window with Autopause set, and PauseWindow::OnEnable hides
    // the quit button then. Closing the window clears the flag, so the button is there when
    // pauseButton opens it below.
    EXPECT_FALSE(Shows("quitButton")) << "he has only looked elsewhere";
    Tap("continueButton");
    EXPECT_FALSE(game.Get<PauseController>().IsPaused());

    EventRecorder events;
    events.Only<Level_End, Level_Out>();
    Tap("pauseButton");
    Tap("quitButton");
    Tap("stayButton");
    EXPECT_EQ(events.Take(), "");
    EXPECT_FALSE(Guest::EnabledGuests().empty());
    // Works a second time because the question's going releases PauseWindow's quitClicked, which
    // listens for Window_Disappear.
    Tap("quitButton");
    game.Get<Pointer>().BackKey();   // stays, too
    Frames(1);
    EXPECT_EQ(events.Take(), "");
    // Measured while the pause window is on top, after the back key has closed the question. Both
    // clicks go to this fixed point, so the second meets whatever the first one opened, and it
    // must not count as leaving.
    const Vec2 leave = Layout::OnScreen(*windows.CurrentWindow()->node->FindNode("quitButton")).Centre();
    for (int i = 0; i < 2; ++i) {   // a double click: "Leave" of the question lies at the same place
        game.Get<Pointer>().Down(leave);
        game.Get<Pointer>().Up(leave);
        Frames(0.2);
    }
    EXPECT_EQ(events.Take(), "");
    Tap("exitButton");
    EXPECT_TRUE(Guest::EnabledGuests().empty());
    EXPECT_EQ(events.Take(), "Level_End, Level_Out");
    EXPECT_TRUE(windows.IsFree());
    EXPECT_FALSE(game.Get<PauseController>().IsPaused());
}

TEST_F(LevelWindows, LetTheLevelWaitForWhoWentWhileHeWasToldTheGoals) {
    // No frames have run yet, so focus goes and comes back before the level plays. The pause is
    // owed all the same and is found once the goals have been shown.
    for (bool isBack : {false, true}) EventManager::Fire(State_AppFocus{isBack});
    Frames(6);
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<PauseWindow>());
    EXPECT_TRUE(game.Get<PauseController>().IsPaused());
    Tap("continueButton");
    EXPECT_TRUE(LevelController::IsPlayingToGame());
}

TEST_F(LevelWindows, GiveADeveloperHisToolsWhileTheLevelRests) {
    Frames(5);
    EventRecorder events;
    events.Only<Cheats_ON>();
    events.Show<&Cheats_ON::IsOn>();
    for (bool isDeveloper : {false, true}) {
        // PauseWindow asks IsPossibleInBuild at each opening, so a change of the environment
        // between two openings is enough.
        if (isDeveloper) setenv("VELMORA_DEVELOPER", "1", 1);
        Tap("pauseButton");
        EXPECT_EQ(Shows("developerTools"), isDeveloper);
        // The toggle starts on, so the first tap switches cheats off and the second asks for them
        // again, which gives False and then True.
        if (isDeveloper) Tap("cheatEnabler"), Tap("cheatEnabler");
        Tap("continueButton");
    }
    // The environment belongs to the whole process, and later tests would see a developer without
    // this.
    unsetenv("VELMORA_DEVELOPER");
    EXPECT_EQ(events.Take(), "Cheats_ON(False), Cheats_ON(True)");
}

TEST_F(LevelWindows, AskBeforeALevelAndBeforeItsNextTryWhetherItMayBegin) {
    Frames(5);
    hotel->StartMenu();
    Frames(2);
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
    while (progress.CurrentLevelId().level < 9) progress.CompleteLevel(true);
    SceneSingleton<LevelStarter> starter;
    // Refusal and consent for a first start, then consent and refusal for a retry. In this order
    // both retries come after a try that has left a level playing.
    const std::pair<bool, std::string_view> tries[] = {
        {false, "HideButton"}, {false, "playButton"}, {true, "playButton"}, {true, "HideButton"}};
    for (auto [isRetry, answer] : tries) {
        isRetry ? starter->RetryLevel() : void(starter->LevelStartTask());
        Frames(2);
        ASSERT_TRUE(windows.IsWindowOpenedAndShown<PlayWindow>());
        EXPECT_TRUE(Shows("hardHeader"));
        EXPECT_FALSE(Shows("softHeader"));
        Tap(answer);
        Frames(6);
        windows.HideAllWindows();   // the lobby has an offer
        Frames(8);
        EXPECT_EQ(LevelController::IsPlayingToGame(), answer == "playButton");
    }
}

/// After a hotel's last one some come again, but each has a number of its own.
TEST_F(LevelWindows, SayWhichLevelThePlayerHasWon) {
    Frames(5);
    // Levels count from zero, so level 60 is shown as 61.
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 60});
    SceneSingleton<LevelController>()->GameEnd(true);
    Frames(5);
    ASSERT_TRUE(windows.IsWindowOpened<WinWindow>());
    EXPECT_EQ(windows.CurrentWindow()->node->FindNode("softHeaderText")->box.text, "Level 61");
}

TEST_F(LevelWindows, SayWhyALevelIsLostAndOfferAnotherTry) {
    Frames(5);
    INoTrashObjective& noTrash = game.Get<ObjectivesController>().NoTrash;
    // LevelFailedWindow passes over a rule that is not active, so without this it would not name
    // the bin.
    noTrash.ManualActivation(true);
    noTrash.Failed();
    Frames(1);
    ASSERT_TRUE(windows.IsWindowOpenedAndShown<LevelFailedWindow>());
    EXPECT_EQ(windows.CurrentWindow()->node->FindNode("text")->box.text, "Something landed in the bin.");
    Frames(6);   // it goes by itself
    ASSERT_TRUE(windows.IsWindowOpenedAndShown<RetryLevelWindow>());
    EXPECT_EQ(game.Get<IPlayerCommonStatsProfile>().GetFailCount("OldNewYork"), 1);
    Tap("restartLevelButton");
    Frames(6);
    EXPECT_TRUE(LevelController::IsPlayingToGame());
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(LevelWindows, AreFollowedByTheNextLevelWhereNothingWaitsInTheLobby) {
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    using enum WinDestination;
    // Pairs the level that comes next with where the win leads. No win is fired here, which leaves
    // the next level as what tells the cases apart.
    const std::pair<LevelId, WinDestination> cases[] = {
        {{0, 0, 8}, MainMenu}, {{0, 1, 1}, NextLevel}, {{0, 1, 2}, MainMenu}, {{0, 1, 5}, NextLevel}, {EndOfStory(1), MainMenu}};
    for (auto [next, destination] : cases) {
        progress.DebugSetLevel(next);
        EXPECT_EQ(game.Get<WinFlowSelector>().GetDestinationAfterWin(), destination) << next.ToString();
    }
}

TEST_F(LevelWindows, LeadThroughTheLobbyWhenAPresentWaitsThereAndAfterEveryThirdWin) {
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    WinFlowSelector& flow = game.Get<WinFlowSelector>();
    using enum WinDestination;
    for (bool hasPresent : {true, false}) {
        EventManager::Fire(Game_MainMenuControllerEnabled());
        // By the table above this level alone leads to NextLevel, so a MainMenu below comes from
        // the present or from the count of wins.
        progress.DebugSetLevel({0, 1, 1});
        if (hasPresent) EventManager::Fire(PresentReached());
        for (int wins = 1; wins <= 3; ++wins) {
            EventManager::Fire(Level_End{.Win = true, .LevelInfo = *SceneSingleton<LevelController>()->FindActualLevelInfo()});
            // With a present all three wins lead to the lobby; without one the results are
            // NextLevel, NextLevel, MainMenu. The second round thus also shows that the first
            // round's present is forgotten.
            EXPECT_EQ(flow.GetDestinationAfterWin(), hasPresent || wins == 3 ? MainMenu : NextLevel) << wins;
        }
        progress.DebugSetLevel({0, 0, 0});
    }
}

TEST_F(LevelWindows, MournALifeOnlyWhereOneIsLost) {
    Frames(5);
    for (bool isImmortal : {false, true}) {
        // Set before the window opens, since LifeLooseController settles its alpha in OnEnable and
        // does not follow the buff afterwards.
        EventManager::Fire(Buff_TimerChange{.Name = BuffName::Immortality, .IsAvailable = isImmortal});
        windows.ShowWindow(windowType<LevelExitWindow>, "test");
        Frames(1);
        EXPECT_EQ(windows.CurrentWindow()->node->Find<LifeLooseController>()->node->alpha, isImmortal ? 0 : 1);
        windows.HideAllWindows();
        Frames(1);
    }
}

TEST_F(LevelWindows, LeadFromALostLevelToTheJournalAndBackIntoTheLobby) {
    Frames(5);
    INoTrashObjective& noTrash = game.Get<ObjectivesController>().NoTrash;
    noTrash.ManualActivation(true);
    noTrash.Failed();
    Frames(7);
    EventRecorder events;
    events.Only<Level_Out>();
    Tap("goToJournalButton");
    Frames(2);
    EXPECT_EQ(events.Take(), "Level_Out");
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<JournalWindow>());
    windows.CurrentWindow()->Hide();
    Frames(3);
    // The message is put together only on failure, when there is a window to name.
    EXPECT_TRUE(windows.IsFree()) << windows.CurrentWindow()->node->name;
}

TEST_F(LevelWindows, FollowAWinThatAlsoPaysItsReward) {
    const CashData reward{{ItemIds::Crystals, 3}, {"RocketBooster", 1}};
    WalletController& wallet = game.Get<WalletController>();
    const int crystals = wallet.GetItemCount(ItemIds::Crystals), rockets = wallet.GetItemCount("RocketBooster");
    // Both events carry the reward and the lost one comes first. A gain of exactly 3 and 1 shows
    // that the loss paid nothing and the win paid once.
    for (bool isWon : {false, true}) EventManager::Fire(Level_End{.Win = isWon, .WinReward = &reward});
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + 3);
    EXPECT_EQ(wallet.GetItemCount("RocketBooster"), rockets + 1);
}

TEST_F(LevelWindows, LeadToWhatIsOverdueWhenAnAdCanHurryIt) {
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 9});
    auto& upgrades = game.Get<UpgradesController>();
    upgrades.PushAutoUnlocks();
    EventManager::Fire(Game_MainMenuControllerEnabled());
    Frames(5);
    // Room is put one tier behind the others, which makes it the upgrade that is overdue, and the
    // coins below can pay for it.
    for (const UpgradeShop::Item& item : game.Get<UpgradeShop>().Items()) upgrades.ForceUpgrade(item.Id(), item.Id() == "Room" ? 1 : 2);
    game.Get<WalletController>().Payroll({{ItemIds::Coins, 1000}}, {"test"});
    for (bool isOnItsWay : {false, true}) {
        if (isOnItsWay) ASSERT_TRUE(upgrades.RaiseTier("Room"));
        windows.HideAllWindows();
        windows.ShowWindow(windowType<PlayWindow>, "test");
        Frames(2);
        // The two buttons exclude each other: an overdue upgrade not yet ordered leads to the
        // journal, and once it is on its way the ad is offered instead.
        EXPECT_EQ(Shows("goToJournalButton"), !isOnItsWay);
        EXPECT_EQ(Shows("speedUpRecommendationButton"), isOnItsWay);
    }
    Tap("speedUpRecommendationButton");
    Frames(2);
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<JournalWindow>());
}

TEST_F(LevelWindows, PayAWonLevelAgainForAnAd) {
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    while (progress.CurrentLevelId().level < 6) progress.CompleteLevel(true);
    EventManager::Fire(Game_MainMenuControllerEnabled());
    Frames(5);
    auto coins = [&] { return game.Get<WalletController>().GetItemCount(ItemIds::Coins); };
    const int before = coins();
    OrderedMap<ObjectiveType, int> earned;
    earned[ObjectiveType::Gold] = 60;
    for (bool isHard : {true, false}) {
        windows.ShowWindow<WinWindow>("test", earned, LevelInfo{.LevelId = "0-0-004", .IsHard = isHard});
        Frames(7);
        EXPECT_EQ(Shows("showAdsButton"), !isHard);
        if (isHard) Tap("continueButton");
    }
    Tap("showAdsButton");
    Frames(7);
    // Two windows were shown with 60 coins earned, yet the purse grows by 60: showing a window
    // pays nothing here, and the ad pays the sum once.
    EXPECT_EQ(coins(), before + 60);
    EXPECT_TRUE(Shows("x2Marker"));
    EXPECT_FALSE(Shows("showAdsButton"));
    Tap("continueButton");
    EXPECT_TRUE(windows.IsFree());
}

TEST_F(LevelWindows, LeadFromAWinToTheDeliveryThatWaits) {
    Frames(5);
    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    auto& upgrades = *progress.GetUpgrades(0, 0);
    for (bool hasCome : {false, true}) {
        if (hasCome) ++upgrades.OrNew("Room").packed;
        windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), LevelInfo{.LevelId = "0-0-000"});
        Frames(3);
        EXPECT_EQ(bool(windows.CurrentWindow()->node->Find<DeliveryWinWindowWidget>()), hasCome);
        if (!hasCome) Tap("continueButton");
    }
    windows.CurrentWindow()->node->Find<DeliveryWinWindowWidget>()->node->Find<Button>()->Click();
    Frames(2);
    EXPECT_TRUE(windows.IsWindowOpened<JournalWindow>());
    EXPECT_FALSE(windows.IsWindowOpened<WinWindow>());
    // This level leads to NextLevel in the table further up, so MainMenu is owed to the waiting
    // parcel.
    progress.DebugSetLevel({0, 1, 1});
    EXPECT_EQ(game.Get<WinFlowSelector>().GetDestinationAfterWin(), WinDestination::MainMenu) << "no level begins behind the parcel";
}

TEST_F(LevelWindows, CountTheCoinsOfAWonLevelAndHurryWhenTapped) {
    // Gold and likes are added: 34 + 12 = 46, doubled to 92 on a hard level. 99 + 1 grows to three
    // digits, 7 has no leading zeros, and 123456 stops at 99999.
    struct {
        int gold, likes;
        bool isHard;
        const char* shown;
    } cases[] = {{34, 12, false, "46"}, {34, 12, true, "92"}, {99, 1, false, "100"}, {0, 7, false, "7"}, {123456, 0, false, "99999"}};
    for (const auto& [gold, likes, isHard, shown] : cases)
        for (bool isHurried : {false, true}) {
            windows.HideAllWindows();
            Frames(4);
            OrderedMap<ObjectiveType, int> coins;
            coins[ObjectiveType::Gold] = gold;
            coins[ObjectiveType::Likes] = likes;
            windows.ShowWindow<WinWindow>("test", coins, LevelInfo{.IsHard = isHard});
            Frames(1);
            if (isHurried) Tap("skipperButton");
            else Frames(8);
            std::string digits;
            // The digits are joined in the order FindAll gives the wheels, so a wrong place, a
            // missing wheel or a leading zero breaks the match.
            for (const Ref<WinWindowGoldDigit>& wheel : windows.CurrentWindow()->node->FindAll<WinWindowGoldDigit>(false))
                digits += wheel->node->FindNode("digit")->box.text;
            EXPECT_EQ(digits, shown);
            EXPECT_EQ(Shows("x2Marker"), isHard);
            EXPECT_TRUE(Shows("continueButton"));
        }
}

}
