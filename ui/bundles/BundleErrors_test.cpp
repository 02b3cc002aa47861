/*
 * Drives the error windows with downloads from a local server. The fixture fills the container,
 * steps the frame loop by hand and taps buttons by their node names. The first test calls Show
 * itself and follows the lobby's way; the second opens a popup that makes errors show at once. The
 * samples set up each window with one listed hotel.
 */
#include "content/ContentFixture.h"
#include "core/analytics/AnalyticsController.h"
#include "core/time/PauseController.h"
#include "engine/Loop.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/NodePlan.h"
#include "engine/ui/Pointer.h"
#include "ui/bundles/BundleErrorWindows.h"
#include "ui/scenes/HotelDownloadPopup.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

namespace {

/// With the hotel that did not come.
template <class T> struct HotelSample : AnyWindowSample {
    HotelSample() : AnyWindowSample(TypeOf<T>(), "hotel", &SetUp) {}
    static Task<> SetUp(WindowController& window) {
        BundlesController& bundles = Inject();
        static_cast<T&>(window).Setup({bundles.CreateBundlesListener("Regrata")});
        return {};
    }
};
const HotelSample<LoadBundleFailedWindow> failedSample;
const HotelSample<BundleNetworkErrorWindow> networkSample;
const HotelSample<BundleDiskSpaceErrorWindow> diskSample;

struct BundleErrorsTest : ContentFixture {
    BundleErrorsTest() {
        assets.toUrl = [this](const std::string& address) { return server / address; };
        // The three fail differently: "maps" gets a 404 until hasMaps is set, "skins" has no reply
        // on the server, and "forged" is sent other content than the catalog has for it.
        assets.AddCatalog("main", CatalogOf({{"maps", "maps"}, {"skins", "skins"}, {"forged", "honest"}}));
        container.Get<Scenes>().Stage().rect = {0, 0, 1920, 1080};
    }
    // Done at both ends, so that plans neither come in from an earlier test nor go on to a later
    // one.
    ~BundleErrorsTest() override { ForgetPlans(); }
    // Runs as the initializer of `windows`, thus before the constructor's body, which already
    // needs Scenes.
    WindowManager& Prepare() {
        ForgetPlans();   // of the game's own windows: these are automatic
        container.Single<Texts>();
        container.Single<Scenes>();
        container.Single<Pointer>();
        container.Single<PauseController>();
        container.Single<AnalyticsController>();
        container.Single<WindowManager>();
        container.Single<BundleErrorViewAgregator>().As<IBundleErrorView>();
        return container.Get<WindowManager>();
    }

    DownloadBundlesListenerRef Download(const std::string& key) {
        DownloadBundlesListenerRef listener = container.Get<BundlesController>().CreateBundlesListener(key);
        // Returns when the download has ended, whether it came or failed; the caller looks at the
        // listener.
        listener->StartLoadBundle();
        while (!listener->IsDownloadCompleted()) Run(1 / 60.0);
        return listener;
    }
    void Run(double seconds) {
        // Background work is finished before each frame, so the frame finds its results. The end
        // is set by the real clock, while each frame is told that 1/60 second has passed.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
        }
    }
    bool Tap(std::string_view button) {
        bool isTapped = TapByName(container.Get<Scenes>().Stage(), button);
        // Gives the window a second to close and the next one time to open.
        Run(1);
        return isTapped;
    }
    bool IsOpen(WindowType type) { return windows.IsWindowOpened(type); }

    // The order of these members counts: the server's reply reads hasMaps, and `errors` comes from
    // the container that Prepare has filled.
    std::atomic<bool> hasMaps = false;
    LocalServer server{{{"maps", [this](const std::string&) { return LocalServer::Reply("maps", hasMaps ? "200 OK" : "404 Not Found"); }},
                        {"forged", [](const std::string&) { return LocalServer::Reply("forged"); }}}};
    WindowManager& windows = Prepare();
    BundleErrorViewAgregator& errors = container.Get<BundleErrorViewAgregator>();
};

}

TEST_F(BundleErrorsTest, WaitForTheLobbyAndComeOneKindAfterTheOther) {
    EXPECT_FALSE(errors.IsWanted());
    DownloadBundlesListenerRef maps = Download("maps"), skins = Download("skins"), forged = Download("forged");
    Run(1);
    // No window that shows errors at once is open, so the three failures just wait.
    EXPECT_TRUE(windows.IsFree());

    // Kept in a variable, since the task goes on through all the windows that are tapped below.
    Task<> activity = errors.Show();
    Run(1);
    EXPECT_TRUE(IsOpen(windowType<BundleNetworkErrorWindow>));
    hasMaps = true;
    // Loads both network failures again. The maps come now; the skins fail anew and go behind
    // "forged" in the list, which is why the window for broken content is next.
    EXPECT_TRUE(Tap("reloadButton"));
    EXPECT_TRUE(maps->IsAlreadyDownloaded());
    EXPECT_TRUE(IsOpen(windowType<LoadBundleFailedWindow>));

    EXPECT_TRUE(Tap("tryLaterButton"));
    EXPECT_TRUE(IsOpen(windowType<BundleNetworkErrorWindow>)) << "the skins have failed again";
    EXPECT_TRUE(Tap("tryLaterButton"));
    EXPECT_TRUE(activity.IsDone());
    EXPECT_FALSE(errors.IsWanted());
}

TEST_F(BundleErrorsTest, AreShownAtOnceWhereContentWasAskedFor) {
    struct Owner : Object {
        explicit Owner(DownloadBundlesListener& listener) { Listen<&Owner::OnCancel>(listener.CancelReloadEvent); }
        void OnCancel() { isCancelled = true; }
        bool isCancelled = false;
    };
    // This popup is among the windows where errors show at once, and it stays open for the whole
    // test.
    windows.ShowWindow<BundleAchievementsPopup>("test", container.Get<BundlesController>().CreateBundlesListener("honest"),
                                                std::make_shared<bool>());
    Run(1);
    DownloadBundlesListenerRef maps = Download("maps");
    Owner owner(*maps);
    Run(1);
    // Fails while the window for the maps is open, so it opens none of its own and waits for that
    // one to close.
    Download("skins");
    EXPECT_TRUE(IsOpen(windowType<BundleNetworkErrorWindow>));
    EXPECT_TRUE(Tap("tryLaterButton"));
    EXPECT_TRUE(owner.isCancelled);
    EXPECT_TRUE(IsOpen(windowType<BundleNetworkErrorWindow>)) << "for the skins";
    EXPECT_TRUE(Tap("tryLaterButton"));
    EXPECT_FALSE(IsOpen(windowType<BundleNetworkErrorWindow>));

    DownloadBundlesListenerRef again = Download("maps");
    Owner quick(*again);
    // Too short for the window to finish opening: the tap has to work at that moment too.
    Run(0.1);
    TapByName(container.Get<Scenes>().Stage(), "tryLaterButton");
    Run(1);
    EXPECT_TRUE(quick.isCancelled) << "also while the window still opens";
    EXPECT_FALSE(IsOpen(windowType<BundleNetworkErrorWindow>));
}

}
