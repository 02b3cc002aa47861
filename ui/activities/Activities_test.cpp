/*
 * Drives the lobby's queue with scripted popups and compares what happened as one string. A popup
 * writes "A( " when it begins, ") " when its showing ends and "-A " when the lobby is left. Story
 * runs some frames, then hands over the text and empties it, so each expectation covers only what
 * came since the last. Tests adjust dataSet and the remote answer before the first EnterLobby,
 * then alternate between setting wishes, firing game events, entering again and reading the story.
 */
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WindowEvents.h"
#include "core/time/Ticker.h"
#include "engine/AtEnd.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/Http.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/progress/LevelIdUtils.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/windows/BackButtonHandlers.h"
#include "ui/windows/Prompts.h"
#include "ui/windows/WindowManager.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Stands in for the remote settings and knows a single key; any other gets an empty answer. Tests
// put the limiter's JSON into limiter before they enter the lobby.
struct RemoteSettings : Object, IRemoteSettingsProvider {
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return 0; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
    Task<std::string> GetStringAsync(std::string key) override {
        // Puts the answer off by a frame, so that the lobby is entered before the limiter's data
        // has come.
        if (isSlow) co_await NextFrame();
        co_return key == "ActivitiesLimiterRemoteData" ? limiter : "";
    }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    std::string limiter;
    bool isSlow = false;
};

/// Shows until the player closes it.
struct Popup : LobbyStep {
    Popup(std::string id, std::string& story) : id(std::move(id)), story(story) {}
    std::string ActivityId() const override { return id; }
    bool IsWanted() const override { return wants; }
    // With canRun off the popup still wants to show but has to wait; with it on, the conditions of
    // LobbyStep apply as usual.
    bool MayBegin() const override { return canRun && LobbyStep::MayBegin(); }
    DateTime Ends() const override { return ends; }
    bool IsCalledFor() const override { return isCalledFor; }
    void OnLeave() override { story += "-" + id + " "; }
    Task<> Show() override {
        story += id + "( ";
        // Writes the closing mark however Show is left: by returning, by the exception below or by
        // being stopped from outside.
        AtEnd closed([this] { story += ") "; });
        // The wish is used up as the showing begins, not as it ends, so a popup shows once for
        // each Want, and a Want during the showing is kept.
        wants = false;
        if (fails) throw std::runtime_error("its window has no picture");
        // isClosed starts as true, so a popup passes straight through unless a test holds it open
        // by setting it to false.
        co_await Until([this] { return isClosed; });
        if (!view.IsDone()) co_await view;
    }
    // Never ends by itself; it serves as a view that only a Stop from outside can finish.
    Task<> Stay() {
        co_await Until([] { return false; });
    }
    void Want(bool show = true) { wants = show; }

    const std::string id;
    std::string& story;
    bool wants = false, canRun = true, fails = false, isClosed = true, isCalledFor = false;
    DateTime ends = DateTime::Max;
    Task<> view;
};

/// Counts how often a lobby had nothing more to show.
struct Completions : Object {
    explicit Completions(LobbyVisit& visit) { Listen<&Completions::OnDone>(visit.OnAllShown); }
    void OnDone() { ++done; }
    int done = 0;
};

/// On a tile that has news.
struct Press : Object {
    explicit Press(ActivitiesController& lobby) : lobby(lobby) {}
    // hasTold stays false until ShowNewsBehind has finished, so a test can tell a pending press
    // from an answered one. The door is taken by value because the coroutine may go on after the
    // caller's argument is gone.
    Task<> Tap(std::string door) { hasTold = co_await lobby.ShowNewsBehind(std::move(door)); }
    ActivitiesController& lobby;
    bool hasTold = false;
};

// Sets up the installed game with a few doubles around a lobby called Main, and moves its time by
// hand. Derived fixtures add their popups to doubles before EnterLobby first asks for the
// controller.
struct TestedLobby : testing::Test {
    TestedLobby() : preferences(folder / "preferences") {
        Folders::SetPersistent(folder / "");
        game.Single(preferences);
        game.Single<Assets>();
        game.Single<Http>();
        game.Single<Scenes>();
        game.Single<Texts>();
        Installer::InstallAll(game);
        // A rests for an hour after showing; B and C share a group tag and so count as one
        // feature; B, C and D are not meant for the start of the game. Both counts in blockConfig
        // are 1, so a single further feature already goes over the limit.
        FromJson(R"({"placeActivitiesConfigs": [{"PlaceId": "Main", "ActivityConfigs": [
            {"ActivityId": "A", "Kind": "News", "CooldownTicks": "1h", "UnlimitedByCount": false},
            {"ActivityId": "B", "Kind": "News", "GroupTag": "Events", "UnlimitedByCount": false, "EnterToGame": false},
            {"ActivityId": "C", "Kind": "News", "GroupTag": "Events", "UnlimitedByCount": false, "EnterToGame": false},
            {"ActivityId": "D", "Kind": "News", "UnlimitedByCount": false, "EnterToGame": false},
            {"ActivityId": "Play", "Kind": "Owed"}]}],
            "visitConfig": {"WinsBetweenNews": 0},
            "blockConfig": {"ReturnToLobbyCount": 1, "WithoutActivityOnEnterToGameCount": 1}})",
                 dataSet);
        doubles.Single(remote).As<IRemoteSettingsProvider>();
        doubles.Single(availability);
    }
    ~TestedLobby() override {
        // Background work has to end here, while the folder, the preferences and the containers
        // still exist; the members are destroyed after this body.
        Background::WaitForAll();
        if (HasFailure()) std::puts(log.text.c_str());
    }

    void EnterLobby() {
        // Made on the first entry and not in the constructor, so that a test can still change
        // dataSet. Later entries keep the same config.
        if (!config) doubles.Single(config.emplace(dataSet));
        activities = &game.Get<ActivitiesController>();
        activities->OnEnterToLobby(MainMenuType::Main);
        Frames(3);
    }
    void Frames(int count) {
        // A frame is a sixtieth of a second, so the 20 frames of a Story take about 0.33 seconds,
        // far too little for the one-hour cooldown of A to run out. The clock moves first, so that
        // ticker and tasks see the new time.
        for (; count > 0; --count) {
            Clock::Advance(1 / 60.0);
            game.Get<Ticker>().Tick();
            Tasks::Update();
        }
    }
    std::string Story(int frames = 20) {
        Frames(frames);
        return std::exchange(story, "");
    }

    LogRecorder log;
    TemporaryFolder folder;
    Preferences preferences;
    RemoteSettings remote;
    ActivitiesDataSet dataSet;
    std::optional<ApplicationConfig<ActivitiesDataSet>> config;
    ApplicationConfig<AvailabilityDataSet> availability{AvailabilityDataSet()};
    std::string story;
    // Declared after the preferences, the remote settings and the configs that are handed to them,
    // and therefore destroyed before these.
    Container game, doubles;
    ActivitiesController* activities = nullptr;
};

struct Activities : TestedLobby {
    Activities() {
        // Added in another order than the configuration lists them, so that a story running A, B,
        // C, D cannot come from the order of registration.
        for (Popup* popup : {&d, &c, &b, &a, &play}) doubles.Single(*popup).As<LobbyStep>();
    }
    ~Activities() override {
        // The popups are members of this class and die before the containers in the base, so the
        // controller has to let go of them here.
        if (activities) activities->DestroyAllActivities();
    }
    Popup a{"A", story}, b{"B", story}, c{"C", story}, d{"D", story}, play{"Play", story};
};

}

// The wishes are made as C, A, B, yet A comes first, and while it is held open neither of the
// others begins. Later B wants to show but may not, and C passes it instead of being blocked.
TEST_F(Activities, ShowOneAfterAnotherInTheOrderOfThePlace) {
    for (Popup* popup : {&c, &a, &b}) popup->wants = true;
    a.isClosed = false;
    EnterLobby();
    EXPECT_EQ(Story(), "A( ");
    EXPECT_TRUE(activities->IsActivityRunning());
    a.isClosed = true;
    EXPECT_EQ(Story(), ") B( ) C( ) ");

    b.canRun = false;   // waits, and others pass
    b.Want();
    c.Want();
    EXPECT_EQ(Story(), "C( ) ");
    b.canRun = true;
    EXPECT_EQ(Story(), "B( ) ");
    EXPECT_FALSE(activities->IsActivityRunning());
}

TEST_F(Activities, WaitBehindAWindowThatWasThereFirst) {
    WindowManager& windows = game.Get<WindowManager>();
    a.wants = true;
    EnterLobby();
    // Takes the first showing of A out of the story; what follows concerns only the second, behind
    // the quit window.
    Story();
    windows.ShowWindow<QuitGameWindow>("test");
    a.Want();
    EXPECT_EQ(Story(), "");
    windows.CurrentWindow()->Hide(true);
    EXPECT_EQ(Story(), "A( ) ");
}

// C ends at 1000 and B at 2000, so they change places against the configuration. A and Play keep
// DateTime::Max, the latest end there is, and come last in their configured order.
TEST_F(Activities, ThatTellNewsComeInTheOrderInWhichTheyEnd) {
    for (Popup* popup : {&a, &b, &c, &play}) popup->wants = true;
    c.ends = DateTime(1000);
    b.ends = DateTime(2000);
    EnterLobby();
    EXPECT_EQ(Story(), "C( ) B( ) A( ) Play( ) ");
}

// Of seven wishes in one visit the first five are granted and the last two come to nothing.
// Entering again lifts this, so the limit belongs to the visit and not to the activity.
TEST_F(Activities, ThatShowNothingAgainAndAgainRestUntilTheNextVisit) {
    EnterLobby();
    std::string seen;
    for (int i = 0; i < 7; ++i) {
        d.Want();
        seen += Story();
    }
    EXPECT_EQ(seen, "D( ) D( ) D( ) D( ) D( ) ");
    activities->OnEnterToLobby(MainMenuType::Main);
    d.Want();
    EXPECT_EQ(Story(), "D( ) ");
}

// A throws after its opening mark, and the guard in Show still writes the closing one. The failure
// has to cost exactly one logged error and must stop neither B, already waiting, nor D, wanted
// later.
TEST_F(Activities, GoOnWhenOneFails) {
    a.wants = b.wants = a.fails = true;
    EnterLobby();
    EXPECT_EQ(Story(), "A( ) B( ) ");
    EXPECT_FALSE(activities->IsActivityRunning());
    EXPECT_EQ(log.errors, 1);
    d.Want();
    EXPECT_EQ(Story(), "D( ) ");
}

// A pause keeps new activities from beginning but does not end the running one. A is still held
// open when StopShowingActivity is called, so its closing mark comes from the stop; B then waits
// until the pause is lifted.
TEST_F(Activities, StopWithTheLobbyAndRestWhileItIsPaused) {
    a.wants = b.wants = true;
    a.isClosed = false;
    EnterLobby();
    activities->SetPause(true);
    EXPECT_EQ(Story(), "A( ");   // runs on
    activities->StopShowingActivity();
    EXPECT_EQ(Story(), ") ");
    EXPECT_FALSE(activities->IsActivityRunning());
    activities->SetPause(false);
    EXPECT_EQ(Story(), "B( ) ");
    // Leaving reaches all five, shown or not, in the configured order. A wish made afterwards has
    // no effect.
    activities->DestroyAllActivities();
    EXPECT_EQ(Story(), "-A -B -C -D -Play ");
    b.Want();
    EXPECT_EQ(Story(), "");
}

TEST_F(Activities, TellOnceThatAllIsDone) {
    EnterLobby();
    // Listens only after the first entry, so the completion of that visit is not counted. The
    // second visit has nothing to show and reports once, not once a frame; the showing of A then
    // earns a second report.
    Completions listener(game.Get<LobbyVisit>());
    activities->OnEnterToLobby(MainMenuType::Main);
    Frames(10);
    EXPECT_EQ(listener.done, 1);
    a.Want();
    Frames(10);
    EXPECT_EQ(listener.done, 2);
}

TEST_F(Activities, ThatOnlyMoveDoSoTogetherAndPlayDoesNotWait) {
    // Marks A and B, the first two in the configuration, as moving. They run side by side and do
    // not count as a running activity, while C, which does not move, waits until both have ended.
    for (int i : {0, 1}) dataSet.placeActivitiesConfigs[0].ActivityConfigs[std::size_t(i)].Moves = true;
    for (Popup* popup : {&a, &b, &c}) popup->wants = true;
    a.isClosed = b.isClosed = false;
    // Being called for lets Play begin while A and B are still held open.
    play.isCalledFor = true;
    EnterLobby();
    EXPECT_EQ(Story(5), "A( B( ");
    EXPECT_FALSE(activities->IsActivityRunning());
    play.Want();
    EXPECT_EQ(Story(5), "Play( ) ");
    a.isClosed = b.isClosed = true;
    EXPECT_EQ(Story(), ") ) C( ) ") << "what nobody has called for lets them land";
}

TEST_F(Activities, ThatAreAskedOnlyOnEntryComeOnceAVisit) {
    dataSet.placeActivitiesConfigs[0].ActivityConfigs[0].OnlyOnEntry = true;
    a.wants = true;
    remote.isSlow = true;
    EnterLobby();
    EXPECT_EQ(Story(), "");
    // Each of these visits has to show A exactly once, although StartEnableActivity is called on
    // top of the entry before a single frame has run.
    for (int visit = 0; visit < 2; ++visit) {
        a.Want();
        activities->OnEnterToLobby(MainMenuType::Main);
        activities->StartEnableActivity();   // before the visit has begun
        EXPECT_EQ(Story(), "A( ) ");
    }
}

TEST_F(Activities, AreFewAfterALevelAndTakeTurns) {
    // The key and the value stand in capitals here and in lower case in the other tests; both
    // spellings have to switch the limits on. Without them B, C and D would show on the first
    // entry too.
    remote.limiter = R"({"ENABLED": TRUE})";
    EnterLobby();
    for (Popup* popup : {&a, &b, &c, &d, &play}) popup->Want();
    EXPECT_EQ(Story(), "A( ) Play( ) ") << "only what is meant for the start of the game";

    // The end of the level is fired before the entry and makes it a return. Without it, as at the
    // end of this test, an entry counts as neither a start nor a return.
    auto returnFromLevel = [&] {
        EventManager::Fire(Level_End{.Win = true});
        for (Popup* popup : {&a, &b, &c, &d}) popup->Want();
        activities->OnEnterToLobby(MainMenuType::Main);
        return Story();
    };
    play.Want(false);
    EXPECT_EQ(returnFromLevel(), "B( ) C( ) ") << "one feature; A rests for an hour";
    // B and C have had their turn and A is still resting, which leaves D. On the next return
    // rotation alone holds the others back, so the turns start over with B and C.
    EXPECT_EQ(returnFromLevel(), "D( ) ");
    EXPECT_EQ(returnFromLevel(), "B( ) C( ) ") << "all had their turn";
    EventManager::Fire(StartMoveToNewHotel());
    EXPECT_EQ(returnFromLevel(), "A( ) ") << "a new hotel ends its rest";
    // Since the turns started over, B, C and A have shown, so only D is left.
    EXPECT_EQ(returnFromLevel(), "D( ) ");

    activities->OnEnterToLobby(MainMenuType::Main);
    play.Want();
    EXPECT_EQ(Story(), "Play( ) ") << "neither start nor return: only what the player calls for";
}

TEST_F(Activities, AskForOneThingAVisitAndNotOftenForMoney) {
    remote.limiter = R"({"enabled": true})";
    const ActivityKind kinds[] = {ActivityKind::Present, ActivityKind::News, ActivityKind::Offer, ActivityKind::Comfort,
                                  ActivityKind::Owed};
    for (int i = 0; i < 5; ++i) {
        ActivityConfig& activity = dataSet.placeActivitiesConfigs[0].ActivityConfigs[std::size_t(i)];
        // Replaces the whole entry except its id, so the cooldown of A and the group tag of B and
        // C fall back to their defaults and cannot influence the table below.
        activity = {.ActivityId = activity.ActivityId, .EnterToGame = false, .Kind = kinds[i]};
    }
    dataSet.visitConfig = {.FirstOfferLevel = "", .WinsBetweenNews = 2, .WinsBetweenOffers = 3};
    EnterLobby();
    // Each row is a visit after a level, and the rows build on each other. B is wanted from the
    // first row but comes with the second win, as WinsBetweenNews is 2. After the lost level D
    // shows and A does not, though a present is there. C shows in the seventh row and not again
    // after the next win. Play is owed and comes each time.
    const struct {
        bool win, hasPresent, hasNews;
        const char* shown;
    } visits[] = {
        {true, true, true, "A( ) Play( ) "},   {true, true, true, "A( ) B( ) Play( ) "},
        {true, false, false, "Play( ) "},      {true, true, false, "A( ) Play( ) "},   // nothing is sold beside a present
        {false, true, true, "D( ) Play( ) "},  {true, false, true, "Play( ) "},
        {true, false, false, "C( ) Play( ) "}, {true, false, false, "Play( ) "},
    };
    for (const auto& [win, hasPresent, hasNews, shown] : visits) {
        a.wants = hasPresent;
        b.wants = hasNews;
        // C, D and Play want to show on each visit, so where one is missing from a row it was
        // refused and not merely idle.
        for (Popup* popup : {&c, &d, &play}) popup->wants = true;
        EventManager::Fire(Level_End{.Win = win});
        activities->OnEnterToLobby(MainMenuType::Main);
        EXPECT_EQ(Story(), shown);
    }
}

TEST_F(Activities, LetThePlayerLookAroundInANewHotelFirst) {
    remote.limiter = R"({"enabled": true})";
    // Takes A out of the count limit, so that its absence in the first place can only come from
    // the level. At {0, 1, 0} just Play shows; one level further, at {0, 1, 1}, A is let in as
    // well.
    dataSet.placeActivitiesConfigs[0].ActivityConfigs[0].UnlimitedByCount = true;
    const struct {
        LevelId next;
        const char* shown;
    } places[] = {{{0, 1, 0}, "Play( ) "}, {{0, 1, 1}, "A( ) Play( ) "}};
    for (const auto& [next, shown] : places) {
        // Must be set before the entry, since the visit is judged by the level that comes next.
        game.Get<ProgressControllerFacade>().CurrentProgress().Progress().levelId = LevelIdUtils::ConvertToLevelIdData(next);
        for (Popup* popup : {&a, &play}) popup->wants = true;
        EnterLobby();
        EXPECT_EQ(Story(), shown) << next.ToString();
    }
}

TEST_F(Activities, WaitForTheNextVisitWhenTheDayBeginsWithManyWindows) {
    remote.limiter = R"({"enabled": true})";
    const ActivityKind kinds[] = {ActivityKind::Present, ActivityKind::News, ActivityKind::Owed};
    for (int i = 0; i < 3; ++i) {
        ActivityConfig& activity = dataSet.placeActivitiesConfigs[0].ActivityConfigs[std::size_t(i)];
        activity = {.ActivityId = activity.ActivityId, .Kind = kinds[i]};
    }
    // The index is the number of windows opened before the wishes. With none, everything shows;
    // one or two cost the news B; three cost the present A too. C is owed and shows regardless.
    const char* shown[] = {"A( ) B( ) C( ) ", "A( ) C( ) ", "A( ) C( ) ", "C( ) "};
    for (int windows = 0; windows < 4; ++windows) {
        // A refused B still wants to show from the round before and would otherwise slip into the
        // entry, before any window has been counted.
        b.wants = false;
        EnterLobby();
        Story();
        // The expected rows need a count that starts again with each entry: added up, the third
        // round would already stand at 0 + 1 + 2 = 3 windows and lose A.
        for (int i = 0; i < windows; ++i) EventManager::Fire(Window_Show());
        for (Popup* popup : {&a, &b, &c}) popup->Want();
        EXPECT_EQ(Story(), shown[windows]) << windows;
    }
}

TEST_F(Activities, ThatOpenWindowsByThemselvesAreFewADay) {
    remote.limiter = R"({"enabled": true})";
    dataSet.placeActivitiesConfigs[0].ActivityConfigs[0] = {.ActivityId = "A", .Kind = ActivityKind::News};
    // B becomes a copy of A and then differs only in its id and in Passes, so a difference in the
    // outcome must come from that flag.
    ActivityConfig& passing = dataSet.placeActivitiesConfigs[0].ActivityConfigs[1] = dataSet.placeActivitiesConfigs[0].ActivityConfigs[0];
    passing.ActivityId = "B";
    passing.Passes = true;
    dataSet.visitConfig.WindowsADay = 2;
    EnterLobby();
    const auto visit = [this](Popup& popup) {
        EventManager::Fire(Level_End{.Win = true});
        activities->OnEnterToLobby(MainMenuType::Main);
        popup.Want();
        // Keeps the popup open for ten frames, so that the window fired next falls into its
        // showing and is counted as one it opened.
        popup.isClosed = false;
        Frames(10);
        EventManager::Fire(Window_Show());
        popup.isClosed = true;
        return Story();
    };
    // Two visits use up the two windows a day, and the third shows nothing. A still wants to show
    // during the visit for B, yet only B gets through.
    for (const char* shown : {"A( ) ", "A( ) ", ""}) EXPECT_EQ(visit(a), shown);
    EXPECT_EQ(visit(b), "B( ) ") << "tomorrow it would be too late";
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromDays(1));
    EXPECT_EQ(visit(a), "A( ) ");
}

TEST_F(Activities, ThatTellHowAContestEndedWaitForEachOther) {
    remote.limiter = R"({"enabled": true})";
    const ActivityKind kinds[] = {ActivityKind::Result, ActivityKind::Result, ActivityKind::Present};
    for (int i = 0; i < 3; ++i) {
        ActivityConfig& activity = dataSet.placeActivitiesConfigs[0].ActivityConfigs[std::size_t(i)];
        activity = {.ActivityId = activity.ActivityId, .Kind = kinds[i]};
    }
    // A and B tell results and C is a present. One result is let in per visit, and C is held back
    // beside it.
    EnterLobby();
    for (Popup* popup : {&a, &b, &c}) popup->Want();
    EXPECT_EQ(Story(), "A( ) ") << "its prize is present enough";
    EventManager::Fire(Level_End());
    activities->OnEnterToLobby(MainMenuType::Main);
    // C still wants to show from the visit before, so the story below also says that B, like A,
    // keeps the present away.
    b.Want();
    EXPECT_EQ(Story(), "B( ) ") << "also after a lost level";
}

TEST_F(Activities, ThatTellNewsComeAfterSomeWinsHoweverManyWindowsThereAre) {
    remote.limiter = R"({"enabled": true})";
    dataSet.placeActivitiesConfigs[0].ActivityConfigs[0].UnlimitedByCount = true;
    dataSet.visitConfig.WinsUntilNews = 3;
    EnterLobby();
    // The third win brings the news, as WinsUntilNews is 3, although each visit has already had
    // three windows; in the test of windows above, one was enough to hold news back.
    for (const char* shown : {"", "", "A( ) ", ""}) {
        EventManager::Fire(Level_End{.Win = true});
        activities->OnEnterToLobby(MainMenuType::Main);
        for (int i = 0; i < 3; ++i) EventManager::Fire(Window_Show());
        a.Want();
        EXPECT_EQ(Story(), shown);
    }
}

TEST_F(Activities, ThatTellNewsWaitBehindTheirDoors) {
    remote.limiter = R"({"enabled": true})";
    ActivityConfig& news = dataSet.placeActivitiesConfigs[0].ActivityConfigs[0];
    news = {.ActivityId = "A", .Door = "cake", .EnterToGame = false, .Kind = ActivityKind::News};
    // Until three levels are won the news stays behind its door and does not come by itself. From
    // then on it shows once, and the fourth visit is quiet again.
    dataSet.visitConfig.WinsUntilDoorOpens = 3;
    EnterLobby();
    for (const char* shown : {"", "", "A( ) ", ""}) {
        EventManager::Fire(Level_End{.Win = true});
        activities->OnEnterToLobby(MainMenuType::Main);
        a.Want();
        EXPECT_EQ(Story(), shown) << "after three won levels it is time";
    }
    EXPECT_TRUE(activities->HasNewsBehind("cake"));
    EXPECT_FALSE(activities->HasNewsBehind(""));
    a.isClosed = false;
    // Declared before the task that writes into it, so that it is destroyed after that task.
    Press press{*activities};
    const Task<> pressed = press.Tap("cake");
    // A window opened during the visit does not hold back news that the player has asked for by
    // pressing the tile.
    EventManager::Fire(Window_Show());
    play.Want();
    a.isClosed = true;
    EXPECT_EQ(Story(), "A( ) Play( ) ") << "he has gone there himself";
    EXPECT_TRUE(press.hasTold) << "whatever has followed at once: else the tile opens its window as well";
    EXPECT_FALSE(activities->HasNewsBehind("cake"));
}

TEST_F(Activities, ThatTellNewsWaitUntilAPresentHasFlownIn) {
    ActivitiesDataSet& set = dataSet;
    set.placeActivitiesConfigs[0].ActivityConfigs[0].Door = "cake";
    set.placeActivitiesConfigs[0].ActivityConfigs[1].Kind = ActivityKind::Present;
    // A stays unable to begin for the whole test, so when it does open, this is owed to the press
    // and not to its own wish.
    a.canRun = b.isClosed = false;
    b.wants = true;
    EnterLobby();
    a.Want();
    EXPECT_EQ(Story(), "B( ");
    Press press{*activities};
    const Task<> pressed = press.Tap("cake");
    c.Want();
    // The press waits for B, which is still open, and C has to wait behind the press.
    EXPECT_EQ(Story(), "");
    b.isClosed = true;
    EXPECT_EQ(Story(), ") A( ) C( ) ") << "nothing comes between his press and its answer";

    b.isClosed = false;
    b.Want();
    EXPECT_EQ(Story(), "B( ");
    a.Want();
    // Now the lobby is left while a press is pending. B is stopped, A must not follow, and the
    // pending task has to finish instead of waiting forever.
    const Task<> leaving = press.Tap("cake");
    activities->StopShowingActivity();
    activities->SetPause(true);
    EXPECT_EQ(Story(), ") ") << "he has left the lobby";
    EXPECT_TRUE(leaving.IsDone());
}

TEST_F(Activities, AreOverWhenWhatTheyShowHasGone) {
    EnterLobby();
    // isClosed is true here, so Show waits for the view alone. Stopping the view ends the showing
    // in the ordinary way, without a logged error.
    a.view = a.Stay();
    a.Want();
    EXPECT_EQ(Story(), "A( ");
    a.view.Stop();
    EXPECT_EQ(Story(), ") ");
    EXPECT_FALSE(activities->IsActivityRunning());
    EXPECT_EQ(log.errors, 0);
}

TEST_F(Activities, ConfiguredTwiceCountOnce) {
    ActivitiesDataSet doubled;
    FromJson(
        R"({"placeActivitiesConfigs": [{"PlaceId": "Main", "ActivityConfigs": [{"ActivityId": "A"}, {"ActivityId": "A", "EnterToGame": false}, {"ActivityId": "B"}]},
                                            {"PlaceId": "Main"}]})",
        doubled);
    // The second Main is dropped, and so is the second A: the first entry wins, with EnterToGame
    // at its default of true. B therefore stands at position 1 and not 2. Each of the two doubles
    // costs one logged error.
    ASSERT_EQ(doubled.placeActivitiesConfigs.size(), 1u);
    EXPECT_TRUE(doubled.Find("Main")->Find("A")->EnterToGame);
    EXPECT_EQ(doubled.Find("Main")->OrderOf("B"), 1);
    EXPECT_EQ(log.errors, 2);
}

}
