/*
 * Tests the race on two levels. GrandPrixTest runs the game without a screen and fires the events
 * of a level by hand, to check scores, stars, tickets, rewards and the change of saves.
 * GrandPrixInLobby starts the game with its scenes and taps through windows, lessons and real
 * levels. Both set the clock to the first day of a race and move it on where the race has to end.
 * Two plain tests check how config variants are merged and whether the yearly schedule agrees with
 * the tournament rounds.
 */
#include "content/ContentFixture.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/settings/IAgreement.h"
#include "debug/bot/MenuAutoBot.h"
#include "engine/draw/Screen.h"
#include "engine/file/TemporaryFolder.h"
#include "events/grandprix/GrandPrixConfigDataSet.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixScoreObserver.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "events/grandprix/GrandPrixWindows.h"
#include "messages/GrandPrixData.h"
#include "meta/lessons/TutorScreen.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/rewards/OwedRewards.h"
#include "people/profile/ProfileController.h"
#include "platform/client/ServerSettingsService.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "tournaments/state/TestTournament.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentRounds.h"
#include "ui/scenes/HotelDownloadPopup.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

class AdditionalWindow;
class PlayWindow;

namespace {

// The samples give a name, for the boards a preparation, and at the end the argument for the
// window's Setup.
const PreparedSample<GrandPrixTournamentWindow> running(
    "", [] { BeginTestTournament(TournamentMode::GrandPrix); }, std::string("test-Progress"));
const PreparedSample<GrandPrixTournamentWindow> over(
    "over", [] { BeginTestTournament(TournamentMode::GrandPrix, TournamentStatus::Completed); }, std::string("test-Completed"));
// Stars count from 0, so 1 opens the page of the second.
const WindowSample<GrandPrixCorvelUpgradeWindow> secondStar("", 1);

/// The first day of the year's first race.
struct RaceDay {
    RaceDay() { Clock::SetUtcNow(DateTime(2027, 1, 28, 12)); }
    ~RaceDay() { Clock::SetUtcNow(before); }
    // Members are initialised before the constructor's body runs, so this still catches the time
    // from before the change.
    const DateTime before = Clock::UtcNow();
    // The lesson test below needs GrandPrixTutorial2 and GrandPrixTutorial3 from this list to come
    // up.
    QuietLobby quiet{{"LevelStarter", "PlayButtonAnimationActivity", "GrandPrixTutorial2", "GrandPrixTutorial3", "GrandPrixAddTableScore",
                      "GrandPrixShowChestWinsReward", "GrandPrixTournamentActivityGenerator", "LeaveEventHotelActivity",
                      "ShowCutSceneWindowActivityGenerator"}};
};

// RaceDay has to be the first base: the clock is then set before the game starts, and is put back
// only after the game is gone.
struct GrandPrixInLobby : RaceDay, StartedGame {
    GrandPrixInLobby() {
        game.Get<ServerSettingsService>().UseServer("");
        game.Get<IAgreement>().ReportAccepted(false);
        game.Get<ProfileController>().SetUserName("Ada", false);
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 20});
        // Ten rounds of 0.2 seconds give the game two seconds to get its optional features ready,
        // and each round asks for them again.
        for (int i = 0; i < 10; ++i) game.Get<DependenciesOfOptionalFeatures>().Prepare(), Frames(0.2);
    }
    void Shoot(const std::string& name) {
        // Pictures are saved only if SHOTS names a folder. Otherwise this does nothing, and the
        // tests run the same.
        if (const char* shots = std::getenv("SHOTS"))
            Screen(false, 1920, 1080).SaveScreenshot(scenes.Stage(), std::string(shots) + "/" + name + ".png");
    }
};

/// A race without a screen.
struct GrandPrixTest : RaceDay, testing::Test {
    GrandPrixTest() {
        // Has to come before Start, so that the game keeps its save in the temporary folder.
        Folders::SetPersistent(folder / "");
        Start();
        Progress()["Core"]->DebugSetLevel({0, 0, 20});
        GoOn();
        game->Get<GrandPrixHotel>().Enter();
        // No scene does the switch here, so the progress of the race is chosen by hand.
        // CurrentProgress means the race from now on.
        Progress().SwitchProgressStrategy("GrandPrix");
    }
    // The old game is destroyed before the new one is built on the same folder, so a second call
    // acts as a restart from the save. References fetched from the old game are dead afterwards.
    void Start() {
        game.reset();
        game.emplace();
    }
    // Moves the clock first, if a time is given, then lets the game notice it by gaining focus.
    // The 70 frames make a little more than a second, and background work is waited for before
    // each of them.
    void GoOn(std::optional<DateTime> to = {}) {
        if (to) Clock::SetUtcNow(*to);
        EventManager::Fire(State_AppFocus{true});
        for (int frame = 0; frame < 70; ++frame) Background::WaitForAll(), Loop::Frame(1 / 60.0);
    }
    // Fires what a real level would, in its order: prepare, start, the points of one order, end,
    // and out. Listeners see the points before they learn whether the level was won.
    void Play(int points, bool isWon) {
        const LevelInfo level{.LevelId = "1000-0-000", .IsGrandPrix = true};
        const CashData nothing;
        OrderReward order;
        order.Set(ObjectiveType::ScorePoints, points);
        EventManager::Fire(Level_Prepare());
        EventManager::Fire(Level_Started{level, LevelId(1000, 0, 0)});
        EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order, .LevelInfo = level});
        EventManager::Fire(Level_End{.Win = isWon, .LevelInfo = level, .WinReward = nothing});
        // Progress moves on after Level_End, so listeners to that event still find the level that
        // was played. A lost level leaves progress as it is.
        if (isWon) Progress().CurrentProgress().CompleteLevel(true);
        EventManager::Fire(Level_Out());
    }
    // These look the object up at each call, so they stay valid after Start, unlike a reference
    // that a test has kept.
    ProgressControllerFacade& Progress() { return game->Get<ProgressControllerFacade>(); }
    GrandPrixPersonalRewardsModel& Presents() { return game->Get<GrandPrixPersonalRewardsModel>(); }
    GrandPrixTicketsModel& Tickets() { return game->Get<GrandPrixTicketsModel>(); }

    // Declared before the game and so destroyed after it: the folder is still there while the game
    // shuts down.
    TemporaryFolder folder;
    std::optional<OneStart> game;
};

}

// Points count for the presents, won levels for the stars, and the test keeps the two apart: first
// a loss with many points, then wins, at last wins without points.
TEST_F(GrandPrixTest, PaysForWonLevelsAndFurnishesTheHouse) {
    GrandPrixStarProgress& stars = game->Get<GrandPrixStarProgress>();
    Play(100, false);
    EXPECT_EQ(Presents().GetScore(), 0) << "only a won level counts";
    EXPECT_EQ(game->Get<GrandPrixScoreObserver>().CurrentLevelScore(), 100);
    Play(35, true);
    EXPECT_EQ(Presents().GetScore(), 35);
    EXPECT_EQ(stars.Milestones().CurrentMilestone(), 0);
    // After the second win the wallet below holds 25. After the first it is half of that, 12.5,
    // cut to 12.
    EXPECT_EQ(stars.Milestones().CurrentPoints, 12) << "half of the way";
    game->Get<WalletController>().Payroll({{"GrandPrixScore", 5}}, {"test"});
    Play(40, true);
    // The 35 of the first win, 5 paid through the wallet and 40 of the second win.
    EXPECT_EQ(Presents().GetScore(), 80);
    EXPECT_EQ(stars.Milestones().CurrentMilestone(), 1);
    const auto& stations = *Progress().CurrentProgress().GetUpgrades(1000, 0);
    EXPECT_EQ(stations.Find("Reception")->tier, 1);
    EXPECT_EQ(game->Get<WalletController>().GetItemCount("CorvelStarPoints"), 25);

    PersonalRewardsModel& road = Presents();
    Presents().DebugSetScore(120);
    road.ReceiveAll();   // the pack for beginners
    // Remembered after the beginners' pack is taken and before the last stars are there, so the
    // comparison below shows what the full house changes.
    const CashData usual = road.GetPersonalReward(0);
    // Eight more levels take eight tickets, and the stock of five has already paid for one.
    Tickets().AddLives(10, {"test"});
    // No points at all: the stars have to come from the won levels alone.
    for (int level = 0; level < 8; ++level) Play(0, true);
    EXPECT_TRUE(stars.MaximalMilestoneReached());
    EXPECT_FALSE(road.GetPersonalReward(0) == usual) << "a whole house gets more";
}

// The first loss and the first win cost nothing, then each level takes one: 5, 5, 5, 4, 3.
TEST_F(GrandPrixTest, TakesATicketForEachLevelAndGivesTheFirstForFree) {
    EXPECT_EQ(IOwnLives::Here(), &Tickets());
    EXPECT_EQ(Tickets().GetLivesCount(), 5);
    Play(1, false);
    Play(1, true);
    EXPECT_EQ(Tickets().GetLivesCount(), 5) << "free until it is won";
    Play(1, true);
    Play(1, false);
    EXPECT_EQ(Tickets().GetLivesCount(), 3) << "won ones cost, too";
    // Fills the stock from 3 to its limit of 5. Both items are expected under their plain kinds,
    // as tickets and as an ordinary booster.
    game->Get<WalletController>().Payroll({{"GPOptionalGrandPrixTicket", 2}, {"GPOptionalOvertimeBooster", 3}}, {"test"});
    EXPECT_EQ(Tickets().GetLivesCount(), 5);
    EXPECT_EQ(game->Get<WalletController>().GetItemCount("OvertimeBooster"), 3);
    EXPECT_TRUE(Tickets().IsMaxLives());
    // Raises the limit from 5 to 7, so the same 5 tickets are no longer a full stock.
    game->Get<BuffController>().AddBuff(BuffName::GrandprixTicketsIncrease, 14 * 86400);
    EXPECT_FALSE(Tickets().IsMaxLives()) << "there is room for two more";
    // The restart happens with free room under the limit. The count has to come from the save and
    // not be filled up.
    Start();
    EXPECT_EQ(Tickets().GetLivesCount(), 5) << "a start brings none";
}

TEST_F(GrandPrixTest, PaysWhatIsOwedAndTakesItsBuffsOnlyWhenItIsOver) {
    BuffController* buffs = &game->Get<BuffController>();
    // Twenty days reach beyond the end of the race, so when the buff is gone at line's end of the
    // race below, it was taken away and did not just run out.
    buffs->AddBuff(BuffName::GrandprixTicketsIncrease, 20 * 86400);
    Play(25, true);
    Start();
    // Start has destroyed the old game, so the pointer has to be fetched again.
    buffs = &game->Get<BuffController>();
    GoOn();
    EXPECT_TRUE(buffs->IsBuffActive(BuffName::GrandprixTicketsIncrease)) << "bought for the whole race";
    // Noted before the race ends, so that the difference after paying is the owed reward alone.
    const int crystals = game->Crystals();
    // By this time the race is over, which the next check confirms before the buff and the debt
    // are looked at.
    GoOn(DateTime(2027, 2, 11, 1));
    EXPECT_FALSE(game->Get<GrandPrixServerDataModel>().IsInProgress());
    EXPECT_FALSE(buffs->IsBuffActive(BuffName::GrandprixTicketsIncrease));
    const std::optional<OwedReward> owed = OwedRewards::Find();
    // An assertion, because the next step dereferences the result and the test could not go on
    // without it.
    ASSERT_TRUE(owed);
    owed->pay();
    EXPECT_EQ(game->Crystals(), crystals + 2);
    GoOn();
    // Jumps into the next race of the year, which must not inherit the 25 points of the first.
    GoOn(DateTime(2027, 6, 3, 12));
    EXPECT_TRUE(game->Get<GrandPrixServerDataModel>().IsInProgress());
    EXPECT_EQ(Presents().GetScore(), 0) << "the next one begins anew";
}

TEST_F(GrandPrixTest, BelongsToItsSave) {
    // A copy and not a reference, so it still holds the fresh state after the levels below.
    const PlayerState before = game->Get<IStateProvider>().State();
    Play(50, true);
    // The first win has used up the free level, so this loss costs a ticket, and the check for 5
    // below has something to prove.
    Play(50, false);   // and takes a ticket
    game->Get<BuffController>().AddBuff(BuffName::GrandprixTicketsIncrease, 86400);
    EXPECT_EQ(Presents().GetScore(), 50);
    Task<bool> taking = game->Get<GameState>().TakeOver(before);
    // Taking over is a task that needs frames to finish. The second GoOn after it gives the models
    // time to follow the new state.
    GoOn();
    ASSERT_TRUE(taking.IsDone());
    GoOn();
    EXPECT_EQ(Presents().GetScore(), 0);
    EXPECT_TRUE(Presents().Waiting().IsEmpty());
    EXPECT_EQ(Tickets().GetLivesCount(), 5);
    EXPECT_FALSE(game->Get<BuffController>().IsBuffActive(BuffName::GrandprixTicketsIncrease));
    EXPECT_EQ(game->Get<GrandPrixStarProgress>().Milestones().CurrentPoints, 0);
    const auto board = game->Get<GrandPrixServerDataModel>().ActiveTournament();
    // Either there is no board for this save, or there is one on which the player is not
    // qualified. Both are right.
    EXPECT_TRUE(!board || !TournamentDataUtils::GetIsQualified(*board));
}

// Shows the rules of merging. A field that the variant leaves empty keeps its value, a count is
// replaced, and the price stays although the variant names another. Packs are matched by id: b is
// replaced, a stays and c is added.
TEST(GrandPrixConfig, TakesFromAVariantWhatThatNames) {
    const auto pack = [](std::string id, int points) { return PersonalRewardsPack{std::move(id), {{.winsRequirement = points}}}; };
    GrandPrixConfigDataSet usual, variant;
    usual.ticketsCooldownSeconds = {300, 600};
    usual.restoreTicketsCount = 5;
    usual.ticketPriceInCrystals = 6;
    usual.winsRewardsPackVariants = {pack("b", 1), pack("a", 1)};
    variant.restoreTicketsCount = 4;
    variant.ticketPriceInCrystals = 1;
    variant.winsRewardsPackVariants = {pack("c", 2), pack("b", 2)};
    usual.MergeWithOverriding(variant);
    EXPECT_EQ(usual.ticketsCooldownSeconds, (std::vector{300, 600}));
    EXPECT_EQ(usual.restoreTicketsCount, 4);
    EXPECT_EQ(usual.ticketPriceInCrystals, 6) << "prices stay";
    std::string packs;
    for (const PersonalRewardsPack& each : usual.winsRewardsPackVariants)
        packs += Format("{0}{1} ", each.packId, each.rewards[0].winsRequirement);
    // The packs come out ordered by id, though the usual config had b before a. The loop puts a
    // space after each, hence the one at the end.
    EXPECT_EQ(packs, "a1 b2 c2 ");
}

/// The house stands when the server counts.
TEST(GrandPrixYear, HasTheDatesOfItsTournament) {
    AutoLiveopsDataSet year;
    FromJson(ReadWhole(Folders::Assets() + "/Configs/AutoLiveopsDataSet.json").value(), year);
    const EventSchedule races = year.GetAllSchedules("GrandPrixScheduleSet", 2028);
    int count = 0;
    for (const LiveopsConfigData* race : races.GetSchedules(LevelId::MaxValue)) {
        // The round is looked up by the very second in which the race starts, so that second has
        // to belong to the round it opens and not to the one before.
        const TournamentRound round = TournamentRound::At(TournamentMode::GrandPrix, race->StartDateTimeUtc().UnixSeconds());
        EXPECT_EQ(round.begin, race->StartDateTimeUtc().UnixSeconds());
        EXPECT_EQ(round.end, race->EndDateTimeUtc().UnixSeconds());
        ++count;
    }
    // Guards the loop above, which would pass without a single check if the schedule were empty.
    EXPECT_GE(count, 8);
}

// Taps the announcement away and watches it fly, then leaves the hotel with an empty stock and
// lets one ticket return.
TEST_F(GrandPrixInLobby, IsAnnouncedAndTellsWhenTicketsHaveComeBack) {
    WindowManager& windows = game.Get<WindowManager>();
    Task<> announcement = windows.ShowWindowCoroutine<GrandPrixAnnouncementWindow>("test");
    Frames(2);
    Shoot("announcement");
    ASSERT_TRUE(TapByName(scenes.Stage(), "okButton"));
    // The flight takes half a second, so the picture shows it on its way. The second that follows
    // is more than the rest of it needs.
    Frames(0.35);
    Shoot("flight");
    Frames(1);
    EXPECT_TRUE(announcement.IsDone()) << "it has flown to its tile";

    GrandPrixHotel& hotel = game.Get<GrandPrixHotel>();
    GrandPrixTicketsModel& tickets = game.Get<GrandPrixTicketsModel>();
    hotel.Enter();
    Frames(8);
    ASSERT_TRUE(hotel.IsInside());
    // The stock must be empty before leaving, since the state at that moment is what HaveComeBack
    // compares with.
    tickets.AddLives(-5, {"test"});
    hotel.Leave();
    Frames(8);
    EXPECT_FALSE(hotel.HasPresents());
    // One ticket is enough: the state goes from Zero to Some, and the hotel reports that something
    // is waiting.
    tickets.AddLives(1, {"test"});
    Frames(2.5);
    Shoot("ticket");
    EXPECT_TRUE(hotel.HasPresents());
    EXPECT_EQ(log.errors, 0) << log.faults;
}

TEST_F(GrandPrixInLobby, SellsTicketsToTheAutomatedPlayerWhoHasNoCrystals) {
    GrandPrixTicketsModel& tickets = game.Get<GrandPrixTicketsModel>();
    WalletController& wallet = game.Get<WalletController>();
    game.Get<GrandPrixHotel>().Enter();
    Frames(8);
    tickets.ClearProfileData();
    tickets.AddLives(-5, {"test"});
    // Takes exactly what the wallet holds, so the bot has nothing to pay with at the start.
    wallet.Debit({{ItemIds::Crystals, wallet.Commons.CurrentCrystals()}}, {"test"});
    ASSERT_FALSE(tickets.CanStartLevel());
    SharedParams params;
    BotJournal journal;
    MenuAutoBot bot(params, journal);
    game.Get<WindowManager>().ShowWindow(windowType<AdditionalWindow>, "test");
    // Gives the bot up to ten seconds, half a second for each step, and stops as soon as a level
    // can be started.
    for (int i = 0; i < 20 && !tickets.CanStartLevel(); ++i, Frames(0.5)) bot.Update();
    EXPECT_TRUE(tickets.CanStartLevel());
    EXPECT_EQ(wallet.Commons.CurrentCrystals(), 0) << "he got what they cost";
}

TEST_F(GrandPrixInLobby, TeachesTicketsPointsAndGoals) {
    WindowManager& windows = game.Get<WindowManager>();
    SceneSingleton<TutorScreen> tutor;
    int shot = 0;
    EventRecorder events;
    events.Only<TutorialStep>();
    // Watches for twelve seconds and taps once in each of them while a lesson is shown. The marked
    // spot is tried first, and only if it cannot be tapped is the lesson itself clicked. Returns
    // the steps recorded meanwhile.
    const auto steps = [&] {   // those that he sees
        for (int i = 0; i < 12; ++i, Frames(1)) {
            if (!tutor || !tutor->IsShown()) continue;
            Shoot(Format("lesson-{0}", shot++));
            if (!TapByName(scenes.Stage(), "hole")) tutor->Click();
        }
        return events.Take();
    };
    game.Get<GrandPrixHotel>().Enter();
    EXPECT_EQ(steps(), "TutorialStep, TutorialStep") << "tickets, and the button";
    EXPECT_TRUE(windows.IsWindowOpened(windowType<PlayWindow>)) << "which he has pressed";
    windows.HideAllWindows();
    Frames(1);
    // The second lesson wants a level above 0 and a qualified player. This gives the level, and
    // the score on the next line goes towards the qualification.
    game.Get<ProgressControllerFacade>().CurrentProgress().CompleteLevel(true);
    game.Get<GrandPrixScoreObserver>().ApplyScore(20, {"test"});
    EXPECT_EQ(steps(), "TutorialStep, TutorialStep") << "presents, and the board";
    // The window was open before without its own lesson, because the level was still 0 then.
    windows.ShowWindow(windowType<PlayWindow>, "test");
    EXPECT_EQ(steps(), "TutorialStep") << "the goal";
}

TEST_F(GrandPrixInLobby, FetchesTheInnFirst) {
    const std::string content(200'000, 'r');
    // Adds a catalog with content that the inn needs and that has to be fetched first, so entering
    // leads to the question about the download.
    game.Get<Assets>().AddCatalog("remote", ContentFixture::CatalogOf({{"paddock", content}}, R"("HairpinInn": ["paddock"])"));
    GrandPrixHotel& hotel = game.Get<GrandPrixHotel>();
    hotel.Enter();
    // A second call while the first is under way. After one cancel no window may be left, which
    // IsFree checks below.
    hotel.Enter();
    Frames(3);
    EXPECT_TRUE(game.Get<WindowManager>().IsWindowOpened(windowType<BundleLocSwitchPopup>));
    Shoot("fetch");
    ASSERT_TRUE(TapByName(scenes.Stage(), "CancelButton"));
    Frames(3);
    EXPECT_TRUE(game.Get<WindowManager>().IsFree());
    EXPECT_FALSE(hotel.IsInside()) << "the player stays at home";
}

// The race ends while a level is being played. The level may be finished and its points count,
// then the hotel closes and the presents are paid.
TEST_F(GrandPrixInLobby, LetsALevelEndThatTheRaceDoesNotSee) {
    GrandPrixHotel& hotel = game.Get<GrandPrixHotel>();
    GrandPrixPersonalRewardsModel& presents = game.Get<GrandPrixPersonalRewardsModel>();
    hotel.Enter();
    hotel.Enter();
    Frames(8);
    ASSERT_TRUE(hotel.IsInside());
    // Noted before the level, to compare with after the player is home.
    const int crystals = game.Get<WalletController>().Commons.CurrentCrystals();
    Player player;
    Task<> playing = player.Play(1);
    Frames(25);
    ASSERT_TRUE(game.Get<LevelInPlay>().IsPlaying());
    // Moves the clock past the end of the race only once the level is surely running.
    Clock::SetUtcNow(DateTime(2027, 2, 11, 0, 30));
    // The score arrives when the level is won, so this waits for it, for at most 400 seconds of
    // game time.
    for (int second = 0; second < 400 && presents.GetScore() == 0; ++second) Frames(1);
    playing.Stop();
    EXPECT_GT(presents.GetScore(), 20) << "the evening counts for the presents";
    for (int second = 0; second < 40 && hotel.IsInside(); ++second) {
        Frames(1);
        // Which windows come, and in what order, is left open: each second all these buttons are
        // tried, and those that are not there are passed over.
        for (const char* button : {"continueButton", "getBtn", "okButton", "HideButton"}) TapByName(scenes.Stage(), button);
    }
    Shoot("after");
    EXPECT_FALSE(hotel.IsInside()) << "the inn has closed";
    for (int second = 0; second < 10; ++second) {
        Frames(1);
        for (const char* button : {"getBtn", "okButton", "HideButton"}) TapByName(scenes.Stage(), button);
    }
    EXPECT_GT(game.Get<WalletController>().Commons.CurrentCrystals(), crystals) << "what it has reached is paid";
    EXPECT_TRUE(presents.Waiting().IsEmpty());
    Shoot("after-home");
    EXPECT_EQ(log.errors, 0) << log.faults;
}

// Follows the whole way of a player: the door, the scene that tells who drives, a won level, the
// presents, and the prize once the race is over.
TEST_F(GrandPrixInLobby, LeadsFromTheTileThroughALevelToPresentsAndThePrize) {
    GrandPrixHotel& hotel = game.Get<GrandPrixHotel>();
    GrandPrixPersonalRewardsModel& presents = game.Get<GrandPrixPersonalRewardsModel>();
    WindowManager& windows = game.Get<WindowManager>();
    TapDoor(*this, "hairpin-inn");
    Frames(3);
    EXPECT_TRUE(windows.IsWindowOpened<GrandPrixCutSceneWindow>());
    Shoot("who-drives");
    // Closes one window after another until none is left, with a second between them for the next
    // to appear.
    for (; windows.CurrentWindow(); Frames(1)) windows.CurrentWindow()->BackgroundClicked();
    Frames(8);
    ASSERT_TRUE(hotel.IsInside()) << "the press meant the inn";
    Shoot("inn");
    Player player;
    Task<> playing = player.Play(1);
    for (int second = 0; second < 400 && presents.GetScore() == 0; ++second) {
        Frames(1);
        // Takes pictures at seconds 30, 70, 110 and so on, for as long as the level lasts.
        if (second % 40 == 30) Shoot(Format("level-{0}", second));
    }
    playing.Stop();
    EXPECT_GT(presents.GetScore(), 20);
    Frames(3);
    Shoot("won");
    TapByName(scenes.Stage(), "continueButton");
    for (int second = 0; second < 12; ++second) {
        Frames(1);
        // A lesson lies above the windows and is tapped first. A window is closed only when no
        // lesson could be tapped.
        if (!TapByName(scenes.Stage(), "tutor")) TapByName(scenes.Stage(), "HideButton");
    }
    Shoot("presents");
    EXPECT_TRUE(presents.Waiting().IsEmpty()) << "what was reached is paid before the player's eyes";
    EXPECT_TRUE(presents.Mania().IsActive());

    // Noted after the presents have been paid, so the gain below comes from the end of the race.
    const int crystals = game.Get<WalletController>().Commons.CurrentCrystals();
    Clock::SetUtcNow(DateTime(2027, 2, 11, 1));
    // Asks for the tournaments at once, so the test does not depend on when the controller would
    // next look by itself.
    game.Get<TournamentController>().Refresh();
    for (int second = 0; second < 10 && !windows.IsWindowOpened<GrandPrixTournamentWindow>(); ++second) Frames(1);
    Frames(3);
    Shoot("prize");
    EXPECT_TRUE(windows.IsWindowOpened<GrandPrixTournamentWindow>());
    // Checked before any button of the board is tapped: the prize is in the wallet while the
    // window is still open.
    EXPECT_GT(game.Get<WalletController>().Commons.CurrentCrystals(), crystals);
    for (int second = 0; second < 20 && hotel.IsInside(); ++second) {
        Frames(1);
        for (const char* button : {"getBtn", "okButton", "HideButton"}) TapByName(scenes.Stage(), button);
    }
    EXPECT_FALSE(hotel.IsInside()) << "the inn has closed";
    Shoot("home");
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
