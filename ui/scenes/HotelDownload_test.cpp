/*
 * Lets a player ask for a hotel whose content lies on a local server, and follows him through
 * cancelling, a failed download, a second try and success. The fixture's server answers with an
 * error until the test sets works. The samples at the top open the same windows with a fresh
 * listener each.
 */
#include "content/ContentFixture.h"
#include "engine/ui/Pointer.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

class BundleNetworkErrorWindow;
class LoadBundleFailedWindow;

// Given stands for the second argument of the window's Setup: it is default-constructed and
// converts to what that Setup takes.
template <class Popup, class Given> struct MissingHotelSample : AnyWindowSample {
    explicit MissingHotelSample() : AnyWindowSample(TypeOf<Popup>(), "", &SetUp) {}
    static Task<> SetUp(WindowController& window) {
        BundlesController& bundles = Inject();
        return SetUpWindow(static_cast<Popup&>(window), bundles.CreateBundlesListener("Regrata"), Given());
    }
};
/// Whoever waits for it.
struct Waiting {
    // The new flag starts out false, as one who has not yet waited.
    operator std::shared_ptr<bool>() const { return std::make_shared<bool>(); }
};
static const MissingHotelSample<BundleAchievementsPopup, Waiting> achievement;
static const MissingHotelSample<BundleBonusesPopup, Waiting> bonus;
static const MissingHotelSample<BundleLocSwitchPopup, Waiting> nextHotel;
// This window's Setup takes a bool, and true_type converts to true: it may be cancelled.
static const MissingHotelSample<BundleStartMenuPopup, std::true_type> startMenu;

/// Regrata lies on a server, which works when the test says so.
struct HotelDownload : StartedGame {
    HotelDownload() {
        Assets& assets = game.Get<Assets>();
        assets.toUrl = [this](const std::string& address) { return server / address; };
        assets.AddCatalog("remote", ContentFixture::CatalogOf({{"regrata", content}}, R"("Regrata": ["regrata"])"));
    }
    void RunUntil(const std::function<bool()>& isSo) {
        // The limit of 200 steps makes a condition that is not met fail the test instead of
        // hanging it.
        for (int i = 0; i < 200 && !isSo(); ++i) Frames(0.1);
        EXPECT_TRUE(isSo());
        Frames(1);
    }
    bool IsOpen(WindowType type) { return windows.IsWindowOpened(type); }

    const std::string content = std::string(200'000, 'r');
    // Atomic, since the server's reply may be made on another thread than the one the test runs
    // on. It and the content are declared before the server, so they outlive it.
    std::atomic<bool> works = false;
    LocalServer server{
        {{"regrata", [this](const std::string&) { return LocalServer::Reply(content, works ? "200 OK" : "404 Not Found"); }}}};
    ActivityBlocker alone{"test"};
    WindowManager& windows = game.Get<WindowManager>();
    BundleSceneManager& hotels = game.Get<BundleSceneManager>();
};

// Records how far the player has got: he "waits" until Fetch answers, then "goes" or "stays".
struct HotelVisitor : Object {
    Task<> Go(BundleSceneManager& hotels) {
        outcome = "waits";
        outcome = co_await hotels.Fetch<BundleLocSwitchPopup>("Regrata") ? "goes" : "stays";
    }
    std::string outcome;
};

TEST_F(HotelDownload, TakesThereWhoHasWaited) {
    HotelVisitor player;
    // Not awaited: the task goes on by itself while RunUntil drives the frames.
    player.Go(hotels);
    RunUntil([&] { return IsOpen(windowType<BundleLocSwitchPopup>); });
    // Cancelling closes the window with the flag still false, so Fetch answers that he stays.
    ASSERT_TRUE(TapByName(scenes.Stage(), "CancelButton"));
    RunUntil([&] { return player.outcome == "stays"; });

    player.Go(hotels);
    RunUntil([&] { return IsOpen(windowType<BundleLocSwitchPopup>); });
    ASSERT_TRUE(TapByName(scenes.Stage(), "LoadButton"));
    // Either of the two windows counts as the failure being told.
    RunUntil([&] { return IsOpen(windowType<LoadBundleFailedWindow>) || IsOpen(windowType<BundleNetworkErrorWindow>); });
    // A failed download leaves the popup open, so Fetch has not answered yet.
    EXPECT_EQ(player.outcome, "waits");
    works = true;
    ASSERT_TRUE(TapByName(scenes.Stage(), "reloadButton"));
    RunUntil([&] { return player.outcome == "goes"; });
    EXPECT_TRUE(windows.IsFree());
    // Nothing is missing now, so Fetch answers without a window, and the outcome is there before
    // another frame runs.
    player.Go(hotels);
    EXPECT_EQ(player.outcome, "goes") << "it is here";
}

}
