/*
 * Runs the scene loaders, the hotel loader, the loading screen and the window manager together on
 * small scene files in a temporary folder, with a test network and test progress. The fixture
 * fills a container and sets up two hotels and the player's level; Finish then drives frames until
 * a task ends, and gives its error text. The tests compare which scenes stand, which events came
 * in which order, and whether all is at rest after success, failure, refusal and fallback.
 */
#include "engine/object/Scenes.h"
#include "content/bundles/BundlesController.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/network/NetworkController.h"
#include "core/time/PauseController.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/net/Http.h"
#include "engine/object/Owned.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/NodePlan.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/TestProgress.h"
#include "tests/EventRecorder.h"
#include "ui/bundles/BundleErrorViewAgregator.h"
#include "ui/loading/LoadingScreen.h"
#include "ui/loading/LoadingScreenSkinDataSet.h"
#include "ui/scenes/BundleNotActualHotelPopup.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/HotelLoader.h"
#include "ui/scenes/ILobbyStarter.h"
#include "ui/scenes/SceneLoader.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/scenes/ScenesLoadingController.h"
#include "ui/scenes/StartMenuBundleController.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <gtest/gtest.h>

namespace velmora {
class LoadBundleFailedWindow;
}

using namespace velmora;

namespace {

const WindowSample<BundleNotActualHotelPopup> anotherHotel("", std::string("Regrata"));

class TestLobby : public Component, public ILobbyStarter {
public:
    // The files that Write makes all have this component, GameScene and EntryPoint too, so the
    // count tells how often a lobby was started, not how many scenes hold one.
    void StartMenu(bool) override { ++timesShown; }
    // Static, so it outlives the scenes and the fixture; the constructor sets it back to 0 for
    // each test.
    static inline int timesShown = 0;
};

/// Hears how a task ends.
struct Listener : Object {
    // Catches the task's exception and keeps its text, so that a test can compare it; failure
    // stays empty when the task ends well.
    Task<> Hear(Task<> task) {
        try {
            co_await task;
        } catch (const std::exception& error) { failure = error.what(); }
    }
    std::string failure;
};

class ScenesTest : public testing::Test {
protected:
    ScenesTest() {
        ForgetPlans();
        TestLobby::timesShown = 0;
        ComponentTypes::Add<TestLobby>();
        WriteWhole(assets / "loading/default.json", R"({"components": {"LoadingScreenView": {}}})");
        WriteWhole(assets / "texts/English/hotels.json", R"({"Hotels/OldNewYork/Name": "Old New York", "Hotels/Regrata/Name": "Regrata"})");
        for (const char* scene : {"EntryPoint", "GameScene", "OldNewYork", "Regrata"}) Write(scene);

        Container& c = game.container;
        // Both hotels get a group in a catalog that lists no files to download, so nothing is
        // missing until a test adds a "remote" catalog.
        game.assets.AddCatalog("here", R"({"groups": {"OldNewYork": ["scenes/"], "Regrata": ["scenes/"]}})");
        c.Single<Http>();
        c.Single<Texts>();
        c.Single<Scenes>();
        c.Single<PauseController>();
        c.Single(network).As<INetworkInfoProvider>();
        c.Single<NetworkController>();
        c.Single<BundlesController>();
        c.Single(skins);
        c.Single<LoadingScreen>();
        c.Single<WindowManager>();
        c.Single<BundleErrorViewAgregator>().As<IBundleErrorView>();
        c.Single<SceneStateProvider>();
        c.Single<ScenesLoadingController>();
        c.Single<HotelLoader>();
        c.Single<SceneLoader>().As<ISceneLoader>();
        c.Single<BundleSceneManager>();
        game.AddHotel("Core", "OldNewYork", 0, 0);
        game.AddHotel("Core", "Regrata", 0, 1);
        game.Load();
        // Region 0, hotel 1, level 0: the player is in Regrata, with OldNewYork before it. That is
        // why OldNewYork can stand in for Regrata, and why the play button leads to Regrata.
        game.Core().DebugSetLevel({0, 1, 0});
    }
    // Plans made from this test's files must not reach the next test, which writes its own.
    ~ScenesTest() override { ForgetPlans(); }

    template <class T> T& Get() { return game.container.Get<T>(); }

    void Write(const std::string& scene) { WriteWhole(assets / ("scenes/" + scene + ".json"), R"({"components": {"TestLobby": {}}})"); }
    /// Runs frames until it has ended; gives why it failed.
    std::string Finish(Task<> task) {
        // Declared before the task that writes into it, so the listener is destroyed after it.
        Owned<Listener> listener = Make<Listener>();
        Task<> heard = listener->Hear(task);
        // At 0.05 a frame, 10,000 frames make 500, so a task that hangs fails the check below
        // instead of blocking the run. A task that has ended already costs no frame, which the
        // test of refusals relies on.
        for (int i = 0; i < 10'000 && !heard.IsDone(); ++i) Frame();
        EXPECT_TRUE(heard.IsDone());
        return listener->failure;
    }
    std::string LoadScene(std::string name) { return Finish(Get<SceneLoader>().LoadScene(std::move(name))); }
    void Frame() {
        // Background work is waited for first, so its results are there for the frame whatever the
        // speed of the threads.
        Background::WaitForAll();
        Loop::Frame(0.05);
    }
    // Four states must agree, since each is kept on its own: the queue of requests, the load of a
    // scene, the load of a hotel and the screen. One left set after a failure shows up here.
    bool IsAtRest() {
        return !Get<SceneLoader>().LoadingInProgress() && !Get<ScenesLoadingController>().IsLoading() && !Get<HotelLoader>().IsLoading() &&
               !Get<LoadingScreen>().IsVisible();
    }
    // The names in order of arrival, each with a space after it: "GameScene OldNewYork " says that
    // the lobby's scene came first.
    std::string Standing() {
        std::string names;
        for (const Node* scene : Get<Scenes>().Loaded()) names += scene->name + " ";
        return names;
    }

    struct Network : Object, INetworkInfoProvider {
        NetworkReachability ConnectionType() const override { return {}; }
        bool IsNetworkReachable() const override { return true; }
        bool IsNetworkPhysicalActive() const override { return true; }
        bool IsNetworkReachabilityValid() const override { return true; }
        Task<bool> ForceUpdateNetworkReachability() override { co_return true; }
        TimeSpan TimeSinceReachabilityUpdated() const override { return {}; }
        OverrideNetworkReachabilityState GetOverride() const override { return {}; }
        void SetOverride(OverrideNetworkReachabilityState) override {}
    };

    // Members are destroyed in reverse order, so game, with its container, goes first, while the
    // network, the skins and the files that its services use still exist.
    TemporaryAssets assets;
    Network network;
    ApplicationConfig<LoadingScreenSkinDataSet> skins{LoadingScreenSkinDataSet()};
    TestProgress game;
};

}

TEST_F(ScenesTest, AreToldOfInOneOrder) {
    // Done before the recorder exists, so the way to the start menu is not among the events of the
    // first step.
    ASSERT_EQ(LoadScene("EntryPoint"), "");
    EventRecorder events;
    events.Only<LoadingScreenAction, UnloadingHotelBegin, UnloadingHotelComplete, OnHotelChangeStart, LoadingHotelStart,
                LoadingHotelComplete>();
    events.Show<LoadingScreenAction>(
        [](const LoadingScreenAction& action) { return action.Subj == LoadingScreenAction::Subject::Shown ? "Shown" : "Hidden"; });
    const std::string shown = "LoadingScreenAction(Shown)", hidden = "LoadingScreenAction(Hidden)";
    const std::string unload = "UnloadingHotelBegin, UnloadingHotelComplete";
    // What loading a hotel adds by itself. Its Shown and Hidden lie inside the pair with which
    // Replace begins and ends.
    const std::string load = shown + ", OnHotelChangeStart, LoadingHotelStart, " + hidden + ", LoadingHotelComplete";

    // Step one has an extra Shown: no hotel stands yet, so GameScene loads by its template, which
    // shows the screen again. In step two GameScene stays and just the hotel changes. Step three
    // reloads both, yet with the same events, since the old Regrata still stands while GameScene
    // is loaded and the template is not used. Step four goes through ReplaceAll, so the whole load
    // lies between Begin and Complete.
    struct {
        std::string wanted, standing, events;
    } steps[] = {
        {"OldNewYork", "GameScene OldNewYork ", shown + ", " + shown + ", " + load + ", " + hidden},
        {"Regrata", "GameScene Regrata ", shown + ", " + unload + ", " + load + ", " + hidden},
        {"Regrata", "GameScene Regrata ", shown + ", " + unload + ", " + load + ", " + hidden},   // begins anew
        {"EntryPoint", "EntryPoint ", "UnloadingHotelBegin, " + shown + ", " + hidden + ", UnloadingHotelComplete"},
    };
    for (const auto& step : steps) {
        ASSERT_EQ(LoadScene(step.wanted), "") << step.wanted;
        Frame();
        EXPECT_EQ(Standing(), step.standing);
        EXPECT_EQ(events.Take(), step.events) << step.wanted;
    }
    // Steps one to three each start a lobby once; the start menu adds none.
    EXPECT_EQ(TestLobby::timesShown, 3);
}

TEST_F(ScenesTest, LeadBackToTheStartMenuWhenOneCanNotBeLoaded) {
    LogRecorder log;
    ASSERT_EQ(LoadScene("EntryPoint"), "");
    // A broken GameScene fails while EntryPoint still stands, so the menu is simply kept. Broken
    // hotels fail after it has gone, so it must be loaded again; both are broken, or OldNewYork
    // would step in for Regrata.
    for (std::vector<std::string> broken : {std::vector<std::string>{"GameScene"}, {"Regrata", "OldNewYork"}}) {
        for (const std::string& scene : broken) WriteWhole(assets / ("scenes/" + scene + ".json"), "{");
        ForgetPlans();
        EXPECT_NE(LoadScene("Regrata"), "");
        EXPECT_TRUE(IsAtRest()) << broken[0];
        EXPECT_EQ(Standing(), "EntryPoint ");
        EXPECT_TRUE(Get<WindowManager>().IsWindowOpened<LoadBundleFailedWindow>());
        Get<WindowManager>().HideAllWindows();
        for (const std::string& scene : broken) Write(scene);
        ForgetPlans();
    }

    WriteWhole(assets / "scenes/GameScene.json", "{");
    // The second request waits for its turn while the first fails and goes back to the menu, and
    // is then carried out as if nothing had happened.
    Task<> first = Get<SceneLoader>().LoadScene("Regrata"), second = Get<SceneLoader>().LoadScene("OldNewYork");
    EXPECT_NE(Finish(first), "");
    Write("GameScene");
    EXPECT_EQ(Finish(second), "");
    EXPECT_EQ(Standing(), "GameScene OldNewYork ");
    EXPECT_TRUE(IsAtRest());

    WriteWhole(assets / "scenes/EntryPoint.json", "{");
    // The fixture writes no RestartScene. It is needed here because the menu can't fall back on
    // EntryPoint when EntryPoint is what failed.
    Write("RestartScene");
    ForgetPlans();
    EXPECT_NE(LoadScene("EntryPoint"), "");
    EXPECT_EQ(Standing(), "RestartScene ") << "the same menu";

    // Both names are refused before the request is counted or takes a turn, so there is no way
    // back to the menu and the standing scene stays.
    EXPECT_EQ(LoadScene(""), "SceneName is null or empty");
    EXPECT_EQ(LoadScene("Nowhere"), "The handler for loading scene: Nowhere wasn't found");
    EXPECT_EQ(Standing(), "RestartScene ");
}

TEST_F(ScenesTest, RefuseASecondOneBeforeItChangesAnything) {
    // A task runs up to its first wait as soon as it is called, so the load is already under way
    // when the next line asks for another.
    Task<> menu = Get<ScenesLoadingController>().LoadSceneByTemplate("EntryPoint", true);
    EXPECT_EQ(Finish(Get<ScenesLoadingController>().LoadSceneByTemplate("GameScene", false)),
              "Trying to load during already running loading. Scene name: GameScene.");
    EXPECT_EQ(Finish(menu), "");

    Task<> first = Get<HotelLoader>().Load("OldNewYork");
    EventRecorder events;
    // The refusal comes at once and Finish runs no frame, so the first load can't add events of
    // its own to the recorder.
    EXPECT_EQ(Finish(Get<HotelLoader>().Load("Regrata")), "[HotelLoader] scene already loading");
    EXPECT_EQ(events.Take(), "");
    EXPECT_EQ(Finish(first), "");
    // Asked directly, HotelLoader neither removes the start menu nor brings GameScene; both are
    // the work of SceneLoader.
    EXPECT_EQ(Standing(), "EntryPoint OldNewYork ");
    EXPECT_TRUE(game.State().progress->regionsMap.Find(0)->locations[0].hasVisitedHotelLobby);
}

TEST_F(ScenesTest, TakeAnotherHotelWhenTheContentCanNotBeHad) {
    LogRecorder log;
    Assets& content = Get<Assets>();
    // Downloads are sent to a port of this machine where no server is expected, so remote content
    // can't come.
    content.toUrl = [](const std::string& address) { return "http://127.0.0.1:1/" + address; };
    auto withRemoteFile = [](const std::string& groups) {
        return R"({"files": [{"address": "lights.json", "size": 5, "sha256": ")" + std::string(64, 'a') + R"("}], "groups": {)" + groups +
               "}}";
    };
    // Regrata now needs a file that can't be had, while OldNewYork needs none and takes its place;
    // the progress moves to OldNewYork with it.
    ASSERT_TRUE(content.AddCatalog("remote", withRemoteFile(R"("Regrata": ["lights"])")));
    EXPECT_EQ(LoadScene("Regrata"), "");
    EXPECT_EQ(Standing(), "GameScene OldNewYork ");
    EXPECT_EQ(game.Core().CurrentLocation()->Name, "OldNewYork");
    EXPECT_TRUE(Get<BundleSceneManager>().IsInAnother()) << "the lobby tells why";

    // Without any, it tries again after a while, and gives up in the end.
    ASSERT_TRUE(content.AddCatalog("remote", withRemoteFile(R"("Regrata": ["lights"], "OldNewYork": ["lights"])")));
    // More than 12 must pass on the clock before the load gives up, which shows that it did not
    // fail at the first try.
    const double start = Clock::Now();
    EXPECT_EQ(LoadScene("Regrata"), "[HotelLoader] There is no hotel whose content can be had");
    EXPECT_GT(Clock::Now() - start, 3 + 9);
    EXPECT_EQ(Standing(), "EntryPoint ");
    EXPECT_TRUE(IsAtRest());

    Task<> cancel = Get<BundleErrorViewAgregator>().CancelFailedBundles({Get<BundlesController>().CreateBundlesListener("Regrata")});
    EXPECT_TRUE(cancel.IsDone()) << "there is nowhere else to go";
    EXPECT_TRUE(IsAtRest());

    // What has come in the end is no longer told to be missing.
    content.RemoveCatalog("remote");
    // Without the remote catalog Regrata needs no download again, so the same request succeeds.
    EXPECT_EQ(LoadScene("Regrata"), "");
    EXPECT_FALSE(Get<BundleErrorViewAgregator>().IsWanted());
}

TEST_F(ScenesTest, FromAServerThatAreMoreThanThisGameCanMakeGiveWay) {
    LogRecorder log;
    const std::string published = assets / "published.json";
    WriteWhole(published, R"({"components": {"HeliPad": {}}})");
    // The lambda refers to the local variable published, and the hook is static, so it must be put
    // back before the test ends. The checks up to there are EXPECT, which go on after a failure;
    // an ASSERT could leave the hook in place.
    auto findNewer = std::exchange(
        Folders::findNewer, [&](const std::string& address) { return address == "scenes/Regrata.json" ? published : std::string(); });
    EXPECT_EQ(LoadScene("Regrata"), "");
    EXPECT_EQ(Standing(), "GameScene Regrata ") << "as it came with the game";
    EXPECT_EQ(LoadScene("EntryPoint"), "");

    // With the game's own file gone, just the published one is left, and it asks for a component,
    // HeliPad, that this test does not register.
    DeleteFile(assets / "scenes/Regrata.json");
    ForgetPlans();
    EXPECT_EQ(LoadScene("Regrata"), "");
    EXPECT_EQ(Standing(), "GameScene OldNewYork ") << "it never came with the game";
    EXPECT_TRUE(Get<BundleSceneManager>().IsInAnother()) << "the lobby tells why";
    Folders::findNewer = findNewer;
}

TEST_F(ScenesTest, OfAHotelMayHaveAnotherNameThanTheHotel) {
    Get<Assets>().AddCatalog("winter", R"({"groups": {"Winter": ["scenes/Winter"]}})");
    Write("Winter");
    ASSERT_EQ(LoadScene("OldNewYork"), "");
    // From here on the hotel Regrata has the scene "Winter", so its own scene file, which still
    // exists, must not be the one that is loaded.
    game.configs.infos["Core"]["Regrata"]->BalanceDictionary["Default"].Main.SceneName = "Winter";
    // Region 0 and hotel 1 are the place where the fixture added Regrata.
    EXPECT_EQ(Finish(Get<BundleSceneManager>().LoadHotelScene(0, 1)), "");
    EXPECT_EQ(Standing(), "GameScene Winter ");
    EXPECT_EQ(game.Core().CurrentLocation()->Name, "Regrata");
    EXPECT_EQ(Get<SceneStateProvider>().GetHotelOf("Winter")->Name, "Regrata");
}

TEST_F(ScenesTest, AreOpenedByThePlayButtonOnce) {
    WriteWhole(assets / "scenes/EntryPoint.json", R"({"components": {"StartMenuBundleController": {}}, "children": [
        {"part": "defaultButtonPanel", "children": [{"part": "playButon"}]}, {"part": "loadingProgressPanel", "children": [{"part": "progressBar"}]}]})");
    ASSERT_EQ(LoadScene("EntryPoint"), "");
    Ref<StartMenuBundleController> menu = Get<Scenes>().Stage().Find<StartMenuBundleController>();
    EXPECT_TRUE(menu->IsReady());
    Ref<Button> play = Get<Scenes>().Stage().Find<Button>();
    // Two clicks without a frame between them: the second must not ask for another load, which the
    // single lobby start below confirms.
    play->Click();
    play->Click();
    while (!IsAtRest()) Frame();
    EXPECT_EQ(Standing(), "GameScene Regrata ");
    EXPECT_EQ(TestLobby::timesShown, 1);

    // Hotel 0 is OldNewYork: the player can go back from Regrata to a hotel that came before it.
    EXPECT_EQ(Finish(Get<BundleSceneManager>().LoadHotelScene(0, 0)), "");
    EXPECT_EQ(Standing(), "GameScene OldNewYork ");
}
