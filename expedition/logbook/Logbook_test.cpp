/*
 * Prepares windows of the logbook as samples and tests the logbook from the earning of stamps to
 * the payment at the end. The samples bring the game's own expedition into a fitting state before
 * a window is shown. Most tests drive a LogbookPlayer, whose payments go through the wallet as in
 * the game; a second player on the same folder stands for a restart. The numbers expected here
 * come from the test island: marks, prices of lots and stamps of tasks have to fit together, so a
 * change there moves many of them.
 */
#include "engine/AtEnd.h"
#include "engine/LogRecorder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "expedition/TestIsland.h"
#include "expedition/lobby/ExpeditionWindows.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "expedition/logbook/ExpeditionBattlePassShops.h"
#include "expedition/logbook/ExpeditionBattlePassWindow.h"
#include "expedition/windows/TestIslandWindows.h"
#include "shop/OffersController.h"
#include "tests/LiveEvents.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The game's own, for a player who has not come so far.
void BeginLogbook() {
    DependenciesOfOptionalFeatures& needed = Inject();
    Expeditions& expeditions = Inject();
    needed.Prepare();
    expeditions.main.Start();
    // Started by hand if the regular start brought no expedition. The scheduler must be
    // initialised for that; if it isn't, the logbook stays inactive and the methods that fill it
    // return early.
    if (!expeditions.main.IsActive() && expeditions.main.Scheduler().IsInitialized())
        expeditions.main.Scheduler().DebugStartEvent("room_one");
}
void FillLogbook() {
    BeginLogbook();
    ExpeditionBattlePassController& logbooks = Inject();
    WalletController& wallet = Inject();
    if (!logbooks.IsActive()) return;
    // The sample can be opened again on the same state. Without this test the items and stamps
    // would be paid once more each time.
    if (logbooks.main.TotalTokenScore() == 0) {
        wallet.Payroll({{"grass", 45}, {"cloth", 30}, {"stick", 60}, {"rope", 2}}, {"test"});
        logbooks.main.quests.TakePoints(2);
        logbooks.main.AddTotalTokenScore(50, {"test"});
    }
    // Comes last, so that Now() already contains the stamps added above.
    logbooks.main.SetShown(logbooks.main.Now());
}
void FillChest() {
    BeginLogbook();
    ExpeditionBattlePassController& logbooks = Inject();
    if (!logbooks.IsActive()) return;
    logbooks.main.SetIsTicketPurchased(true, {"test"});
    // Reaches at least 400 whatever was there: 52 stamps become 452. That is beyond the 380 with
    // which the test of the expedition's end gets its first chest.
    if (logbooks.main.TotalTokenScore() < 400) logbooks.main.AddTotalTokenScore(400, {"test"});
    logbooks.main.SetShown(logbooks.main.Now());
}
const PreparedSample<ExpeditionBattlePassWindow> tasks("", &FillLogbook, ExpeditionBattlePassTab::Tasks),
    presents("presents", &FillLogbook, ExpeditionBattlePassTab::Rewards), chest("chest", &FillChest, ExpeditionBattlePassTab::Rewards);
const PreparedSample<ExpeditionBattlePassTicketShopWindow> ticket("", &BeginLogbook);
const PreparedSample<ExpeditionBattlePassTokenShopWindow> shop("", &FillLogbook);
const PreparedSample<ExpeditionBattlePassMainInfoWindow> info("", &BeginLogbook);

/// Its time is over, and much waits.
const PreparedSample<ExpeditionOverWindow> over(
    "with-presents",
    [] {
        FillChest();
        Expeditions& expeditions = Inject();
        // The time is ended by hand only for an expedition that is running and whose time isn't
        // over yet, so the sample can be prepared repeatedly.
        if (expeditions.main.IsActive() && !expeditions.main.IsTimeOver()) expeditions.main.Scheduler().DebugTimeOverEvent();
    },
    "RoomOne");

/// Somebody on an island with a logbook.
struct LogbookPlayer : IslandPlayer {
    explicit LogbookPlayer(const std::string& saves, const std::string& logbook = R"({"Enabled": true})")
        : IslandPlayer(saves, R"({"enabled": true})", logbook) {}
    ExpeditionBattlePassController& Logbooks() { return game.Get<ExpeditionBattlePassController>(); }
    ExpeditionBattlePassModel& Book() { return Logbooks().main; }
    // Paid under the plain id, so the stamps go to the logbook in play. That needn't be the main
    // one, which Book() returns.
    void Earn(int stamps) { Pay({{ItemIds::ExpeditionBattlePassToken, stamps}}); }
    void PassTheEnd() {
        // Fourteen days and ten seconds, just past the end of the main expedition. The refresh
        // makes the scheduler notice it at once.
        Pass(14 * 86400 + 10);
        Main().Scheduler().ForceRefresh();
    }
};

}

TEST(Logbook, TasksOfTheIslandEarnStamps) {
    TemporaryFolder folder;
    LogbookPlayer player(folder / "");
    ExpeditionBattlePassQuestModel& quests = player.Book().quests;
    EXPECT_TRUE(player.Here().story.Tasks().empty()) << "these stand in the logbook";
    player.Pay({{"grass", 70}, {"cloth", 8}});
    const auto find = [&](std::uint64_t id) {
        // The list is kept in a variable because the iterator points into it; the task is returned
        // as a copy. The id has to exist.
        const auto all = quests.All();
        return *std::ranges::find(all, id, [](const IslandTasks::Task& each) { return each.task->Id; });
    };
    EXPECT_EQ(find(1).done, 2);
    EXPECT_EQ(find(1).step->now, 70) << "it goes on counting";
    // One call collects one finished step. Task 1 has two of them, so it pays 6, then 8, then 0,
    // which makes the 14 below.
    EXPECT_EQ(quests.TakePoints(1), 6);
    EXPECT_EQ(quests.TakePoints(1), 8);
    EXPECT_EQ(quests.TakePoints(1), 0);
    // The step of a task for ticket holders is counted as done without the ticket; only its stamps
    // are held back. After the ticket its 20 join the 14, which gives 34.
    EXPECT_EQ(find(21).done, 1);
    EXPECT_EQ(quests.TakePoints(21), 0) << "only for ticket holders";
    EXPECT_EQ(player.Book().TotalTokenScore(), 14);
    player.Pay({{ItemIds::ExpeditionBattlePassTicket, 1}});
    EXPECT_EQ(quests.TakePoints(21), 20);
    EXPECT_EQ(player.Count(ItemIds::ExpeditionBattlePassToken), 34);
}

TEST(Logbook, WhatWasReachedStaysAlsoWhenItsStampsAreSpent) {
    TemporaryFolder folder;
    {
        LogbookPlayer player(folder / "");
        // 26 stamps reach two marks. The first lot costs 20 and leaves 6, which is too little for
        // the second mark's target if reached marks were worked out anew from the score.
        player.Earn(26);
        const auto lots = player.Logbooks().CurrentLotDatas();
        ASSERT_EQ(lots.size(), 2u);
        EXPECT_FALSE(player.Logbooks().TryBuyLot(lots[1])) << "it costs 50";
        EXPECT_TRUE(player.Logbooks().TryBuyLot(lots[0]));
        EXPECT_EQ(player.Count(ItemIds::ExpeditionBattlePassToken), 6);
        player.Play(1.5);
    }
    // Loads what the first player left behind, so the two reached marks must have been saved apart
    // from the score of 6.
    LogbookPlayer player(folder / "");
    ExpeditionBattlePassModel& book = player.Book();
    const int crystals = player.Count(ItemIds::Crystals);
    EXPECT_EQ(book.Count(PassState::Ready), 2);
    EXPECT_TRUE(book.Claim(0, PassLine::Free));
    {
        LogRecorder log;
        EXPECT_FALSE(book.Claim(0, PassLine::Free)) << "a second quick tap";
        EXPECT_FALSE(book.Claim(0, PassLine::Paid)) << "without a ticket";
        EXPECT_FALSE(book.Claim(2, PassLine::Free)) << "not reached";
    }
    EXPECT_TRUE(book.Claim(1, PassLine::Free));
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals + 2);
    // 6 and 38 make 44, one short of the third mark at 45. The 20 stamps that were spent don't
    // count towards it, although 64 have been earned in all.
    player.Earn(38);
    EXPECT_EQ(book.ReachedMarks(), 2) << "what was spent has to come in again";
    player.Earn(1);
    EXPECT_EQ(book.ReachedMarks(), 3);
}

TEST(Logbook, LeadsOnAlsoWhenTooManyStampsWereSpent) {
    TemporaryFolder folder;
    LogbookPlayer player(folder / "");
    ExpeditionBattlePassQuestModel& quests = player.Book().quests;
    const auto lots = player.Logbooks().CurrentLotDatas();
    // Does the tasks one after the other and spends the stamps on the first lot whenever they
    // suffice, so the score stays low while the work runs out. Tasks for ticket holders are
    // skipped, as there is no ticket.
    for (IslandTasks::Task each : quests.All()) {
        if (!quests.IsQuestUnlocked(each)) continue;
        EXPECT_FALSE(player.Book().IsLineCompleted());
        // The task is a copy, so its counter is raised here by hand, once for each step that is
        // finished in the model.
        for (; each.done < int(each.task->Steps.size()); ++each.done) quests.DebugFinishStep(each);
        while (quests.TakePoints(each.task->Id) > 0) {}
        while (player.wallet.CanAfford(lots[0].price)) ASSERT_TRUE(player.Logbooks().TryBuyLot(lots[0]));
    }
    // Both hold together: marks are still missing, but no task is left that could bring stamps.
    // The line counts as completed then, or the player could not go on.
    EXPECT_LT(player.Book().ReachedMarks(), player.Book().LineCount());
    EXPECT_TRUE(player.Book().IsLineCompleted());
}

TEST(Logbook, PaysAllThatWaitsWhenTheExpeditionEnds) {
    TemporaryFolder folder;
    LogbookPlayer player(folder / "");
    player.Pay({{ItemIds::ExpeditionBattlePassTicket, 1}});
    // 374 stamps, and the task of 6 makes 380: 280 for the line and 100 for the first chest. If
    // the uncollected task were forgotten at the end, the chest would be missing.
    player.Earn(280 + 100 - 6);
    player.Pay({{"grass", 20}});   // a task of 6 stamps, which nobody has collected
    player.PassTheEnd();
    // Counted after the end and before the payment, so the differences below are what pay()
    // brings.
    const int crystals = player.Count(ItemIds::Crystals), energy = player.Count(ItemIds::ExpeditionEnergy);
    const std::optional<OwedReward> owed = player.Main().Owed();
    ASSERT_TRUE(owed);
    owed->pay();
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals + 9 + 75 + 5) << "free ones, golden ones and the chest";
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), energy + 55) << "all islands share it";
    EXPECT_FALSE(player.Logbooks().IsActive());
    // The logbook is no longer active, so a price in stamps must be refused instead of passing as
    // one that costs nothing.
    EXPECT_FALSE(player.wallet.CanAfford({{ItemIds::ExpeditionBattlePassToken, 1}})) << "nothing is for nothing";
}

TEST(Logbook, WhoPaysHisTicketAfterTheEndStillGetsWhatItBrings) {
    TemporaryFolder folder;
    {
        LogbookPlayer player(folder / "");
        player.Earn(26);
        const OfferPtr ticket = player.game.Get<OffersController>().GetOfferById("RoomOneTicket");
        const Task<bool> buying = player.game.Get<PurchasesController>().InitiatePurchase(ticket, {"test"});
        player.Play(1);
        Node& stage = player.game.Get<Scenes>().Stage();
        // Arranged by hand so that the button has its place before it is tapped by name.
        Layout::Arrange(stage, {0, 0, 1920, 1080});
        EXPECT_TRUE(TapByName(stage, "laterButton"));
        player.Play(2);
        // The purchase is begun but not paid when this player goes. It has to survive in the saves
        // until the next start.
        EXPECT_FALSE(player.Book().HasTicket());
    }
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(15));
    LogbookPlayer player(folder / "");
    player.Play(3);
    // The purchase has been paid during the three seconds before this. What is still owed are the
    // 2 free crystals of the two marks and the 10 golden ones that the late ticket opens.
    const int crystals = player.Count(ItemIds::Crystals);
    const std::optional<OwedReward> owed = player.Main().Owed();
    ASSERT_TRUE(owed);
    owed->pay();
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals + 2 + 10);
}

TEST(Logbook, ATicketThatIsPaidLateIsForTheNextOne) {
    TemporaryFolder folder;
    LogbookPlayer player(folder / "");
    OffersController& offers = player.game.Get<OffersController>();
    // Read while the expedition still runs and paid after its end, when no logbook is active to
    // take it.
    const CashData ticket = offers.Reward(*offers.GetOfferById("RoomOneTicket"));
    player.PassTheEnd();
    player.Play(1.5);
    ASSERT_FALSE(player.Logbooks().IsActive());
    player.Pay(ticket);
    player.Earn(12);
    EXPECT_FALSE(player.Book().HasTicket());
    // Clearing the saved events lets the expedition begin anew. The ticket and the 12 stamps that
    // waited go to this run; the second clearing below shows that they are not handed out again.
    player.Main().ClearSavedEventsData();
    player.Play(1.5);
    ASSERT_TRUE(player.Logbooks().IsActive());
    EXPECT_TRUE(player.Book().HasTicket());
    EXPECT_EQ(player.Book().TotalTokenScore(), 12);
    player.Main().ClearSavedEventsData();
    player.Play(1.5);
    EXPECT_FALSE(player.Book().HasTicket()) << "once";
}

TEST(Logbook, WhatIsPaidLateArrivesInTheLogbookForWhichItWasBought) {
    const struct {
        std::string offer, type;
        bool isRestarted, isOver = false;
    } cases[] = {{"SandbankTicket", "Temporary", true},
                 {"SandbankTicket", "Temporary", false},
                 {"SandbankTicket", "Temporary", true, true},
                 {"RoomOneTicket", "Default", true},
                 {"RoomOneTicket", "Default", false}};
    for (const auto& [offerId, type, isRestarted, isOver] : cases) {
        SCOPED_TRACE(Format("{0}, restarted: {1}, its island is over: {2}", offerId, isRestarted, isOver));
        TemporaryFolder folder;
        // Structured bindings are captured under their own names, as not every compiler takes them
        // through the default capture.
        const auto check = [&, &type = type, &isOver = isOver](LogbookPlayer& player) {
            ExpeditionBattlePassController& logbooks = player.Logbooks();
            ASSERT_TRUE(logbooks.main.IsActive());
            ASSERT_NE(logbooks.temporary.IsActive(), isOver);
            // A late purchase for the sandbank falls to the main logbook if the sandbank is over.
            // Otherwise it belongs to the logbook of its type, and the other one must get nothing.
            ExpeditionBattlePassModel& wanted = isOver ? logbooks.main : *logbooks.OfType(type);
            ExpeditionBattlePassModel& other = &wanted == &logbooks.main ? logbooks.temporary : logbooks.main;
            EXPECT_TRUE(wanted.HasTicket());
            EXPECT_FALSE(other.HasTicket());
            EXPECT_EQ(wanted.TotalTokenScore(), 12);
            EXPECT_EQ(other.TotalTokenScore(), 0);
        };
        {
            LogbookPlayer player(folder / "");
            player.game.Get<TemporaryExpedition>().Scheduler().DebugStartEvent("sandbank");
            // A copy, so that the 12 stamps added here don't change the offer that the controller
            // keeps.
            auto offer = std::make_shared<Offer>(*player.game.Get<OffersController>().GetOfferById(offerId));
            offer->DefaultReward.Add(Format("ExpeditionType[{0}]_{1}", type, ItemIds::ExpeditionBattlePassToken), 12);
            const Task<bool> buying = player.game.Get<PurchasesController>().InitiatePurchase(offer, {"test"});
            player.Play(1);
            Node& stage = player.game.Get<Scenes>().Stage();
            Layout::Arrange(stage, {0, 0, 1920, 1080});
            ASSERT_TRUE(TapByName(stage, "laterButton"));
            if (isOver) {
                player.Pass(4 * 86400);
                player.game.Get<TemporaryExpedition>().Scheduler().DebugEndEvent();
            }
            // With a restart, two seconds are short enough for the purchase to be still open when
            // the player goes. Without one, ten seconds let it be paid in the same game.
            player.Play(isRestarted ? 2 : 10);
            if (!isRestarted) check(player);
        }
        if (!isRestarted) continue;
        // The clock is moved for the second game too, so that it also starts after the sandbank's
        // four days.
        if (isOver) Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(4));
        LogbookPlayer player(folder / "");
        player.Play(3);
        check(player);
    }
}

TEST(Logbook, ATicketThatWouldBringNothingAnyMoreIsForAnotherIsland) {
    TemporaryFolder folder;
    LogbookPlayer player(folder / "");
    TemporaryExpedition& sandbank = player.game.Get<TemporaryExpedition>();
    sandbank.Scheduler().DebugStartEvent("sandbank");
    sandbank.SetFlag(Expedition::SceneViewedFlag, true);
    player.Pass(4 * 86400);
    // Unlike an island that has ended, this one is still active, so the type does find its
    // logbook. It is the receiving of the ticket that has to send it on to the main one.
    ASSERT_TRUE(player.Logbooks().temporary.IsActive() && sandbank.IsTimeOver());
    player.Pay({{Format("ExpeditionType[Temporary]_{0}", ItemIds::ExpeditionBattlePassTicket), 1}});
    EXPECT_TRUE(player.Book().HasTicket());
    EXPECT_FALSE(player.Logbooks().temporary.HasTicket());
}

TEST(Logbook, DrawsItsPresentsOnceAlsoForWhoVisitsAnotherIsland) {
    TemporaryFolder folder;
    SecondIsland second;
    LogbookPlayer player(folder / "");
    // The config belongs to the game and is shared, so it is changed in place and put back when
    // the test leaves, also if an expectation fails.
    auto& config = const_cast<ExpeditionBattlePassConfig&>(*player.Book().CurrentBattlePassConfig());
    const ExpeditionBattlePassConfig before = config;
    AtEnd restore([&] { config = before; });
    RandomRewardConfig chance{.id = "any", .items = {{.itemsCount = 1}}};
    // Fifty different amounts make it unlikely that a second draw gives the same sum, so an equal
    // sum at the end means that nothing was drawn again.
    for (int amount = 1; amount <= 50; ++amount) chance.items[0].rewardGroup.items.push_back({"RocketBooster", amount, true});
    config.RandomRewards = {chance};
    for (BattlePassMilestonesItem& mark : config.Milestones) mark.RandomFreeReward = "any";
    player.Book().Open();
    player.Earn(26);
    const CashData waits = player.Book().Sum(PassState::Ready);

    Scenes& scenes = player.game.Get<Scenes>();
    const Task<Ref<Node>> opening = scenes.Load("Consent", false);
    player.Play(0.3);
    // A loaded scene with the name of the temporary island's skin puts that island in play. Its
    // score is 0, and the 11 stamps go there, not to the main logbook's 26.
    scenes.Find("Consent")->name = player.Logbooks().temporary.expedition.SkinId();
    EXPECT_EQ(player.Count(ItemIds::ExpeditionBattlePassToken), 0);
    player.Earn(11);
    EXPECT_EQ(player.Logbooks().InPlay().Count(PassState::Ready), 1);
    scenes.Unload(player.Logbooks().temporary.expedition.SkinId());
    EXPECT_EQ(player.Count(ItemIds::ExpeditionBattlePassToken), 26);
    EXPECT_EQ(player.Book().Sum(PassState::Ready), waits);
}

TEST(Logbook, ForgetsNothingUntilItIsSwitchedOff) {
    TemporaryFolder folder;
    {
        LogbookPlayer player(folder / "");
        player.Earn(12);
        player.Play(1.5);
    }
    {
        LogbookPlayer player(folder / "", "");
        EXPECT_FALSE(player.Logbooks().IsActive());
        player.Play(1.5);
    }
    LogbookPlayer player(folder / "", R"({"Enabled": false})");
    // Switched off, the logbook leaves the saved expedition, and the tasks stand on the island
    // again, where the first test finds none.
    EXPECT_FALSE(player.Main().Current().battlePass);
    EXPECT_FALSE(player.Here().story.Tasks().empty());
}

TEST_F(IslandGuest, CollectsStampsAndThenEachPresentOnce) {
    Pay({{"grass", 45}});
    Frames(0.5);
    Shoot("logbook-island");
    Tap("logbookButton");
    Frames(1.5);
    Shoot("logbook-tasks");
    Tap("collectButton");
    Frames(0.3);
    Shoot("logbook-stamps");
    EXPECT_EQ(Count(ItemIds::ExpeditionBattlePassToken), 6);
    // 6 and 20 make 26, which reaches two marks with 2 crystals together, as in the test of spent
    // stamps.
    Pay({{ItemIds::ExpeditionBattlePassToken, 20}});
    const int crystals = Count(ItemIds::Crystals);
    Tap("rewardsTab");
    Frames(1);
    Shoot("logbook-goes-on");
    Frames(5);
    Shoot("logbook-lesson");
    Pointer& pointer = game.Get<Pointer>();
    // Pressed and released at the same point, away from the buttons. A lesson that waits for a tap
    // anywhere goes on with it.
    pointer.Down({960, 900});
    pointer.Up({960, 900});
    Frames(1);
    Shoot("logbook-presents");
    Tap("takeButton");
    // Taps again without waiting in between. Wherever the second tap lands, the two marks must
    // bring their 2 crystals once and leave nothing ready.
    TapByName(scenes.Stage(), "takeButton");
    Frames(1);
    EXPECT_EQ(Count(ItemIds::Crystals), crystals + 2);
    EXPECT_EQ(game.Get<ExpeditionBattlePassController>().main.Count(PassState::Ready), 0);
    Pay({{ItemIds::ExpeditionBattlePassTicket, 1}, {ItemIds::ExpeditionBattlePassToken, 400}});
    Frames(4);
    Shoot("logbook-ticket");
    Frames(12);
    Shoot("logbook-chest");
    Tap("tasksTab");
    Frames(0.5);
    const Ref<ExpeditionBattlePassQuestsView> shown = windows.CurrentWindow()->node->Find<ExpeditionBattlePassQuestsView>();
    EXPECT_TRUE(TapButton(scenes.Stage(), *shown->Find(1)->node->FindNode("lookUpButton")->Get<Button>()));
    Frames(1);
    EXPECT_FALSE(windows.CurrentWindow<ExpeditionBattlePassWindow>()) << "the camera shows where the work is";
}

TEST(Logbook, ItsChestCostsAndBringsMoreEachTime) {
    ExpeditionBattlePassConfig config;
    config.Settings = {.FirstChestScore = 100, .PowAwards = 150, .PowChestScore = 120};
    // The targets fit 100 * (n + 1) ^ 1.2, rounded to tens: for n = 1 that is 229.7, so 230. The
    // amounts fit 10 * (n + 1) ^ 1.5, rounded to whole numbers: for n = 1 that is 28.3, so 28. The
    // settings hold the exponents in hundredths.
    const int targets[] = {100, 230, 370, 530, 690, 860}, amounts[] = {10, 28, 52, 80, 112};
    for (int n = 0; n < int(std::size(targets)); ++n) EXPECT_EQ(config.ChestTarget(n), targets[n]);
    for (int n = 0; n < int(std::size(amounts)); ++n) EXPECT_EQ(config.GrownAmount(10, n), amounts[n]);

    config.Milestones = {{.MilestoneNumber = 1, .TargetScore = 10}, {.MilestoneNumber = 2, .TargetScore = 20}};
    config.CycledChestMilestones = {{}};
    // The config must pass as it is. Otherwise the mistakes below would prove nothing, since each
    // is made in a fresh copy of it.
    config.Check();
    // In turn: no marks, a target that doesn't rise, a gap in the numbers, a first chest of 4,
    // which rounded to tens would cost 0, and an exponent of 0, with which chests would stop
    // getting dearer.
    const std::function<void(ExpeditionBattlePassConfig&)> mistakes[] = {
        [](auto& wrong) { wrong.Milestones.clear(); }, [](auto& wrong) { wrong.Milestones[1].TargetScore = 10; },
        [](auto& wrong) { wrong.Milestones[1].MilestoneNumber = 3; }, [](auto& wrong) { wrong.Settings.FirstChestScore = 4; },
        [](auto& wrong) { wrong.Settings.PowChestScore = 0; }};
    for (const auto& mistake : mistakes) {
        ExpeditionBattlePassConfig wrong = config;
        mistake(wrong);
        EXPECT_THROW(wrong.Check(), std::runtime_error);
    }
}

}
