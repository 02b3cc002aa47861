/*
 * Plays the event from its first likes to the payment at its end, first through its models alone
 * and then in a lobby with windows, lessons and levels. The first fixture sets the clock, gives
 * the event its dates and starts the game; tests then move the clock themselves and let the game
 * run, so that it notices. The second one fires the events of a won level instead of playing it,
 * and taps its way through whatever is shown. Both read wallet, tasks and score afterwards, so
 * amounts that a payment changes must be read before it.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/cards/CardCollectionsWindow.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverHotel.h"
#include "events/fashion/FashionFeverLevelWidgets.h"
#include "events/fashion/FashionFeverShopWindow.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "events/fashion/FashionFeverWindows.h"
#include "level/windows/PlayWindow.h"
#include "level/windows/WinWindow.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/TutorScreen.h"
#include "people/wardrobe/Wardrobe.h"
#include "shop/TestShop.h"
#include "shop/ads/AdsController.h"
#include "state/GameState.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BuffController.h"
#include "tests/LiveEvents.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// The game's own, for a player who has not come so far, with something of everything.
void BeginWeeks() {
    FashionFeverModel& weeks = Inject();
    FashionFeverDailyQuestsModel& tasks = Inject();
    // The samples share these models. A score above 0 means that the tasks were prepared before,
    // and doing it again would count and pay twice.
    if (!BeginNext(weeks) || weeks.Score() > 0) return;
    weeks.HandleAnnounceShown();
    // 300 likes are past the 240 that open the second hotel and short of the 500 for the third, so
    // the sample for hotel 2 finds it locked.
    weeks.HandleScoreEarned(300, {"test"});
    tasks.DebugTick();
    tasks.DebugCount(0, 0, 1);
    // Far more than the task asks, so that it is done and can be taken. Its slot then rests,
    // between two others that were only counted by one.
    tasks.DebugCount(0, 1, 1000);
    tasks.Take(0, 1);
    tasks.DebugCount(0, 2, 1);
}
const PreparedSample<FashionFeverTasksWindow> tasksOfTheDay("", &BeginWeeks, 0);
const PreparedSample<FashionFeverTasksWindow> lockedHotel("locked", &BeginWeeks, 2);
const PreparedSample<FashionFeverShopWindow> stall("", &BeginWeeks, FashionFeverShopTab::Costumes);
const PreparedSample<FashionFeverShopWindow> today("today", &BeginWeeks, FashionFeverShopTab::Other);
const PreparedSample<FashionFeverStartCutsceneWindow> story("", &BeginWeeks, 0, "FashionFever/Story/ThimbleHouse/Open");
const PreparedSample<FashionFeverWinCutsceneWindow> moth("", &BeginWeeks, 2, "FashionFever/Story/GrandVelvet/Chest");

/// Nine weeks of it: three occurrences, each after the other.
struct FashionWeeks : testing::Test {
    FashionWeeks() { Start(); }
    // Also called in the middle of a test, as a restart: what was saved has to be there again. Get
    // models from the game anew after it instead of keeping references from before.
    void Start() {
        StartAnew(game);
        game->Get<DependenciesOfOptionalFeatures>().Prepare();
        game->Run(1);
        Weeks().Start();   // its content is here
        game->Run(1.5);
    }
    FashionFeverModel& Weeks() { return game->Get<FashionFeverModel>(); }
    FashionFeverDailyQuestsModel& Tasks() { return game->Get<FashionFeverDailyQuestsModel>(); }
    int Thimbles() { return game->Get<WalletController>().GetItemCount("FashionFeverWechselCurrency"); }
    // Zero hours leave the clock alone but still fire the focus event and give the game its 1.5
    // seconds. Negative hours put the clock back.
    void PassHours(double hours) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(hours));
        EventManager::Fire(State_AppFocus{true});
        game->Run(1.5);
    }
    void Finish(int hotel, int slot) { Tasks().DebugCount(hotel, slot, 1000); }
    std::string Task(int hotel, int slot) {
        // A slot without a task gives an empty name, as those of a hotel that is still closed do.
        const FashionTask* task = Tasks().At(hotel, slot).task;
        return task ? task->configId : "";
    }
    /// What the lobby hands out, in one step.
    bool TakeOwed() {
        // One call pays at most one owed reward. Tests call it twice: the second must return
        // false, or something would be paid again.
        const std::optional<OwedReward> owed = OwedRewards::Find();
        if (owed) owed->pay();
        return owed.has_value();
    }

    // Members are built in the order they stand in, so the clock is at noon before the dates are
    // given, and the constructor's body starts the game last. Tests count on the twelve hours to
    // midnight: 13 hours pass it, 11.8 do not.
    struct Noon {
        Noon() { Clock::SetUtcNow(DateTime(2027, 2, 19, 12)); }
    } noon;
    GivenDates<FashionFeverScheduleSet> dates{"spring", TimeSpan::FromDays(21), 3};
    std::optional<TestShop> game;
};

}

TEST_F(FashionWeeks, OpenAHotelWithEachChest) {
    ASSERT_TRUE(Weeks().IsRunning());
    // Likes add up to 239, 240, 499, 500 and 800. Each hotel is checked one like before it opens
    // and exactly when it does, and the last case shows that there is no fourth.
    const struct { int likes, hotels; } cases[] = {{239, 1}, {1, 2}, {259, 2}, {1, 3}, {300, 3}};
    for (const auto& [likes, hotels] : cases) {
        Weeks().HandleScoreEarned(likes, {"test"});
        EXPECT_EQ(Weeks().OpenHotelsCount(), hotels) << Weeks().Score();
    }
    EXPECT_TRUE(Weeks().Receive(0));
    EXPECT_TRUE(Weeks().Receive(2)) << "in any order";
    EXPECT_TRUE(Weeks().IsActive()) << "who has won goes on with tasks and shop";
}

TEST_F(FashionWeeks, PayATaskOnceAndLetItsSlotRestUntilMidnight) {
    EXPECT_EQ(Task(0, 0), "spring_first");
    EXPECT_FALSE(Tasks().Exchange(0, 0)) << "the first one teaches";
    // Not done yet, so taking it gives an empty reward and changes nothing.
    EXPECT_TRUE(Tasks().Take(0, 1).IsEmpty());
    Finish(0, 1);
    const int pay = Tasks().RewardOf(0, 1).GetItemAmount("FashionFeverWechselCurrency");
    // Pay and name have to be read before Take, which puts another task into the slot.
    const std::string done = Task(0, 1);
    EXPECT_FALSE(Tasks().Exchange(0, 1)) << "its reward waits";
    EXPECT_FALSE(Tasks().Take(0, 1).IsEmpty());
    EXPECT_TRUE(Tasks().Take(0, 1).IsEmpty());
    EXPECT_EQ(Thimbles(), pay);
    EXPECT_NE(Task(0, 1), done);
    EXPECT_EQ(Tasks().At(0, 1).rest.TotalHours(), Tasks().TimeToMidnight().TotalHours());

    game->Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    const int crystals = game->Crystals();
    EXPECT_TRUE(Tasks().Wake(0, 1));
    EXPECT_FALSE(Tasks().Wake(0, 1));
    const std::string before = Task(0, 1);
    EXPECT_TRUE(Tasks().Exchange(0, 1));
    EXPECT_NE(Task(0, 1), before);
    // Waking costs 8 and exchanging 3. The second Wake was refused, so it must not have cost
    // anything.
    EXPECT_EQ(game->Crystals(), crystals - 8 - 3);
    Start();
    EXPECT_FALSE(Task(0, 1).empty());
    EXPECT_EQ(Task(1, 0), "") << "that hotel is not open yet";
}

/// A clock that was a year ahead keeps nobody waiting for a year.
TEST_F(FashionWeeks, LoseNothingAtMidnight) {
    Finish(0, 1);
    // Slots 0 and 1 are done but not taken, and slot 2 stays unfinished: midnight treats each of
    // them differently.
    Finish(0, 0);
    const int pay = Tasks().RewardOf(0, 1).GetItemAmount("FashionFeverWechselCurrency");
    const std::string open = Task(0, 2);
    // From noon to one in the morning. The unfinished task is replaced, the first one stays, and
    // slot 1 opens again while its reward is kept for the lobby.
    PassHours(13);
    EXPECT_EQ(Task(0, 0), "spring_first") << "it has something to teach, and waits";
    EXPECT_TRUE(Tasks().At(0, 0).isDue);
    EXPECT_NE(Task(0, 2), open);
    EXPECT_TRUE(Tasks().At(0, 1).IsOpen());
    Start();
    EXPECT_TRUE(TakeOwed());
    EXPECT_FALSE(TakeOwed());
    EXPECT_EQ(Thimbles(), pay);

    Finish(0, 1);
    PassHours(24 * 7);
    Tasks().Take(0, 1);
    PassHours(-24 * 7);
    EXPECT_LE(Tasks().At(0, 1).rest.TotalHours(), 24);
}

/// Also for the last one of the day, after which there are no more films.
TEST_F(FashionWeeks, WakeASlotForEachFilmThatWasWatched) {
    game->Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 18});
    game->Get<AdsController>().ShowAdvertisementMode(ShowAdMode::SkipAdCheat);
    EventManager::Fire(Game_MainMenuControllerEnabled());
    game->Run(4);   // the first film has come
    for (int slot = 0; slot < 3; ++slot) {
        Finish(0, slot);
        Tasks().Take(0, slot);
        // Asserted, not expected: without a film for this slot the rest of the loop would prove
        // nothing.
        ASSERT_TRUE(Tasks().CanWakeByAd(0, slot)) << slot;
        Tasks().WakeByAd(0, slot);
        game->Run(0.5);
        EXPECT_TRUE(Tasks().At(0, slot).IsOpen()) << slot;
    }
}

TEST_F(FashionWeeks, AddUpWhatMultiplies) {
    WalletController& wallet = game->Get<WalletController>();
    const CashData needle{{ItemIds::WechselBuffHard, 1}};
    // Measured before there is any buff. The lambda below asks for the reward anew at each call,
    // so both can be compared: if plain were 10, it would give 20 with the needle and 40 with the
    // free buff as well.
    const int plain = Tasks().RewardOf(0, 1).GetItemAmount("FashionFeverWechselCurrency");
    auto pay = [&](int slot = 1) { return Tasks().RewardOf(0, slot).GetItemAmount("FashionFeverWechselCurrency"); };
    wallet.Payroll(needle, {"test"});
    EXPECT_EQ(pay(), 2 * plain);
    game->Get<BuffController>().AddBuff(BuffName::FashionFeverWechselMultFree, 3600);
    EXPECT_EQ(pay(), 4 * plain) << "two and two";
    game->Get<BuffController>().RemoveBuff(BuffName::FashionFeverWechselMultFree);
    // The first needle is still at work. Another does not raise the factor but is kept until the
    // first is used up, which Take does below.
    wallet.Payroll(needle, {"test"});
    EXPECT_EQ(pay(), 2 * plain) << "the second one waits";
    Finish(0, 1);
    Tasks().Take(0, 1);
    EXPECT_EQ(Tasks().At(0, 1).factor.Multiplier, 2) << "for the next task";
    PassHours(0);
    Finish(0, 2);
    Tasks().Take(0, 2);
    EXPECT_EQ(Tasks().At(0, 2).factor.Multiplier, 2);
}

TEST_F(FashionWeeks, SellNoTaskThatMidnightTakesAway) {
    game->Get<WalletController>().Payroll({{ItemIds::Crystals, 100}}, {"test"});
    Finish(0, 1);
    Tasks().Take(0, 1);
    // Twelve minutes before midnight. There are crystals enough, so it is the time alone that
    // makes both calls refuse.
    PassHours(11.8);
    EXPECT_FALSE(Tasks().Wake(0, 1));
    EXPECT_FALSE(Tasks().Exchange(0, 2));
    // Now it is past midnight, and the new task in slot 2 has a whole day before it.
    PassHours(1);
    EXPECT_TRUE(Tasks().Exchange(0, 2));
}

/// Others never hear of them.
TEST_F(FashionWeeks, MakeRoomForTheNextWhenNobodyCame) {
    // Nobody has seen the announcement or earned a like. 22 days are one more than an occurrence
    // lasts, so the second is running by then, and the first leaves nothing to pay.
    const std::string first = Weeks().EventId();
    PassHours(24 * 22);
    EXPECT_TRUE(Weeks().IsRunning());
    EXPECT_NE(Weeks().EventId(), first);
    EXPECT_FALSE(TakeOwed());
}

TEST_F(FashionWeeks, PayForClothesAndFacesThatOneHasAlready) {
    // Both are owned before the chests are looked at. Each is then replaced by 150 thimbles: the
    // hat when chest 0 is received, the face already in what chest 2 promises, although that one
    // is still closed.
    game->Get<WalletController>().Payroll({{"riruzo_hat_teapot", 1}, {"AvatarMOth", 1}}, {"test"});
    Weeks().HandleScoreEarned(240, {"test"});
    EXPECT_TRUE(Weeks().Receive(0));
    EXPECT_EQ(Thimbles(), 150);
    EXPECT_EQ(Weeks().RewardOf(2).GetItemAmount("AvatarMOth"), 0);
    EXPECT_EQ(Weeks().RewardOf(2).GetCurrency(CurrencyName::FashionFeverWechsel), 150);
}

TEST_F(FashionWeeks, SellSoManyADayAndClothesOnlyOnce) {
    FashionFeverShopStateController& shop = game->Get<FashionFeverShopStateController>();
    WalletController& wallet = game->Get<WalletController>();
    // Asks the game for the shop at each call, because Start below replaces the game and the
    // reference above must not be used after it.
    const auto goods = [&](FashionFeverShopTab tab) { return game->Get<FashionFeverShopStateController>().Goods(tab); };
    // Copies, since buying takes the costume off the list. The places 0 and 1 depend on the order
    // of the goods in the shop's content.
    const FashionFeverShopItem diver = *goods(FashionFeverShopTab::Costumes)[0], points = *goods(FashionFeverShopTab::Other)[1];
    EXPECT_TRUE(shop.Buy(diver).IsEmpty());
    // What is there now counts as seen, so the news below can only come from the money.
    shop.MarkSeen();
    wallet.Payroll({{"FashionFeverWechselCurrency", 790}}, {"test"});
    game->Run(1.5);
    EXPECT_TRUE(shop.HasNews());
    shop.MarkSeen();
    EXPECT_FALSE(shop.HasNews());
    const std::size_t before = goods(FashionFeverShopTab::Costumes).size();
    EXPECT_FALSE(shop.Buy(diver).IsEmpty());
    EXPECT_TRUE(shop.Buy(diver).IsEmpty());
    EXPECT_EQ(goods(FashionFeverShopTab::Costumes).size(), before - 1);
    // Only two are sold a day, so the third call is refused. The 790 thimbles pay for one costume
    // and these two, and 30 are left.
    for (int i = 0; i < 3; ++i) shop.Buy(points);
    EXPECT_EQ(shop.LeftToday(points), 0);
    EXPECT_EQ(Thimbles(), 30);
    Start();
    EXPECT_EQ(game->Get<FashionFeverShopStateController>().LeftToday(points), 0) << "also after a restart";
    PassHours(24);
    EXPECT_EQ(game->Get<FashionFeverShopStateController>().LeftToday(points), 2);
}

TEST_F(FashionWeeks, DoubleNoTasksThatNeverCome) {
    const auto isNeedleSold = [this] {
        const auto goods = game->Get<FashionFeverShopStateController>().Goods(FashionFeverShopTab::Other);
        return std::ranges::any_of(goods, [](const auto* item) { return item->reward.GetItemAmount(ItemIds::WechselBuffHard) > 0; });
    };
    const auto takeAll = [this] {
        for (int slot = 0; slot < 3; ++slot) {
            Finish(0, slot);
            Tasks().Take(0, slot);
        }
    };
    // All three slots rest now, but there are days to come, so a needle is still of use.
    takeAll();
    EXPECT_TRUE(isNeedleSold()) << "for tomorrow's";
    // Two hours before the end. Midnights have passed since, so the slots hold tasks again, and
    // one needle still has something to double.
    PassHours((Weeks().EndDateTimeUtc() - Clock::UtcNow()).TotalHours() - 2);
    EXPECT_TRUE(isNeedleSold());
    game->Get<WalletController>().Payroll({{ItemIds::WechselBuffHard, 1}}, {"test"});
    EXPECT_FALSE(isNeedleSold()) << "a second one would wait for tasks that never come";
    // The last tasks are paid, and no others come before the end.
    takeAll();
    EXPECT_FALSE(isNeedleSold());
}

TEST_F(FashionWeeks, PayChestsTasksAndLeftThimblesOnceAtTheirEnd) {
    Weeks().HandleAnnounceShown();
    Weeks().HandleScoreEarned(240, {"test"});
    // Gives the second hotel, which has just opened, time to get its tasks. Without them there
    // would be nothing to finish below.
    PassHours(0);
    game->Get<WalletController>().Payroll({{"FashionFeverWechselCurrency", 30}}, {"test"});
    Finish(1, 1);
    const int pay = Tasks().RewardOf(1, 1).GetItemAmount("FashionFeverWechselCurrency");
    const int crystals = game->Crystals(), coins = game->Get<WalletController>().Commons.ActualCoins();
    // The clock is set directly, not by PassHours, so that the running game does not notice. The
    // end is found by the next start, as when the player was away.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(25));
    Start();
    EXPECT_TRUE(Weeks().IsTimeOver());
    // The farewell waits until everything owed is paid; only then does IsEndDue turn true.
    EXPECT_FALSE(Weeks().IsEndDue());
    EXPECT_TRUE(TakeOwed());
    EXPECT_FALSE(TakeOwed());
    EXPECT_EQ(game->Crystals(), crystals + 3);
    EXPECT_EQ(Thimbles(), 0);
    // Thimbles are worth nothing after the end and become coins one for one: the 30 that were left
    // and the pay of the finished task.
    EXPECT_EQ(game->Get<WalletController>().Commons.ActualCoins(), coins + 30 + pay);
    EXPECT_TRUE(Weeks().IsEndDue());
    Weeks().HandleEndShown();
    EXPECT_TRUE(Weeks().IsRunning()) << "the next";
    EXPECT_EQ(Weeks().Score(), 0);
    EXPECT_FALSE(TakeOwed());

    // Back in the first occurrence, even though its end was shown. It has its 240 likes again, but
    // its chest was paid and must not be offered a second time.
    PassHours(-24 * 25);
    EXPECT_TRUE(Weeks().IsRunning()) << "the clock was ahead: it goes on";
    EXPECT_EQ(Weeks().Score(), 240);
    EXPECT_FALSE(Weeks().HasAvailableRewards());
    EXPECT_FALSE(Task(1, 1).empty());
}

/// A copy from the same season, and one from the season before.
TEST_F(FashionWeeks, AreThoseOfTheSaveThatIsTakenOver) {
    // A whole copy of the state, so that what is played afterwards does not change it.
    const auto copy = [&] { return state::PlayerState(game->Get<IStateProvider>().State()); };
    const auto takeOver = [&](const state::PlayerState& other) {
        const auto taking = game->Get<GameState>().TakeOver(other);
        game->Run(2.5);
        EXPECT_TRUE(taking.IsDone());
    };
    const state::PlayerState fresh = copy();
    Weeks().HandleAnnounceShown();
    Weeks().HandleScoreEarned(240, {"test"});
    Finish(0, 1);
    game->Get<WalletController>().Payroll({{"FashionFeverWechselCurrency", 30}}, {"test"});
    game->Run(1.5);
    // In this save the first chest can be received, a task is due and there are 30 thimbles. Each
    // takeover has to bring back exactly that.
    const state::PlayerState there = copy();
    const std::string due = Task(0, 1);
    const int pay = Tasks().RewardOf(0, 1).GetItemAmount("FashionFeverWechselCurrency");
    // The second round shows that the takeover left nothing behind: what was received before it
    // can be received again.
    for (int times = 0; times < 2; ++times) {
        EXPECT_TRUE(Weeks().Receive(0));
        EXPECT_FALSE(Tasks().Take(0, 1).IsEmpty());
        // The chest adds no thimbles here. In the second round that also proves that its clothes
        // went with the old save, for owned ones would be paid with 150.
        EXPECT_EQ(Thimbles(), 30 + pay);
        takeOver(there);
        EXPECT_EQ(Thimbles(), 30);
        EXPECT_EQ(Weeks().OpenHotelsCount(), 2);
        EXPECT_TRUE(Weeks().IsAvailableToReceive(0));
        EXPECT_EQ(Task(0, 1), due);
        EXPECT_TRUE(Tasks().At(0, 1).isDue);
    }
    takeOver(fresh);
    EXPECT_EQ(Weeks().Score(), 0);
    EXPECT_FALSE(Tasks().At(0, 1).isDue);
    EXPECT_EQ(Task(0, 0), "spring_first");
    EXPECT_EQ(Task(1, 0), "");
    EXPECT_FALSE(TakeOwed());

    PassHours(24 * 22);
    // Read before the old save comes in, to see that the player returns to this same occurrence
    // once the old one is paid and its end was shown.
    const std::string next = Weeks().EventId();
    takeOver(there);
    EXPECT_TRUE(Weeks().IsTimeOver());
    EXPECT_TRUE(TakeOwed());
    EXPECT_FALSE(TakeOwed());
    EXPECT_EQ(Thimbles(), 0);
    Weeks().HandleEndShown();
    EXPECT_EQ(Weeks().EventId(), next);
    EXPECT_EQ(Weeks().Score(), 0);
    EXPECT_FALSE(Task(0, 1).empty());
}

namespace {

/// The nineteenth level of the second hotel, on the first morning.
struct FashionHouses : QuietLobby, StartedGame {
    // Bases are built in the order they are named, so the list of activities is there before the
    // game. The clock is only set in the body, when the game already exists, and the focus event
    // makes it notice.
    FashionHouses()
        : QuietLobby({"CardCollectionsWindowViewActivity", "FashionFeverStoryActivity", "FashionFeverStartTutorPartTwo",
                      "FashionFeverOpenChestWidget", "FashionFeverShowWardrobeTutorial", "FashionFeverShopTutorial",
                      "GiveOwedRewardsActivity"}) {
        Clock::SetUtcNow(DateTime(2027, 2, 20, 12));
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 18});
        CloseCalendar();
        EventManager::Fire(State_AppFocus{true});
        weeks.HandleAnnounceShown();
        Frames(2);
    }
    /// A won level in the house where the player is.
    void Win(int likes, TimeSpan length = {}) {
        ProgressStrategy& here = game.Get<ProgressControllerFacade>().CurrentProgress();
        // Taken before CompleteLevel, so that all events speak of the level that was played and
        // not of the next.
        const LevelId level = here.CurrentLevelId();
        const LevelInfo info{.LevelId = level.ToString()};
        const CashData nothing;
        OrderReward order;
        order.Set(ObjectiveType::Likes, float(likes));
        EventManager::Fire(Level_Prepare());
        EventManager::Fire(Level_Started{info, level});
        EventManager::Fire(ObjectivesRewardController_OrderReward_Recieved{.Reward = order});
        // The clock moves between the start and the end of the level, so a long one can begin
        // within the event and end after it.
        Clock::SetUtcNow(Clock::UtcNow() + length);
        EventManager::Fire(State_AppFocus{true});
        here.CompleteLevel(true);
        EventManager::Fire(Level_End{.Win = true, .LevelInfo = info, .WinReward = nothing});
        EventManager::Fire(Level_Out());
        hotel->StartMenu(true);
    }
    void Shoot(const std::string& name) {
        // Pictures are only written when the environment variable SHOTS names a folder; otherwise
        // this does nothing.
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }
    /// Listens to all that is said, does what he is shown, and takes what he gets.
    void PlayAlong(double seconds) {
        // One action at most in each half second: 15 seconds are 30 rounds. The frames run in the
        // loop's own step, so that they also pass after the continue below.
        for (int i = 0; i < seconds * 2; ++i, Frames(0.5)) {
            Shoot(Format("fashion-{0}", shots++));
            // A lesson comes first, as long as it is shown no window is touched. Where it leaves a
            // hole, that is what it wants tapped; else a click leads on.
            if (tutor && tutor->IsShown()) {
                if (!TapByName(scenes.Stage(), "hole")) tutor->Click();
                continue;
            }
            const Ref<WindowController> window = game.Get<WindowManager>().CurrentWindow();
            if (window && window->Is<FashionFeverRulesWindow>()) window->Hide();
            else if (window && dynamic_cast<FashionFeverCutsceneWindow*>(&*window)) TapNode(scenes.Stage(), *window->node);
            else
                for (const char* button : {"getBtn", "okButton", "gainRewardButton"})
                    if (TapByName(scenes.Stage(), button)) break;
        }
    }
    bool IsTaught(const char* lesson) {
        // A lesson that was never begun has no entry, and Find gives null: not taught.
        const bool* flag = weeks.Saved().tutors.Find(lesson);
        return flag && *flag;
    }
    SceneSingleton<TutorScreen> tutor;
    int shots = 0;
    FashionFeverModel& weeks = game.Get<FashionFeverModel>();
    FashionFeverHotel& houses = game.Get<FashionFeverHotel>();
    Screen screen{false, 1280, 720};
};

}

TEST_F(FashionHouses, TeachWhatThereIsAndOpenOneAfterTheOther) {
    Win(100);
    EXPECT_EQ(weeks.Score(), 0) << "that was another hotel";
    weeks.Saved().tutors["fashion_fever_starting_tutor_completed_once"] = true;   // else it ends in a level
    weeks.Saved().tutors["fashion_fever_tutor_shop"] = true;                      // see below
    houses.Enter();
    Frames(4);
    ASSERT_EQ(weeks.CurrentHotel(), 0);
    PlayAlong(15);
    EXPECT_TRUE(IsTaught("fashion_fever_starting_tutor_completed_in_current_event"));
    game.Get<WindowManager>().HideAllWindows();
    Frames(1);

    Win(100);
    EXPECT_EQ(weeks.Score(), 100);
    EXPECT_TRUE(game.Get<FashionFeverDailyQuestsModel>().At(0, 0).isDue) << "the first level is won";
    PlayAlong(12);
    EXPECT_TRUE(IsTaught("fashion_fever_wardrobe_tutor"));
    EXPECT_TRUE(game.Get<Wardrobe>().Has("riruzo_shirt_puffs"));
    game.Get<WindowManager>().HideAllWindows();
    Frames(1);
    // 100 and 200 make 300, past the 240 of the first chest. PlayAlong can take it, and the second
    // hotel may be entered.
    Win(200);
    PlayAlong(15);
    EXPECT_TRUE(weeks.IsReceived(0));
    houses.Enter(1);
    Frames(4);
    EXPECT_EQ(weeks.CurrentHotel(), 1);
    PlayAlong(4);
}

/// Whichever of the three is done.
TEST_F(FashionHouses, LeadFromATaskThatIsDoneToTheShop) {
    FashionFeverDailyQuestsModel& tasks = game.Get<FashionFeverDailyQuestsModel>();
    // With these two lessons marked as known, the way to the shop is what is left to teach.
    for (const char* lesson : {"fashion_fever_starting_tutor_completed_in_current_event", "fashion_fever_wardrobe_tutor"})
        weeks.Saved().tutors[lesson] = true;
    houses.Enter();
    Frames(4);
    PlayAlong(6);
    tasks.DebugCount(0, 0, 1000);
    tasks.Take(0, 0);
    tasks.DebugCount(0, 2, 1000);
    // Read before PlayAlong takes it. The first task is left out of the sum, since it brings no
    // thimbles; slot 2 and the chest of the day do.
    const int reward = tasks.RewardOf(0, 2).GetCurrency(CurrencyName::FashionFeverWechsel) +
                       weeks.Data().questsMilestoneTutorReward.GetCurrency(CurrencyName::FashionFeverWechsel);
    PlayAlong(14);
    EXPECT_TRUE(IsTaught("fashion_fever_tutor_shop"));
    EXPECT_EQ(game.Get<WalletController>().GetItemCount("FashionFeverWechselCurrency"), reward) << "the second one brings a chest, too";
    EXPECT_TRUE(game.Get<WindowManager>().CurrentWindow() && game.Get<WindowManager>().CurrentWindow()->Is<FashionFeverShopWindow>());
}

/// What was open before it, how far it is now, and what a lost one would cost.
TEST_F(FashionHouses, ShowTheirTasksAroundALevel) {
    FashionFeverDailyQuestsModel& tasks = game.Get<FashionFeverDailyQuestsModel>();
    WindowManager& windows = game.Get<WindowManager>();
    for (const char* lesson : {"fashion_fever_starting_tutor_completed_in_current_event", "fashion_fever_wardrobe_tutor"})
        weeks.Saved().tutors[lesson] = true;
    // Looks at the current window at each call and gives null when there is none.
    const auto view = [&] { return windows.CurrentWindow() ? windows.CurrentWindow()->node->Find<FashionFeverLevelView>() : nullptr; };
    windows.ShowWindow<PlayWindow>("test");
    Frames(1);
    EXPECT_FALSE(view()) << "in another hotel";
    windows.HideAllWindows();
    houses.Enter();
    Frames(4);
    PlayAlong(8);
    windows.ShowWindow<PlayWindow>("test");
    Frames(1);
    EXPECT_TRUE(view());
    Shoot("around-play");
    windows.HideAllWindows();
    Frames(1);
    Win(30);
    // All three tasks as they were before the level, which the window of the win compares with how
    // far they are now.
    EXPECT_EQ(game.Get<FashionFeverLevelTasks>().Played().size(), 3);
    windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>{{ObjectiveType::Likes, 30}}, LevelInfo{.LevelId = "2000-0-000"});
    Frames(8);
    EXPECT_TRUE(view());
    Shoot("around-win");
    EXPECT_TRUE(tasks.At(0, 0).isDue);
}

TEST_F(FashionHouses, TakeMoneyOnceForTwoQuickTaps) {
    WalletController& wallet = game.Get<WalletController>();
    WindowManager& windows = game.Get<WindowManager>();
    wallet.Payroll({{ItemIds::Crystals, 100}, {"FashionFeverWechselCurrency", 500}}, {"test"});
    const auto have = [&](std::string_view item) { return wallet.GetItemCount(item); };
    const auto tapTwice = [&](const char* button) {
        // The first tap has to hit. The second may find the button gone, which is as good, so its
        // result is not checked.
        ASSERT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(0.1);
        TapByName(scenes.Stage(), button);
        Frames(3);
    };
    windows.ShowWindow<FashionFeverTasksWindow>("test");
    Frames(2);
    const int crystals = have(ItemIds::Crystals);
    TapByName(scenes.Stage(), "changeButton");
    Frames(0.5);
    tapTwice("confirmButton");
    // Exactly one exchange of 3 crystals, however often the button was hit.
    EXPECT_EQ(have(ItemIds::Crystals), crystals - 3);
    windows.HideAllWindows();
    Frames(1);
    windows.ShowWindow<FashionFeverShopWindow>("test", FashionFeverShopTab::Other);
    Frames(2);
    const FashionFeverShopItem& points = *game.Get<FashionFeverShopStateController>().Goods(FashionFeverShopTab::Other)[1];
    tapTwice(points.id.c_str());
    EXPECT_EQ(have("FashionFeverWechselCurrency"), 500 - points.price.GetCurrency(CurrencyName::FashionFeverWechsel));
}

TEST_F(FashionHouses, CountALevelThatWasBegunInTime) {
    houses.Enter();
    Frames(4);
    PlayAlong(5);
    // The level begins within the event and ends 25 days later, after its end. Its 240 likes still
    // count and are enough for the first chest.
    Win(240, TimeSpan::FromDays(25));
    EXPECT_TRUE(weeks.IsTimeOver());
    EXPECT_TRUE(weeks.IsAvailableToReceive(0));
    const int crystals = game.Get<WalletController>().GetItemCount(ItemIds::Crystals);
    PlayAlong(12);
    EXPECT_GT(game.Get<WalletController>().GetItemCount(ItemIds::Crystals), crystals) << "of the chest";
    EXPECT_TRUE(game.Get<Wardrobe>().Has("riruzo_shirt_puffs")) << "of the first task";
}

/// The shop goes, and the camera prints it.
TEST_F(FashionHouses, SellAPictureForTheAlbum) {
    // The picture becomes a card, so the collections have to be on before the shop offers it.
    game.Get<CardCollectionsModel>().SetOn(true);
    weeks.Saved().tutors["fashion_fever_starting_tutor_completed_in_current_event"] = true;
    houses.Enter();
    Frames(4);
    PlayAlong(6);
    game.Get<WalletController>().Payroll({{"FashionFeverWechselCurrency", 500}}, {"test"});
    WindowManager& windows = game.Get<WindowManager>();
    windows.ShowWindow<FashionFeverShopWindow>("test", FashionFeverShopTab::Other);
    Frames(2);
    Shoot("picture-0");
    ASSERT_TRUE(TapByName(scenes.Stage(), "spring_FashionSnapshot"));
    // Four pictures a second apart, to follow the purchase until the card is shown.
    for (int i = 1; i < 5; ++i) Frames(1), Shoot(Format("picture-{0}", i));
    EXPECT_TRUE(windows.IsWindowOpenedAndShown<CardCollectionNewCardWindow>());
}

TEST_F(FashionHouses, BringLikesInEachOfThem) {
    // Enough for both thresholds, so that all three houses can be entered.
    weeks.HandleScoreEarned(500, {"test"});
    for (int house = 0; house < 3; ++house) {
        weeks.Saved().tutors["fashion_fever_starting_tutor_completed_in_current_event"] = true;
        houses.Enter(house);
        Frames(4);
        PlayAlong(6);
        game.Get<WindowManager>().HideAllWindows();
        Frames(1);
        const int before = weeks.Score();
        hotel->StartLevel();
        Player player;
        Task<> playing = player.Play(1);
        // Stops as soon as the score changes. The limit of 300 seconds lets a player who never
        // wins fail the check below instead of hanging the test.
        for (int second = 0; second < 300 && weeks.Score() == before; ++second, Frames(1))
            if (second == 40) Shoot(Format("level-{0}", house));
        playing.Stop();
        EXPECT_GT(weeks.Score(), before) << house;
        // Level 0 of this house is won and 1 comes next: each house counts its levels for itself.
        EXPECT_EQ(game.Get<ProgressControllerFacade>().CurrentProgress().CurrentLevelId(), LevelId(2000, house, 1));
        game.Get<WindowManager>().HideAllWindows();
        Frames(1);
        hotel->StartMenu(true);
        Frames(1);
    }
}

}
