/*
 * Plays the life of a game's state from start to restart, against real files but with no network,
 * a serializer that can be made to fail, and features that write down the steps they were put
 * through. A Game is a container with the services GameState needs, and a second one on the same
 * folder acts as a restart. The tests change the state through AddRegion and Win, let time pass
 * with Frames, and compare what is in memory with WinsOnDisk. A frame is a sixtieth of a second,
 * so 50 frames fall short of the one second between saves and 70 exceed it.
 */
#include "state/GameState.h"
#include "core/StateController.h"
#include "core/debug/ConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/ConfigEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/network/ConnectionTester.h"
#include "core/network/NetworkInfoProvider.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "messages/LevelIdData.h"
#include "messages/LocationState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "state/PlayerStateRefWrapper.h"
#include "state/configs/GeneralConfigs.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/files/StateSaveBlockHolder.h"
#include "tests/EventRecorder.h"
#include <filesystem>
#include <gtest/gtest.h>

/// They stand for the game's own: the state finds its controllers by these names.
namespace velmora::features {

// The steps go into one string shared by all features, so it shows the order between them too.
// Updates are counted per feature instead, or they would flood it.
struct Feature : StateControllerBase {
    void Init() override { Do("Init"); }
    void PostLoad() override { Do("PostLoad"); }
    void Update() override {
        ++updates;
        Do("Update");
    }
    void Do(std::string step) {
        // Written before the throw, so a feature that fails in a step still shows up with that
        // step.
        if (step != "Update") steps += Format("{0}.{1} ", DebugName(), step);
        if (failsIn == step) throw std::runtime_error("no hotel");
    }
    static inline std::string steps;
    std::string failsIn;
    int updates = 0;
};
struct StateConfigsSource : Feature {};
struct DebugConfigsSource : Feature {};
struct LivesController : Feature {};
struct PauseController : Feature {};
struct WalletController : Feature {};
struct DailyBonusController : Feature {
    // Fails before it has any step to run, so its name gets into the log but not into the steps.
    DailyBonusController() { throw std::runtime_error("no bonus"); }
};

}

namespace velmora {

using namespace features;

namespace {

struct NoNetwork : Object, IConnectionTester {
    bool HasLink() const override { return false; }
    Task<bool> TestConnectionAsync() override { co_return false; }
};

// While it is dry, a save fails before there are any bytes to write.
struct Pen : BinaryProtobufMessageSerializer {
    std::string Serialize(const Message& message) const override {
        if (isDry) throw std::runtime_error("no ink");
        return BinaryProtobufMessageSerializer::Serialize(message);
    }
    bool isDry = false;
};

/// The game as far as its state goes. Each new one is a restart.
class Game : public Container {
public:
    Game() {
        // GameState has a Container injected, so the container must be found in itself.
        Single(static_cast<Container&>(*this));
        Single<Assets>();
        Single<Preferences>();
        Single<Scenes>();
        Single<ApplicationDisabler>();
        Single<RemoteSettingsProvider>().As<IRemoteSettingsProvider>();
        Single<FeatureAvailability>();
        Single<ConcentratedDevelopment>().As<IConcentratedDevelopment>();
        Single<NoNetwork>().As<IConnectionTester>();
        Single<NetworkInfoProvider>().As<INetworkInfoProvider>();
        Single<Pen>().As<IProtobufMessageSerializer>();
        Transient<ProtobufMessageSaveLoader>();
        Single<PlayerStateSaveLoader>();
        Single<StateSaveBlockHolder>();
        Single<PlayerStateRefWrapper>().As<IStateProvider>();
        Single<GameState>();
        AddFeatures<StateConfigsSource, DebugConfigsSource, LivesController, PauseController, WalletController, DailyBonusController>();
        // The string is static and outlives a Game, so the steps of an earlier one must go.
        Feature::steps.clear();
    }
    ~Game() {
        // This runs before the container lets go of its services, so background work can still use
        // them. The two lines after it reset static values that would carry over into the next
        // Game.
        Background::WaitForAll();
        EventManager::isQuitting = false;
        Clock::SetScale(1);
    }

    GameState& State() { return Get<GameState>(); }
    PlayerState& Saved() { return Get<IStateProvider>().State(); }

    void Frames(int count = 10, double seconds = 1 / 60.0) {
        while (count--) {
            // Ends the file work begun in the frame before, so that results depend on the number
            // of frames and not on the speed of the disk.
            Background::WaitForAll();
            Loop::Frame(seconds);
            State().Update();
        }
    }
    // The first ten frames load the state and run the first features. The second phase waits for
    // the event, without which ControllersPostLoaded stays false.
    void Start() {
        GameState::TryCreate();
        Frames();
        EventManager::Fire(EndDownloadRemoteConfigs{});
        Frames();
    }
    /// As progress does it.
    void AddRegion() { Saved().progress->regionsMap.OrNew(0).locations.Add(); }
    void Win() {
        ++Saved().progress->winCount;
        // The event is what tells the game that there is something to save; the count alone
        // changes silently.
        StateChangedEvent::Fire();
    }

private:
    template <class... F> void AddFeatures() { (Single<F>().template As<IStateControllerInterface>(), ...); }
};

/// The wins that a restart would find; -1 without a save.
int WinsOnDisk() {
    // A write still on its way could otherwise be missed.
    Background::WaitForAll();
    std::optional<std::string> bytes = ReadWhole(StateSaveSettings::SavePath());
    return bytes ? Parse<PlayerState>(*bytes)->progress->winCount : -1;
}

struct Answer : Object {
    explicit Answer(Task<bool> task) { Take(task); }
    Task<> Take(Task<bool> task) { value = co_await task; }
    // Empty until the task has ended, which is not the same as the answer false.
    std::optional<bool> value;
};

class GameStateTest : public testing::Test {
protected:
    // Runs when the test's own Game is gone, and keeps its save from being loaded by the next
    // test.
    ~GameStateTest() override { DeleteFolder(Folders::Persistent()); }
    LogRecorder log;
};

}

TEST_F(GameStateTest, StartsInTwoPhasesAndNoFeatureHoldsUpTheOthers) {
    Game game;
    game.Get<LivesController>().failsIn = "Init";
    game.Get<PauseController>().failsIn = "PostLoad";
    EventRecorder events;
    events.Only<State_Init, State_Loaded>();
    events.Show<&State_Loaded::FirstLoad>();

    GameState::TryCreate();
    // Must do nothing, or the steps below would appear twice.
    GameState::TryCreate();
    game.Frames();
    EXPECT_EQ(Feature::steps, "StateConfigsSource.Init DebugConfigsSource.Init StateConfigsSource.PostLoad DebugConfigsSource.PostLoad ");
    EXPECT_EQ(events.Take(), "State_Init");
    EXPECT_TRUE(game.State().Initialized() && !game.State().ControllersPostLoaded());
    EXPECT_EQ(log.errors, 0) << log.text;

    Feature::steps.clear();
    EventManager::Fire(EndDownloadRemoteConfigs{});
    game.Frames();
    // LivesController failed in Init and still gets its PostLoad: a failed step does not shut a
    // feature out of the next one.
    EXPECT_EQ(Feature::steps,
              "LivesController.Init PauseController.Init WalletController.Init "
              "LivesController.PostLoad PauseController.PostLoad WalletController.PostLoad ");
    EXPECT_EQ(events.Take(), "State_Init, State_Loaded(True)");
    EXPECT_TRUE(game.State().ControllersPostLoaded());
    for (const char* fault : {"DailyBonusController could not be made: no bonus", "Init int exc for LivesController. no hotel",
                              "PostLoad int exc for PauseController. no hotel"})
        EXPECT_NE(log.text.find(fault), std::string::npos) << fault;
    EXPECT_EQ(log.errors, 3);
}

TEST_F(GameStateTest, RunsEachFeatureOnceAFrameAndSavesThoughOneFails) {
    Game game;
    game.Start();
    game.Get<LivesController>().failsIn = "Update";
    game.AddRegion();
    // Start has already logged the failure of DailyBonusController, so errors are compared with
    // the count from here.
    int before = game.Get<WalletController>().updates, errors = log.errors;
    game.Win();
    for (int i = 0; i < 90; ++i) {
        game.Frames(1);
        game.State().Update();   // another scene's starter
    }
    // 180 calls of Update in 90 frames make 90 runs.
    EXPECT_EQ(game.Get<WalletController>().updates, before + 90);
    // LivesController throws in every one of these frames, yet one error is logged.
    EXPECT_EQ(log.errors, errors + 1);
    EXPECT_EQ(WinsOnDisk(), 1);
}

TEST_F(GameStateTest, SavesAtMostOnceASecondAndOnlyASoundState) {
    Game game;
    game.Win();   // before anyone listens
    game.Start();
    int errors = log.errors;
    game.Win();
    // Over a second and a half passes, so it is the missing region that holds the save back, not
    // the time.
    game.Frames(100);
    EXPECT_EQ(WinsOnDisk(), -1);
    EXPECT_EQ(log.errors, errors + 1) << "said once, not in each frame";

    game.AddRegion();
    game.Frames(1);
    // AddRegion fires no event, but the earlier change was still waiting. The save holds both
    // wins, the one before Start and the one after.
    EXPECT_EQ(WinsOnDisk(), 2);
    game.Win();
    // 50 frames are 0.83 seconds after the save, and the 12 below make it 1.03. The third and
    // fourth win therefore reach the disk together, and 2 becomes 4.
    game.Frames(50);
    game.Win();
    EXPECT_EQ(WinsOnDisk(), 2);
    game.Frames(12);
    EXPECT_EQ(WinsOnDisk(), 4);

    auto tutorial = Make<Object>();
    // The block lasts as long as the object does: once tutorial is reset, the waiting win is saved
    // without a further call.
    game.Get<StateSaveBlockHolder>().AddBlocker(tutorial.get());
    game.Win();
    game.Frames(100);
    EXPECT_EQ(WinsOnDisk(), 4);
    tutorial.reset();
    game.Frames(2);
    EXPECT_EQ(WinsOnDisk(), 5);
}

TEST_F(GameStateTest, SaysWhetherASaveReachedTheDiskAndTriesAgain) {
    Game game;
    game.Start();
    game.AddRegion();
    game.Win();
    std::string folder = std::filesystem::path(StateSaveSettings::SavePath()).parent_path();
    DeleteFolder(folder);
    // With a file under the folder's name, the save has nowhere to go.
    WriteWhole(folder, "a file where the folder should be");
    Answer refused(game.State().ForceSavePlayerState());
    game.Frames(5);
    EXPECT_EQ(refused.value, false);

    DeleteFile(folder);
    // No new event is fired: the failed save leaves the change waiting, and a later frame tries
    // again.
    game.Frames(100);
    EXPECT_EQ(WinsOnDisk(), 1);
    game.Win();
    game.State().ForceSavePlayerState();
    // The save begun one line above is still running, so there is no answer yet; this caller, too,
    // gets true once it is done.
    Answer alreadyOnItsWay(game.State().ForceSavePlayerState());
    EXPECT_EQ(alreadyOnItsWay.value, std::nullopt);
    game.Frames(5);
    EXPECT_EQ(alreadyOnItsWay.value, true);

    // Now the failure is an exception. The caller gets false instead of it, and the third win is
    // saved after the pen writes again.
    game.Get<Pen>().isDry = true;
    game.Win();
    Answer unwritten(game.State().ForceSavePlayerState());
    game.Frames(5);
    EXPECT_EQ(unwritten.value, false);
    EXPECT_NE(log.text.find("SavePlayerStateAsync. e:'no ink'"), log.text.npos);
    game.Get<Pen>().isDry = false;
    game.Frames(70);
    EXPECT_EQ(WinsOnDisk(), 3);
}

TEST_F(GameStateTest, LeavesTheSaveOfTheFirstGamesUntilItsOwnIsOnTheDisk) {
    const std::string old = Folders::Persistent() + "/save.xml";
    WriteWhole(old, R"(<root version="31"><progress><region><location level="4"/></region></progress></root>)");
    // The order matters: the dry round must leave the old file for the second round, which loads
    // it again, saves in the new format and then has no more need of it.
    for (bool isDry : {true, false}) {
        Game game;
        game.Get<Pen>().isDry = isDry;
        game.Start();
        EXPECT_EQ(game.Saved().progress->regionsMap.At(0).locations[0].levelId->level, 4);
        // -1 means that there is no new save, 0 that there is one without wins.
        EXPECT_EQ(WinsOnDisk(), isDry ? -1 : 0);
        EXPECT_EQ(HasFile(old), isDry);
    }
}

TEST_F(GameStateTest, IsSavedBeforeTheGameEndsAndFoundByTheNext) {
    {
        Game game;
        game.Start();
        game.AddRegion();
        game.Win();
        game.State().ForceSavePlayerState();
        game.Win();   // while the first save is on its way
        auto& application = game.Get<ApplicationDisabler>();
        application.Quit();
        // The second win is not yet on the disk, so the end has to wait for a later frame.
        EXPECT_FALSE(application.HasQuit());
        while (!application.HasQuit()) game.Frames(1);
        EXPECT_EQ(WinsOnDisk(), 2);
    }
    Game game;
    game.Start();
    EXPECT_EQ(game.Saved().progress->winCount, 2);
}

TEST_F(GameStateTest, AReloadTakesWhatIsOnTheDiskUnlessTheGameHasNewer) {
    Game game;
    game.Start();
    game.AddRegion();
    game.Win();
    PlayerState& state = game.Saved();
    EventRecorder events;
    events.Only<State_Init, State_Loaded>();
    events.Show<&State_Loaded::FirstLoad>();

    game.State().Reload();   // saves first
    game.Frames(20);
    EXPECT_EQ(events.Take(), "State_Init, State_Loaded(False)");
    EXPECT_EQ(state.progress->winCount, 1) << "the state itself stays where it was";

    auto tutorial = Make<Object>();
    // With saving blocked, the disk stays at one win while memory has two. The reload must keep
    // the newer state and still raise its version.
    game.Get<StateSaveBlockHolder>().AddBlocker(tutorial.get());
    game.Win();
    game.Saved().stateVersion = 42;   // as it came from an older game on another device
    game.State().Reload();
    game.Frames(20);
    EXPECT_EQ(game.Saved().progress->winCount, 2);
    EXPECT_EQ(game.Saved().stateVersion, GeneralConfigs::StateVersion);
    EXPECT_TRUE(game.State().ControllersPostLoaded());
}

TEST_F(GameStateTest, AReloadLosesNothingThatChangesWhileItReads) {
    Game game;
    game.Start();
    game.AddRegion();
    game.Win();
    game.State().Reload();
    // These wins fall into the frames in which the reload reads. One before and 20 here make 21,
    // and a state read from the disk must not replace them.
    for (int i = 0; i < 20; ++i) {
        game.Win();
        game.Frames(1);
    }
    EXPECT_EQ(game.Saved().progress->winCount, 21);
    game.Frames(70);
    EXPECT_EQ(WinsOnDisk(), 21);
}

namespace {

/// Has something to change when others hear that the level has ended, or the game.
struct LateFeature : Object {
    // Made after Start, it subscribes later than whatever Start has set up, and changes the state
    // in the middle of an event.
    explicit LateFeature(Game& game) : game(game) {
        Listen<Level_End, &LateFeature::Win>();
        Listen<&LateFeature::Win>(game.Get<ApplicationDisabler>().OnQuit);
    }
    void Win() { game.Win(); }
    Game& game;
};

}

TEST_F(GameStateTest, OneSaveHoldsWhatAllFeaturesMakeOfAnEvent) {
    Game game;
    game.Start();
    game.AddRegion();
    LateFeature feature(game);
    game.Win();
    EventManager::Fire(Level_End{});
    game.Frames(2);
    // The win from before and the one added during Level_End: 1 + 1.
    EXPECT_EQ(WinsOnDisk(), 2);

    auto& application = game.Get<ApplicationDisabler>();
    application.Quit();
    ++game.Saved().progress->winCount;   // by a scene that ends; nobody hears of it any more
    while (!application.HasQuit()) game.Frames(1);
    // From 2, the listener's win on quitting makes 3 and the silent one makes 4, so the last save
    // must take the state later than the call of Quit.
    EXPECT_EQ(WinsOnDisk(), 4);
}

TEST_F(GameStateTest, AResetIsOnTheDiskBeforeTheGameEnds) {
    Game game;
    game.Start();
    game.AddRegion();
    game.Win();
    game.Frames(70);
    EXPECT_EQ(WinsOnDisk(), 1);
    EventManager::Fire(ResetProgress{});
    // The cleared state has to be written first, so quitting does not begin within the event.
    EXPECT_FALSE(ApplicationDisabler::IsQuitting());
    while (!game.Get<ApplicationDisabler>().HasQuit()) game.Frames(1);
    // 0 and not -1: the save is still there, with the cleared state in it.
    EXPECT_EQ(WinsOnDisk(), 0);
}

TEST_F(GameStateTest, HearsOfTheFocusFromManyScenesAndTellsOnce) {
    Game game;
    game.Start();
    game.AddRegion();
    game.Win();
    EventRecorder events;
    events.Show<&State_AppFocus::Focus>();
    events.Show<&State_AppPause::Pause>();
    // Focus begins as true and pause as false, so the first value of each list changes nothing,
    // and neither do repeated ones.
    for (bool hasFocus : {true, false, false, true, true}) game.State().OnAppFocus(hasFocus);
    for (bool isPaused : {false, true, true, false}) GameState::OnAppPause(isPaused);
    EXPECT_EQ(events.Take(), "State_AppFocus(False), State_AppFocus(True), State_AppPause(True), State_AppPause(False)");
    game.Frames(1);
    EXPECT_EQ(WinsOnDisk(), 1);
}

}
