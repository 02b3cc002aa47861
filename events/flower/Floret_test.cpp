/*
 * Plays the flower through a started game and checks the score, the crystals and the event id
 * after wins, moved clocks and restarts. Most tests use the Flower fixture, which brings a player
 * to the level where the event runs; Play and PassHours then drive it by firing the same events as
 * the game. The last test starts several games in turn on one folder of saved data. The sums rest
 * on the settings the tests run with: four points open one chest, nine open two, and each chest
 * gives 3 crystals.
 */
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/flower/FloretModel.h"
#include "level/windows/PlayWindow.h"
#include "level/windows/WinWindow.h"
#include "messages/FloretData.h"
#include "meta/schedule/EventNotificationScheduler.h"
#include "meta/track/TrackWidget.h"
#include "shop/OffersController.h"
#include "shop/personal/CyclicOffersController.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LiveEvents.h"
#include "tests/OneStart.h"
#include "tests/StartedGame.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// Only the names of these windows are needed, as arguments of windowType.
class FloretAnnounceWindow;
class LevelExitWindow;
class PurchaseSuccessPresentWindow;
class RetryLevelWindow;

namespace {

/// A player who has come to the ninth level, so that the flower has begun. With SHOTS=FOLDER pictures stay there.
struct Flower : QuietLobby, StartedGame {
    // The members below are taken from the game, so the StartedGame base has to be built before
    // them, as the order of bases and members sees to.
    Flower() : QuietLobby({"FloretAnnounceWindowActivity"}) {
        // Levels count from 0, so 8 is the ninth.
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 8});
        game.Get<CyclicOffersController>().SetCurrentOffer(*game.Get<OffersController>().GetOfferById("guest_0"));   // he knows it
        CloseCalendar();
        // Moves no time, but fires the focus event, so that the event is looked at with the new
        // level.
        PassHours(0);
    }
    // The focus event has to follow the new time, since setting the clock alone tells nobody.
    // Negative hours go back.
    void PassHours(double hours) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(hours));
        EventManager::Fire(State_AppFocus{true});
    }
    // Fires a start and an end of the level without playing it. A lost level differs only in
    // leaving Win at its default.
    void Play(bool win) {
        const LevelInfo level{.LevelId = "0-0-008"};
        const CashData reward;
        EventManager::Fire(Level_Started{level, LevelId(0, 0, 8)});
        if (win) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
        else EventManager::Fire(Level_End{.LevelInfo = level});
    }
    int Crystals() { return game.Get<WalletController>().Commons.CurrentCrystals(); }
    bool IsOpen(WindowType type) { return windows.IsWindowOpened(type); }
    void Tap(std::string_view button) {
        EXPECT_TRUE(TapByName(scenes.Stage(), button)) << button;
        Frames(1);
    }
    void Shoot(const std::string& name) {
        // Does nothing unless SHOTS is set, so the pictures do not affect an ordinary run.
        if (const char* folder = std::getenv("SHOTS")) screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    FloretModel& flower = game.Get<FloretModel>();
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

}

// Wins count before the announcement was seen, and a lost level adds nothing: a win, a loss and a
// win make 2.
TEST_F(Flower, CountsWonLevelsFromItsFirstMinute) {
    Play(true);
    EXPECT_EQ(flower.Score(), 1) << "nobody has told him of it yet";
    TapDoor(*this, "flower");
    Frames(1);
    ASSERT_TRUE(IsOpen(windowType<FloretAnnounceWindow>));
    Shoot("announce");
    Tap("HideButton");
    Play(false);
    Play(true);
    EXPECT_EQ(flower.Score(), 2);
    Frames(3);
    EXPECT_TRUE(windows.IsFree()) << "it is announced once";

    windows.ShowWindow<PlayWindow>("test");
    Frames(1);
    const Ref<PrettyTimer> timer = windows.CurrentWindow()->node->Find<TrackWidget>()->node->Find<PrettyTimer>();
    // Kept as a copy, to be compared once five hours have passed.
    const std::string left = timer->GetText();
    PassHours(5);
    Frames(1.5);
    EXPECT_NE(timer->GetText(), left) << "it counts down";
    windows.CurrentWindow()->node->Find<TournamentPresentBubbleSummoner>()->ShowTooltip();
    Frames(0.5);
    EXPECT_TRUE(scenes.Kept().Find<TooltipContentItemsGrid>()) << "what is in the next chest";
    Shoot("play");

    // The widget has to show on both windows that follow a lost level. The windows before are
    // hidden first, so that CurrentWindow is the one just shown.
    for (WindowType lost : {windowType<RetryLevelWindow>, windowType<LevelExitWindow>}) {
        windows.HideAllWindows();
        Frames(1);
        windows.ShowWindow(lost, "test");
        Frames(1);
        EXPECT_TRUE(windows.CurrentWindow()->node->Find<ExternalWidgetView>()) << "it waits for a win";
        Shoot(std::string(lost.Name()));
    }
}

// Four wins open one chest. The window is shown twice: the first time pays 3 crystals, the second
// time neither pays nor opens a chest.
TEST_F(Flower, OpensItsChestsOnTheWinWindowAndPaysEachOnce) {
    flower.HandleAnnounceShown();
    for (int i = 0; i < 4; ++i) Play(true);
    const int before = Crystals();
    auto win = [&] { windows.ShowWindow<WinWindow>("test", OrderedMap<ObjectiveType, int>(), LevelInfo{.LevelId = "0-0-008"}); };
    win();
    // Waits for the chest for at most 15 seconds of real time, in steps of half a second. The
    // check after it tells whether the chest came or the time ran out.
    for (double end = Clock::RealNow() + 15; !IsOpen(windowType<PurchaseSuccessPresentWindow>) && Clock::RealNow() < end;)
        Frames(0.5), Shoot("win");
    ASSERT_TRUE(IsOpen(windowType<PurchaseSuccessPresentWindow>));
    // An open chest has not paid yet; the crystals come only after the tap on its button.
    EXPECT_EQ(Crystals(), before);
    Frames(5);
    Shoot("chest");
    Tap("getBtn");
    Frames(5);
    EXPECT_EQ(Crystals(), before + 3);
    // Of the four points three went into the first chest, so the widget remembers the second
    // milestone, index 1, with 1 point in it.
    EXPECT_EQ(flower.Saved().winWindowWidgetData->lastMilestoneIdx, 1);
    EXPECT_EQ(flower.Saved().winWindowWidgetData->lastScore, 1);
    Shoot("won");
    windows.HideAllWindows();
    Frames(1);
    win();
    Frames(6);
    EXPECT_EQ(Crystals(), before + 3);
    EXPECT_FALSE(IsOpen(windowType<PurchaseSuccessPresentWindow>));
}

// Nine wins are never collected by hand. When 28 days have passed, both chests are paid at once
// and the next event begins at 0, not yet announced.
TEST_F(Flower, CreditsAtItsEndWhatWasNotTakenAndMakesRoomForTheNext) {
    flower.HandleAnnounceShown();
    for (int i = 0; i < 9; ++i) Play(true);
    // A copy, because the model's id changes when the next event begins.
    const std::string first = flower.EventId();
    const int before = Crystals();
    PassHours(28 * 24);
    EXPECT_EQ(Crystals(), before + 6) << "two chests";
    EXPECT_NE(flower.EventId(), first);
    EXPECT_TRUE(flower.IsActive());
    EXPECT_EQ(flower.Score(), 0);
    EXPECT_TRUE(flower.NeedShowAnnounceWindow());
    // Another look at the same event an hour later must not pay again.
    PassHours(1);
    EXPECT_EQ(Crystals(), before + 6);
}

// Going back 28 days leaves the event before its time, which pays the unopened chest. On the
// return its record is found again with all 4 points, and the chest is not paid twice.
TEST_F(Flower, LosesNothingWhenTheClockIsSetBack) {
    flower.HandleAnnounceShown();
    for (int i = 0; i < 4; ++i) Play(true);
    const std::string id = flower.EventId();
    const int before = Crystals();
    PassHours(-28 * 24);
    EXPECT_NE(flower.EventId(), id);
    EXPECT_EQ(Crystals(), before + 3) << "a chest that was not opened yet";
    PassHours(28 * 24);
    EXPECT_EQ(flower.EventId(), id);
    EXPECT_EQ(flower.Score(), 4);
    EXPECT_EQ(Crystals(), before + 3);
}

// An event that was left for a later one and then returned to goes on from its old score: 4 points
// and 5 more make 9.
TEST_F(Flower, GoesOnWhenTheClockWasAhead) {
    flower.HandleAnnounceShown();
    for (int i = 0; i < 4; ++i) Play(true);
    const std::string id = flower.EventId();
    const int before = Crystals();
    PassHours(365 * 24);
    EXPECT_NE(flower.EventId(), id);
    PassHours(-365 * 24);
    EXPECT_EQ(flower.EventId(), id);
    flower.HandleAnnounceShown();
    for (int i = 0; i < 5; ++i) Play(true);
    EXPECT_EQ(flower.Score(), 9);
    PassHours(28 * 24);
    // Counted from the start of the test: leaving the first time paid 3 for four points, and the
    // real end adds 3 for the second chest only.
    EXPECT_EQ(Crystals(), before + 6) << "its second end pays what came after the first";
    EXPECT_TRUE(flower.IsActive());
}

/// A tester goes to and fro between them.
TEST_F(Flower, BeginsAnewWhereverATesterMovesItsClock) {
    flower.HandleAnnounceShown();
    Play(true);
    const std::string first = flower.EventId();
    flower.SetDebugTimeOffset(TimeSpan::FromDays(28));
    EXPECT_NE(flower.EventId(), first);
    flower.SetDebugTimeOffset({});
    EXPECT_EQ(flower.EventId(), first);
    EXPECT_EQ(flower.Score(), 0);
    Play(true);
    EXPECT_EQ(flower.Score(), 1);
    // Clears the progress without moving the time, so the same event stays and starts at 0.
    flower.ClearSavedEventsData();
    EXPECT_EQ(flower.EventId(), first);
    EXPECT_EQ(flower.Score(), 0);
}

TEST_F(Flower, RemindsOfTheNextOneAndAnswersConditions) {
    // A scheduler made by hand with daily and end reminders as well, since the flower's own one
    // tells only of the next start.
    EventNotificationScheduler daily(flower,
                                     {.startPushId = "start", .dailyPushId = "day", .endPushId = "end", .beforeEndOffsetInHours = 2});
    std::vector<NotificationTimeData> all, own;
    daily.AddPushNotificationsData(all);
    const DateTime next = flower.Scheduler().NextEventStartDateTimeUtc();
    std::map<std::string, int> ofTheNext;
    for (const NotificationTimeData& reminder : all) {
        EXPECT_GE(reminder.time.ToLocal().Hour(), 9) << reminder.id;
        // Counts only the reminders from the next start up to 15 days later, so those of the
        // running event and of later ones stay out: one start, 13 days and one end.
        if (reminder.time >= next && reminder.time < next + TimeSpan::FromDays(15)) ++ofTheNext[reminder.id];
    }
    EXPECT_EQ(ofTheNext, (std::map<std::string, int>{{"start", 1}, {"day", 13}, {"end", 1}}));
    for (IExternalNotificationScheduler& feature : game.GetAll<IExternalNotificationScheduler>()) feature.AddPushNotificationsData(own);
    // Gathers from all features of the game, so a reminder from another one would fail here too.
    // It also guards the access to own[0] below.
    ASSERT_EQ(own.size(), 1);
    // The start may fall into the silent hours, so the expected time is the shifted one.
    EXPECT_EQ(own[0].time, GetNotSilentTime(next));

    // Only the first row names its type; the others take it over. Each row holds a subtype, its
    // argument and the answer expected for a running flower that has just begun.
    for (auto [subtype, argument, isMet] : {std::tuple("Active", "Floret", true),
                                            {"Completed", "Floret", false},
                                            {"Start", "Floret:any", true},
                                            {"Deactivate", "Nobody", false}})
        EXPECT_EQ(game.Get<ConditionProvider>().AreAllConditionsMet({{{{.type = "Event", .subtype = subtype, .argValue = argument}}}}),
                  isMet)
            << subtype;
    const ConditionContainers hasPoint{
        {{{.type = "Event", .subtype = "Score", .comparisonOperator = ">=", .argValue = "Floret", .comparisonValues = {"1"}}}}};
    // The condition is asked before the point is given: the first round sees a score of 0 and
    // fails it, the second sees 1 and meets it.
    for (bool isMet : {false, true}) {
        EXPECT_EQ(game.Get<ConditionProvider>().AreAllConditionsMet(hasPoint), isMet);
        flower.HandleScoreEarned(1, {"test", ""});
    }
}

// Each block is one run of the game and ends with its destruction; only the folder and the clock
// carry over. Chests left open must be paid once, whether the event ran out between two runs or
// was switched off.
TEST(FlowerAcrossStarts, PaysOnceWhatWasOpenWhenTheGameWasClosed) {
    TemporaryFolder folder;
    Folders::SetPersistent(folder / "");
    std::string first;
    int crystals = 0;
    {
        OneStart game;
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 0, 8});
        EventManager::Fire(State_AppFocus{true});
        FloretModel& flower = game.Get<FloretModel>();
        flower.HandleAnnounceShown();
        // Nine points make two chests, which are left unopened when this run ends.
        flower.HandleScoreEarned(9, {"test", ""});
        first = flower.EventId();
        crystals = game.Crystals();
        ASSERT_NE(first, "");
    }
    {
        // With these settings the flower is not active, yet its saved data stays and nothing is
        // paid.
        OneStart asleep({{"FloretRemoteData", ""}});
        EXPECT_FALSE(asleep.Get<FloretModel>().IsActive());
        EXPECT_EQ(asleep.Get<FloretModel>().Saved().analytics->eventId, first) << "it only rests";
        EXPECT_EQ(asleep.Crystals(), crystals);
    }
    // Moved while no game runs, so the next start has to find out by itself that the event is
    // over.
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(28));
    for (int start = 0; start < 2; ++start) {
        OneStart game;
        FloretModel& flower = game.Get<FloretModel>();
        // The first start pays the 6 crystals, and the second must find them paid already.
        EXPECT_EQ(game.Crystals(), crystals + 6) << start;
        EXPECT_NE(flower.EventId(), first);
        EXPECT_TRUE(flower.NeedShowAnnounceWindow());
        // Only on the second start, so that the new event leaves exactly one unopened chest for
        // the runs below.
        if (start == 1) flower.HandleScoreEarned(4, {"test", ""});   // one chest, and on the way to the next
    }
    for (int start = 0; start < 2; ++start) {
        // Switched off, the flower turns the open chest into a debt of 3 crystals that is paid
        // only on request. The next start finds no debt, and the sum stays at 6 + 3 = 9.
        OneStart off({{"FloretRemoteData", R"({"enabled": false})"}});
        FloretModel& flower = off.Get<FloretModel>();
        EXPECT_FALSE(flower.IsActive());
        EXPECT_EQ(flower.DisabledEventRewards().GetCrystals(), start == 0 ? 3 : 0);
        if (start == 0) flower.ApplyDisabledEventRewards();
        EXPECT_EQ(off.Crystals(), crystals + 9);
    }
}

}
