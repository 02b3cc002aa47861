/*
 * Plays whole seasons against fixed data: three marks at 0, 30 and 60 points, the last of which
 * comes round every 30. The first group of tests works on a game with a test shop and mostly asks
 * the model; the second goes through the lobby with taps and frames. Time passes by setting the
 * clock, and a restart of the game lets it notice. The samples at the top open the season's
 * windows with a season already running.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/events/LevelEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Text.h"
#include "events/season/BattlePassLevelScoreModel.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassPersistentData.h"
#include "events/season/BattlePassRewardsByAdsController.h"
#include "events/season/BattlePassWindow.h"
#include "events/season/BattlePassWindows.h"
#include "level/goals/ObjectivesController.h"
#include "level/session/LevelController.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "level/windows/PlayWindow.h"
#include "level/windows/WinWindow.h"
#include "messages/BattlePassProfileData.h"
#include "shop/TestShop.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/LivesController.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/tooltips/TooltipBase.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

// Used only as template arguments, so a declaration is enough.
class BonusesWindowController;
class RetryLevelWindow;
class SecondChanceWindow;

namespace {

/// The game's own, for a player who has not come so far.
void BeginSeason() {
    DependenciesOfOptionalFeatures& needed = Inject();
    BattlePassModel& season = Inject();
    // The season's content has to be there before the season starts.
    needed.Prepare();
    season.Start();
    // A season that is already running is left alone, and without a schedule there is none to
    // start.
    if (season.IsActive() || !season.Scheduler().IsInitialized()) return;
    // The highest level id stands for the player's own, so that no season is ruled out by
    // progress.
    season.Scheduler().DebugStartEvent(season.Scheduler().Schedule().FindConfigForDate(Clock::UtcNow(), LevelId::MaxValue)->id);
    season.HandleAnnounceShown();
}
const PreparedSample<BattlePassStartWindow> start("", &BeginSeason);
const PreparedSample<PurchaseBattlePassTicketWindow> ticket("", &BeginSeason);
const PreparedSample<BattlePassWindow> road("", &BeginSeason), onItsWay("on-its-way", [] {
    BeginSeason();
    BattlePassModel& season = Inject();
    // Points are added only to an empty score, so opening the sample again does not pile them up.
    if (season.Score() == 0) season.HandleScoreEarned(280, {"test"});
    // What is shown is set equal to what is reached, so the window opens at rest and does not play
    // the way there.
    season.SetShown(season.Now());
});
// The mark and the row are handed on to the window's Setup.
const PreparedSample<BattlePassRewardByAdsWindow> byAds("", &BeginSeason, 5, PassLine::Free);

/// A crystal at the start, two at 30 points, then a hundred with each further 30 for ticket holders, who also have ten and twenty before.
BattlePassDataSet Road() {
    auto crystals = [](int count) { return BattlePassRewardConfig{.reward = {{ItemIds::Crystals, count}}}; };
    BattlePassDataSet data;
    data.goldenTicketOrderId = "SeasonTicket";
    // The first attempt is worth 30 points and later ones 10. The 99 counts from the first attempt
    // too, so after 98 losses a win still brings 10 and after 99 nothing.
    data.requirementVariants = {{.priority = 2, .scoreReward = 30, .attemptsCount = 1},
                                {.priority = 1, .scoreReward = 10, .attemptsCount = 99}};
    data.scoreExchangeReward = {{"RocketBooster", 1}};
    // Points that no season takes are changed at 100 for one booster.
    data.scoreExchangeRewardRate = 100;
    data.battlePassMaxLivesIncreaseValue = 2;
    BattlePassRewardConfig lives = crystals(20);
    // The lives come as a buff without a time of its own. They have to go when the season does,
    // which the first test checks.
    lives.reward.Add("BattlePassMaxLivesIncreaseBuff", BuffController::InfiniteBuffValue);
    // Each mark gives its target, then the free, the paid and the bonus present. The last one has
    // nothing in the free row, so only ticket holders gain from its rounds.
    data.eventInfos = {{"season", {{0, crystals(1), crystals(10)}, {30, crystals(2), lives, crystals(5)}, {60, {}, crystals(100)}}}};
    data.randomRewards = {{}};
    return data;
}

struct Season : testing::Test {
    Season() { Start(); }
    // Starts the game again on what was saved. Objects taken from the game before have to be
    // fetched again afterwards.
    void Start() {
        StartAnew(game);
        game->Get<DependenciesOfOptionalFeatures>().Prepare();
        game->Run(1);
        Model().Start();   // its content is here
        // The main menu is announced by hand, as these tests do not open the lobby.
        EventManager::Fire(Game_MainMenuControllerEnabled());
    }
    BattlePassModel& Model() { return game->Get<BattlePassModel>(); }
    void Play(bool isWon) { PlayLevel({0, 0, 0}, isWon); }
    void PassDays(int days) { Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(days)); }

    // Data and dates are declared before the game, so they are in place when it starts and outlive
    // it.
    GivenData<BattlePassDataSet> data{Road()};
    GivenDates<BattlePassScheduleSet> dates{"season", TimeSpan::FromDays(28), 3};
    std::optional<TestShop> game;
};

}

TEST_F(Season, PaysAllThatATicketBringsOnceAlsoWhenItIsPaidAfterTheEnd) {
    ASSERT_TRUE(Model().IsActive());
    const int crystals = game->Crystals(), lives = game->Get<LivesController>().UsualLives();
    // Four wins at 30 make 120, and the losses bring nothing. The last mark is reached at 60, 90
    // and 120, so it pays three times.
    for (int i = 0; i < 4; ++i) Play(true), Play(false);
    EXPECT_EQ(Model().Score(), 120);   // the last mark has come round twice more
    EXPECT_TRUE(Model().Claim(0, PassLine::Free));
    EXPECT_EQ(game->Crystals(), crystals + 1);

    game->Press("SeasonTicket");
    // Leaves the purchase open, so the season ends while the ticket is neither paid nor refused.
    game->Tap("laterButton");
    PassDays(28);
    EXPECT_TRUE(Model().IsTimeOver());
    EXPECT_FALSE(Model().CanFinish()) << "the ticket is still on its way";
    Start();
    EXPECT_TRUE(Model().CanFinish()) << "the store has confirmed it";
    // The free 2, the paid 10 and 20 and three times 100 make 332. The 10 was given with the
    // ticket, so Finish returns 322; the free 1 had been claimed before.
    EXPECT_EQ(Model().Finish().GetCrystals() + 10, 2 + 10 + 20 + 3 * 100) << "the first one comes by itself";
    EXPECT_EQ(game->Crystals(), crystals + 1 + 2 + 10 + 20 + 300);
    // The two extra lives ended with the season, although the ticket came only after it.
    EXPECT_EQ(game->Get<LivesController>().UsualLives(), lives);
    EXPECT_FALSE(game->Get<BuffController>().IsBuffActive(BuffName::BattlePassMaxLivesIncrease));

    // The next season has begun in the same step, with no points, no ticket and its first free
    // present ready.
    EXPECT_TRUE(Model().IsActive());
    EXPECT_EQ(Model().Score(), 0);
    EXPECT_FALSE(Model().HasTicket());
    EXPECT_EQ(Model().State(0, PassLine::Free), PassState::Ready);
}

TEST_F(Season, SellsATicketInItsLastHourOnlyForWhatWasReached) {
    Model().HandleAnnounceShown();
    EXPECT_TRUE(Model().IsTicketOnSale());
    // Half an hour before the end is inside the last hour, when the ticket reaches no further than
    // the score.
    Clock::SetUtcNow(Model().EndDateTimeUtc() - TimeSpan::FromMinutes(30));
    EXPECT_FALSE(Model().IsTicketOnSale()) << "the first present alone";
    // 30 points reach the second mark, so there is something more to sell.
    Play(true);
    EXPECT_TRUE(Model().IsTicketOnSale());
}

TEST_F(Season, GoesOnAfterTheClockWasWrong) {
    PassDays(28);   // there is one before it and one after it
    Start();
    Model().Finish();
    // The clock is wrong once backwards and once forwards. Each time the game lands in another
    // season, comes back, and has to find the first one as it was left, points included.
    for (const int days : {-28, 28}) {
        for (int i = 0; i < 3; ++i) Play(true);
        Model().HandleAnnounceShown();
        const std::string id = Model().EventId();
        const int score = Model().Score();
        PassDays(days);
        Start();
        // Whether the old season still waits to be finished or has changed by itself at the start
        // is left open. Only the outcome counts.
        if (Model().CanFinish()) Model().Finish();
        EXPECT_NE(Model().EventId(), id);
        EXPECT_EQ(Model().Score(), 0);
        EXPECT_TRUE(Model().NeedShowAnnounceWindow());
        const int crystals = game->Crystals();
        PassDays(-days);
        Start();
        if (Model().CanFinish()) Model().Finish();
        EXPECT_EQ(Model().EventId(), id);
        EXPECT_EQ(Model().Score(), score);
        EXPECT_FALSE(Model().NeedShowAnnounceWindow());
        EXPECT_EQ(Model().Count(PassState::Ready), 0) << "all was paid when it ended";
        EXPECT_LE(game->Crystals(), crystals + 1) << "but the free one of the season that began meanwhile";
        // The season that came back is not just kept but still takes points.
        Play(true);
        EXPECT_EQ(Model().Score(), score + 30);
    }
}

TEST_F(Season, TakesTicketsAndPointsThatComeAtAnyTime) {
    WalletController* wallet = &game->Get<WalletController>();
    BattlePassPersistentDataProvider& seen = game->Get<BattlePassPersistentDataProvider>();
    // A remembered score far above the real one has to be dropped, or the widget would start from
    // 900.
    seen.Set(&BattlePassPersistentData::lobbyWidgetLastScore, 900);   // in another player's lobby
    wallet->Payroll({{ItemIds::BattlePassTicket, 2}, {ItemIds::BattlePassScorePoints, 70}}, {"test"});
    EXPECT_TRUE(Model().HasTicket());
    EXPECT_EQ(Model().Score(), 70);
    EXPECT_EQ(seen.Data().lobbyWidgetLastScore, 0);
    // Points go into the season as they arrive and do not stay in the wallet, so they cannot be
    // spent.
    EXPECT_FALSE(wallet->CanAfford({{ItemIds::BattlePassScorePoints, 1}}));
    game->log.errors = 0;
    const int crystals = game->Crystals(), lives = game->Get<LivesController>().UsualLives();
    EXPECT_TRUE(Model().Claim(1, PassLine::Paid));
    // The paid present at the second mark raises the lives by the 2 set in the data.
    EXPECT_EQ(game->Get<LivesController>().UsualLives(), lives + 2);

    // Two seasons of 28 days pass, so the one that is finished below is the first.
    PassDays(56);   // nobody played in the second season
    Start();
    wallet = &game->Get<WalletController>();
    wallet->Payroll({{ItemIds::BattlePassScorePoints, 250}}, {"test"});
    // 250 points at 100 for a booster give two, and the 50 left over give none.
    EXPECT_EQ(wallet->GetItemCount("RocketBooster"), 2) << "no season takes them";
    Model().Finish();
    // 20 was claimed by hand. The end adds the free 1 and 2, the paid 10 and one round of 100, as
    // 70 points pass 60 but not 90.
    EXPECT_EQ(game->Crystals(), crystals + 20 + 1 + 2 + 10 + 100);
    EXPECT_TRUE(Model().HasTicket()) << "the second one was for the next season";
    EXPECT_EQ(Model().Score(), 0);
}

TEST_F(Season, GivesMostForTheFirstAttemptAndTwiceAsMuchInSomeHotels) {
    Model().HandleAnnounceShown();
    BattlePassLevelScoreModel& levels = game->Get<BattlePassLevelScoreModel>();
    const std::string hotel = game->Get<ProgressControllerFacade>().CurrentProgress().CurrentLocation()->Name;
    // The doubled case stands last because its bonus stays in the wallet and would change the rows
    // after it. It also makes the win below worth 60.
    for (auto [losses, isDoubled, worth] : {std::tuple(0, false, 30), {2, false, 10}, {98, false, 10}, {99, false, 0}, {0, true, 60}}) {
        game->Get<IPlayerCommonStatsProfile>().SetFailCount(hotel, losses);
        if (isDoubled)
            game->Get<WalletController>().Payroll({{"Branch[Core]_Hotel[" + hotel + "]_BattlePassDoubleScoreBonus", 1}}, {"test"});
        EXPECT_EQ(levels.PendingScore(), worth) << losses << " losses";
    }
    Play(true);
    EXPECT_EQ(levels.LastLevelScore(), 60);
    Play(false);
    EXPECT_EQ(levels.LastLevelScore(), 0);
}

TEST_F(Season, FollowsAFreePresentByOneForAnAd) {
    Model().HandleScoreEarned(30, {"test"});
    // Enough points alone do not open the bonus row. The free present of the same mark has to be
    // taken first, and only then does the ad count.
    EXPECT_EQ(Model().State(1, PassLine::Bonus), PassState::Locked);
    EXPECT_TRUE(Model().Claim(1, PassLine::Free));
    EXPECT_EQ(Model().State(1, PassLine::Bonus), PassState::NeedsAd);
    game->Run(4);   // the first film has come
    const int crystals = game->Crystals();
    // The task is kept so that its end can be checked: the present is paid within the nine seconds
    // that the film is given.
    Task<bool> watching = game->Get<BattlePassRewardsByAdsController>().ShowAdForReceivedReward(1, PassLine::Bonus);
    game->Run(9);
    EXPECT_TRUE(watching.IsDone());
    EXPECT_EQ(game->Crystals(), crystals + 5);
    EXPECT_EQ(Model().State(1, PassLine::Bonus), PassState::Taken);
}

TEST_F(Season, PlaysOnItsRoadWhatHasChangedSinceThePlayerLooked) {
    Model().HandleAnnounceShown();
    WindowManager& windows = game->Get<WindowManager>();
    windows.ShowWindow<BattlePassWindow>("lobby");
    game->Run(2);
    const int crystals = game->Crystals();
    Model().HandleScoreEarned(75, {"test"});
    game->Run(0.3);
    EXPECT_FALSE(TapByName(game->Get<Scenes>().Stage(), "takeButton")) << "the road moves";
    windows.CurrentWindow()->Hide(true);   // in the middle of it
    game->Run(1);
    // What was shown is kept when the window closes halfway, so the next opening goes on from
    // there and does not skip the rest.
    EXPECT_LT(Model().Shown().score, 75);
    windows.ShowWindow<BattlePassWindow>("lobby");
    game->Run(8);
    EXPECT_EQ(Model().Shown(), Model().Now());
    game->Tap("takeButton");
    game->Tap("takeButton");
    // 75 points reach all three marks, but the last has no free present. Two taps therefore take 1
    // and 2.
    EXPECT_EQ(game->Crystals(), crystals + 1 + 2);

    Model().HandleTicketPurchased({"test"});
    Model().HandleScoreEarned(30, {"test"});   // the last mark has come round again
    game->Run(0.5);
    game->Get<Pointer>().Down({960, 250});   // hurries it
    game->Get<Pointer>().Up({960, 250});
    game->Run(0.1);
    // The tap on the road brings the move to its end at once, well before it would have finished
    // by itself.
    EXPECT_EQ(Model().Shown(), Model().Now());
    for (int i = 0; i < 2; ++i) {
        game->Tap("takeButton");   // the chest
        EXPECT_FALSE(windows.CurrentWindow<BattlePassWindow>()) << "what was in it has a window of its own";
        windows.CurrentWindow()->Hide(true);
        game->Run(0.5);
    }
    // 105 points have reached the last mark at 60 and at 90, so its chest pays 100 twice. The paid
    // 10 and 20 are not taken here.
    EXPECT_EQ(game->Crystals(), crystals + 3 + 200);
}

// Comes first among the bases below, so the data and dates are set before the game is built and
// reads them.
struct EarlySeason {
    GivenData<BattlePassDataSet> data{Road()};
    GivenDates<BattlePassScheduleSet> dates{"season", TimeSpan::FromDays(28)};
};

struct SeasonInTheLobby : EarlySeason, StartedGame {
    SeasonInTheLobby() {
        CloseCalendar();
        while (!season.IsActive()) Frames(0.01);
        // The announcement counts as seen, so the start window does not stand in the way of the
        // taps.
        season.HandleAnnounceShown();
        Frames(1);
    }
    BattlePassModel& season = game.Get<BattlePassModel>();
    WindowManager& windows = game.Get<WindowManager>();
};

TEST_F(SeasonInTheLobby, CountsWhatFliesInAndPaysAtItsEndWhateverBecomesOfTheWindow) {
    auto isInvited = [&] { return !scenes.Kept().FindAll<TooltipBase>(false).empty(); };
    EXPECT_TRUE(TapByName(scenes.Stage(), "Bellboy"));
    Frames(3);
    EXPECT_FALSE(isInvited()) << "he is let finish";
    EXPECT_TRUE(TapByName(scenes.Stage(), "Bellboy"));
    Frames(5);
    EXPECT_TRUE(isInvited()) << "the first present waits";
    WalletController& wallet = game.Get<WalletController>();
    // Points that fly in are paid first and flown afterwards. The widget's own number follows when
    // they land, which is checked below.
    wallet.Payroll({{ItemIds::BattlePassScorePoints, 30}}, {"ads", "flying_ad"});
    EXPECT_TRUE(game.Get<ResourceFlyingController>().Launch(ItemIds::BattlePassScorePoints, 30, {900, 500}));
    Frames(3);
    EXPECT_EQ(game.Get<BattlePassPersistentDataProvider>().Data().lobbyWidgetLastScore, 30);

    windows.ShowWindow<AdditionalWindow>("test");
    Frames(1);
    // Pictures are saved only when the environment names a folder for them.
    if (const char* folder = std::getenv("SHOTS"))
        Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), std::string(folder) + "/lives.png");
    EXPECT_TRUE(TapByName(scenes.Stage(), "ticketButton"));   // it brings more lives
    Frames(1);
    EXPECT_TRUE(windows.IsWindowOpened<PurchaseBattlePassTicketWindow>());
    windows.HideAllWindows();
    Frames(1);

    const int crystals = wallet.GetItemCount(ItemIds::Crystals);
    // What is owed has to be read now, since the end of the season pays it and clears it.
    const int owed = season.Sum(PassState::Ready).GetCrystals();
    const std::string id = season.EventId();
    season.Scheduler().DebugTimeOverEvent();
    Frames(3);
    // The road may be open once more to show the last progress. Closing it lets the window with
    // the presents follow.
    if (!windows.IsWindowOpened<BonusesWindowController>()) windows.HideAllWindows();   // the road, once more
    Frames(3);
    ASSERT_TRUE(windows.IsWindowOpened<BonusesWindowController>());
    EXPECT_GT(owed, 0);
    // The money is in the wallet while the window still shows it. Closing the window must not pay
    // it a second time, as the same check after it proves.
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + owed);
    windows.HideAllWindows();
    Frames(1);
    EXPECT_EQ(wallet.GetItemCount(ItemIds::Crystals), crystals + owed);
    EXPECT_NE(season.EventId(), id);
}

TEST_F(SeasonInTheLobby, TellsAroundALevelWhatItBringsAndWhatALostOneCosts) {
    // True if a text in the current window reads exactly so. With no window open it is false.
    const auto says = [&](std::string_view words) {
        const Ref<WindowController> top = windows.CurrentWindow();
        if (const char* folder = std::getenv("SHOTS"); folder && top)
            Screen(false, 1280, 720).SaveScreenshot(scenes.Stage(), Format("{0}/season-{1}.png", folder, top->Kind().Name()));
        const std::vector<Ref<Text>> texts = top ? top->node->FindAll<Text>(false) : std::vector<Ref<Text>>();
        return std::ranges::any_of(texts, [&](const Ref<Text>& text) { return text->GetText() == words; });
    };
    const LevelInfo level{.LevelId = "0-0-000"};
    const CashData reward;
    // Only sends the events around a level, which is enough for the points. The real level is
    // played further down.
    const auto play = [&](bool isWon) {
        EventManager::Fire(Level_Started{level, LevelId(0, 0, 0)});
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = level, .WinReward = reward});
    };
    windows.ShowWindow<PlayWindow>("test");
    Frames(1);
    EXPECT_TRUE(says("+30"));
    windows.HideAllWindows();
    Frames(1);
    play(true);
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), level);
    Frames(6);
    EXPECT_TRUE(says("+30"));
    windows.HideAllWindows();
    Frames(1);
    play(false);
    windows.ShowWindow(windowType<RetryLevelWindow>, "test");
    Frames(1);
    // The lost level shows as a cost what its first attempt would have brought.
    EXPECT_TRUE(says("-30"));
    windows.HideAllWindows();
    Frames(1);

    ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
    while (progress.CurrentLevelId().level < 3) progress.CompleteLevel(true);
    Frames(1);
    windows.HideAllWindows();
    hotel->StartLevel();
    while (!LevelController::IsPlayingToGame()) Frames(1);
    // Running out of time is the quickest way to lose a real level.
    game.Get<ObjectivesController>().TimeObjective.EndNow();
    Frames(1);
    windows.HideAllWindows();   // the one that tells why
    const auto giveUp = [&] {
        Frames(3);
        EXPECT_TRUE(TapByName(scenes.Stage(), "HideButton"));
        Frames(2);
    };
    giveUp();
    EXPECT_TRUE(says("+10")) << "the next attempt brings less";
    windows.HideAllWindows();
    season.HandleTicketPurchased({"test"});   // now the last mark counts
    // 20 points past the mark at 30, with the 10 that the next attempt brings, fill the whole step
    // of 30 to the last mark.
    season.HandleScoreEarned(20, {"test"});
    windows.ShowWindow(windowType<SecondChanceWindow>, "test");
    giveUp();
    EXPECT_TRUE(says("30/30")) << "the next present is so near";
}

}
