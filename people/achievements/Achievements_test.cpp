/*
 * Tests achievements from the counting of single stages up to the windows, lobby banner and tutor
 * built around them. The fixture starts a whole game; the simpler tests make their own achievement
 * from a list of amounts and feed it by Advance or by fired level events, while the others look up
 * the game's own by name. Payouts are checked as a difference in crystals, so the starting balance
 * does not matter. A prepared sample also fills the achievements window with mixed progress.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/SettingsEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "level/upgrades/ShowJournal.h"
#include "messages/AchievementsState.h"
#include "messages/PlayerState.h"
#include "meta/lessons/TutorScreen.h"
#include "people/achievements/AchievementNotification.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/AchievementsTutorWindow.h"
#include "people/achievements/AchievementsWindow.h"
#include "people/achievements/CompleteButtonCommand.h"
#include "people/achievements/ShowAchievements.h"
#include "platform/bonuses/BonusesController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// Presents wait, some stages are done, some trophies are as good as gold.
void FillCabinet() {
    AchievementsProgressController& achievements = Inject();
    // With both tutors finished the window opens on its list and no lesson starts.
    achievements.SetWidgetTutorFinished();
    achievements.SetWindowTutorFinished();
    for (int i = 0; const Owned<Achievement>& achievement : achievements.Achievements()) {
        // The steps are 0, 2/3, 4/3 and 2 times the target, then again from 0. A target of 9 gives
        // 0, 6, 12 and 18, so some stay short and some overshoot.
        achievement->Advance(achievement->Progress().Target * (i % 4) * 2 / 3);
        // The counter is raised first, so the first four achievements keep their rewards and those
        // from the fifth on have theirs collected.
        if (++i > 4) achievement->ReceiveAllAvailableRewards();
    }
    achievements.SetAllAchievementsShown();
}
const PreparedSample<AchievementsWindow> cabinet("full", FillCabinet);

struct Achievements : StartedGame {
    // Each amount is both the goal of a stage and the crystals it pays, which makes expected sums
    // easy to add up. The change runs last before the achievement is made, so it finds the stages
    // already filled in.
    Owned<Achievement> Begin(std::vector<int> amounts, std::function<void(AchievementMetaData&)> change = {}) {
        AchievementMetaData data{.Id = "test", .NameLocalizationKey = "Achievements/levels/Name"};
        for (int amount : amounts)
            data.Stages.push_back({.Trigger = "won_levels", .Amount = amount, .Cash = {{ItemIds::Crystals, amount}}});
        if (change) change(data);
        Owned<Achievement> made = Make<Achievement>(all, data);
        made->Start();
        return made;
    }
    void Play(LevelId level, bool win = true) {
        const LevelInfo info{.LevelId = level.ToString()};
        EventManager::Fire(Level_Prepare());
        EventManager::Fire(Level_Started{info, level});
        EventManager::Fire(Level_End{.Win = win, .LevelInfo = info});
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    void Shoot(const std::string& name) {
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    AchievementsProgressController& all = game.Get<AchievementsProgressController>();
    SceneSingleton<TutorScreen> tutor;
    Screen screen{false, 1280, 720};
};

}

TEST_F(Achievements, LeadFromStageToStageAndPayEachOnce) {
    Owned<Achievement> plain = Begin({10, 25, 50});
    plain->Advance(9);
    EXPECT_FALSE(plain->HasAvailableRewards());
    plain->Advance(20);
    // 9 + 20 = 29 passes the goals 10 and 25, so two stages are done.
    EXPECT_EQ(plain->Stage(), 2);
    EXPECT_EQ(plain->Score(), 29);
    const int before = Crystals();
    plain->ReceiveAllAvailableRewards();
    plain->ReceiveAllAvailableRewards();
    // Two stages pay 10 + 25 = 35, and the second call adds nothing. Room is what is left to the
    // next goal, 50 - 29 = 21.
    EXPECT_EQ(Crystals(), before + 35);
    EXPECT_EQ(plain->Room(), 21);
    plain->Advance(1000);
    EXPECT_TRUE(plain->IsCompleted());
}

TEST_F(Achievements, ThatBeginAnewOweNothingOfTheLastRound) {
    Owned<Achievement> looped = Begin({5, 10}, [](AchievementMetaData& data) { data.IsLooped = true; });
    const int before = Crystals();
    for (int round = 0; round < 2; ++round) {
        looped->Advance(9);
        looped->Advance(1);
        // 9 + 1 reaches the last goal of 10, which sets stage and score back to zero. Rewards
        // outlive the reset: two rounds of 5 + 10 are still paid as 30.
        EXPECT_EQ(looped->Stage(), 0);
        EXPECT_EQ(looped->Score(), 0);
    }
    looped->ReceiveAllAvailableRewards();
    EXPECT_EQ(Crystals(), before + 30);
}

TEST_F(Achievements, CountTheLevelThatWasPlayed) {
    Owned<Achievement> limited = Begin({9}, [](AchievementMetaData& data) {
        data.Stages[0].LocationLimited = true;
        data.Stages[0].LocationMin = {0, 0, 5};
        data.Stages[0].LocationMax = {0, 0, 9};
    });
    // Both ends of the range count: of these four levels 5 and 9 are inside, 4 and 10 outside.
    for (int level : {4, 5, 9, 10}) Play({0, 0, level});
    EXPECT_EQ(limited->Score(), 2);
}

TEST_F(Achievements, FallBackToTheBeginningOfTheirStage) {
    Owned<Achievement> row = Begin({2, 5}, [](AchievementMetaData& data) {
        for (AchievementStageData& stage : data.Stages) stage.Trigger = "won_in_row";
    });
    Owned<Achievement> day = Begin({5}, [](AchievementMetaData& data) {
        data.Id = "in one day";
        data.Stages[0].TimeLimitHours = 24;
    });
    for (int i = 0; i < 4; ++i) Play({0, 0, i});
    EXPECT_EQ(row->Score(), 4);
    Play({0, 0, 4}, false);
    // Four wins passed the first goal of 2, so the loss takes the score back to 2 and not to 0.
    // The other achievement counts wins as such and keeps its 4.
    EXPECT_EQ(row->Score(), 2);
    EXPECT_EQ(day->Score(), 4);
    day->CheckTime(DateTime::FromUnixSeconds(Clock::UtcNow().UnixSeconds()).ToLocal());
    EXPECT_EQ(day->Score(), 4);
    day->CheckTime((Clock::UtcNow() + TimeSpan::FromDays(1)).ToLocal());
    EXPECT_EQ(day->Score(), 0);
}

/// It takes nothing that he had, and gives no presents for what he has not done.
TEST_F(Achievements, FollowAPlayerWhoIsBroughtFurther) {
    Achievement& levels = *all.GetAchievement("levels");
    Achievement& fast = *all.GetAchievement("fast");
    Achievement& newYork = *all.GetAchievement("newyork");
    levels.Advance(5);
    fast.Advance(7);
    game.Get<ProgressControllerFacade>()["Core"]->BonusSetLevel({0, 2, 3});
    EXPECT_GE(levels.Score(), 23);
    EXPECT_GE(levels.Stage(), 2);
    // The five wins counted by hand leave 2 crystals to collect; the stages passed by the jump add
    // none.
    EXPECT_EQ(levels.AvailableRewards().GetCrystals(), 2);
    EXPECT_EQ(fast.Score(), 7);
    EXPECT_TRUE(newYork.IsCompleted()) << "he was given the whole hotel";
    EXPECT_FALSE(newYork.HasAvailableRewards());
}

TEST_F(Achievements, MeasureTheUpgradesOfTheirHotel) {
    Achievement& newYork = *all.GetAchievement("newyork");
    const AchievementProgress before = newYork.Progress();
    EXPECT_EQ(before.Target, 24);
    newYork.Advance(2);
    // Measured against the earlier count, so the test does not depend on this achievement starting
    // at zero.
    EXPECT_EQ(newYork.Progress().Count, before.Count + 2);
    newYork.Advance(100);
    EXPECT_TRUE(newYork.IsCompleted());
    EXPECT_EQ(newYork.AvailableRewards().GetCrystals(), 15);
    EXPECT_FALSE(all.GetAchievement("regrata")->IsCompleted());
}

TEST_F(Achievements, ComeNearerWithAGift) {
    BonusesController& gifts = game.Get<BonusesController>();
    gifts.ParsePelkJson(
        R"({"Bonuses": {"a": {"code": "A=summit", "cnt": "12"}, "b": {"code": "A=summit", "cnt": "-3"}, "c": {"code": "A=nothing"}}})");
    const std::vector<RewardingBonus> waiting = gifts.GetBonuses(false).Get("silent");
    ASSERT_EQ(waiting.size(), 2u);
    EXPECT_EQ(waiting[0].ExtraItems[0].CounterText, "+12");
    // The gift with 12 is the only one that moves the score; a count of -3 takes nothing away.
    gifts.GainBonus(waiting);
    EXPECT_EQ(all.GetAchievement("summit")->Score(), 12);
}

TEST_F(Achievements, AreToldOfInTheLobbyOneAtATime) {
    ActivityBlocker alone("test");
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 7});
    SceneSingleton<AchievementNotificationController> notifications;
    const Ref<Node> banner = scenes.Stage().FindNode("achievementNotification");
    all.GetAchievement("guests")->Advance(60);
    Frames(1);
    EXPECT_TRUE(scenes.Stage().FindNode("achievementsWidget")->IsActive());
    EXPECT_FALSE(notifications->HasNews()) << "he does not know yet what that is";
    all.SetWindowTutorFinished();
    all.GetAchievement("orders")->Advance(300);
    // The first round lets the banner run out, the second taps it, and only the tap asks for the
    // cabinet. Progress made while the first banner is up supplies the news for the second round.
    for (bool isTapped : {false, true}) {
        ASSERT_TRUE(notifications->HasNews());
        notifications->Show();
        all.GetAchievement("fast")->Advance(300);
        Frames(1);
        Shoot("notification");
        EXPECT_TRUE(banner->IsActive());
        EXPECT_FALSE(notifications->HasNews()) << "the next waits";
        EventManager::Fire(DebugPanelsRootVisibilityChanged{true});
        game.Get<Pointer>().Down({960, 900});
        game.Get<Pointer>().Up({960, 900});
        Frames(1);
        EXPECT_TRUE(banner->IsActive()) << "a tester's tap on his pages";
        EventManager::Fire(DebugPanelsRootVisibilityChanged{false});
        if (isTapped) EXPECT_TRUE(TapByName(scenes.Stage(), "achievementNotification"));
        Frames(isTapped ? 1 : 4);
        EXPECT_FALSE(banner->IsActive());
        EXPECT_EQ(game.Get<ShowAchievements>().IsRequired(), isTapped);
    }
}

TEST_F(Achievements, LeadToWhereOneGetsOnWithThem) {
    LoadScene("Regrata");
    ProgressControllerFacade& progress = game.Get<ProgressControllerFacade>();
    progress["Core"]->DebugSetLevel({0, 1, 4});
    // The player starts in another hotel, so the command has to change the location, load its
    // scene and then ask for the journal.
    game.Get<CompleteButtonCommand>().Invoke(all.GetAchievement("newyork")->StageData());
    Frames(8);
    EXPECT_EQ(progress.CurrentProgress().CurrentLocation()->Name, "OldNewYork");
    EXPECT_TRUE(std::ranges::any_of(scenes.Loaded(), [](const Node* scene) { return scene->name == "OldNewYork"; }));
    EXPECT_TRUE(game.Get<ShowJournalByButton>().IsRequired());
}

TEST_F(Achievements, StandInACabinetToWhichTheStaffHasTheKey) {
    all.GetAchievement("guests")->Advance(60);
    game.Get<ShowAchievements>().Open("test");
    auto tapTarget = [this](const std::string& picture) {
        Frames(2);
        Shoot(picture);
        EXPECT_TRUE(TapByName(scenes.Stage(), "hole")) << picture;
    };
    for (const char* said : {"bellboy", "hostess"}) {
        Frames(1.5);
        Shoot(said);
        tutor->Click();
    }
    tapTarget("key");
    tapTarget("badge");
    // The tap may take effect within the frames already run or a little later; the comma runs
    // further frames only when the flag is not yet set.
    EXPECT_TRUE(all.IsWidgetTutorFinished() || (Frames(1), all.IsWidgetTutorFinished()));
    Frames(2);
    Shoot("trophy");
    tutor->Click();
    const int before = Crystals();
    tapTarget("present");
    Frames(0.3);
    Shoot("taken");
    EXPECT_EQ(Crystals(), before + 2);
    EXPECT_TRUE(all.IsWindowTutorFinished());
    // ShowIncreasedStages waits a second after the lesson before it marks the stages as shown.
    Frames(2);
    EXPECT_FALSE(all.HasNotShownAchievementStages());
}

}
