/*
 * Checks the ways from one hotel to another: the map, the window of cards that takes its place
 * when remote settings switch the map off, the lessons around them, and the download of a hotel
 * that is not on the device. The tests put the progress where they need it, tap nodes by name, let
 * game time pass with Frames, and then compare the loaded scene with the current level. Settings
 * are replaced through a local Container, which has to hold the double before the controller that
 * depends on it is made. Waiting is needed after each tap that opens a window or changes the
 * scene.
 */
#include "content/ContentFixture.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include "engine/ui/Pointer.h"
#include "hotels/lessons/HotelsMapWindowTutor.h"
#include "hotels/map/HotelChooserWindow.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/LocSwitchWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "level/tutorial/ShowTutor.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/HotelCyclicLevelsRestrictionController.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/scenes/SceneStateProvider.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"
#include <filesystem>

namespace velmora {

// The object is static, so the base gets the popup's type and its set-up function during static
// initialization, before a test runs. SetUp asks for the bundles controller only when it is
// called, because no game exists that early.
static const struct DownloadSample : AnyWindowSample {
    DownloadSample() : AnyWindowSample(TypeOf<BundleHotelChooserPopup>(), "", &SetUp) {}
    static Task<> SetUp(WindowController& window) {
        BundlesController& bundles = Inject();
        return SetUpWindow(static_cast<BundleHotelChooserPopup&>(window), bundles.CreateBundlesListener("Regrata"), true);
    }
} download;

struct HotelsMapTest : StartedGame {
    // Tries the hotel where the map opens and, if it is not there, once more after one step to the
    // left. It does not check that the hotel was entered, so a test can also use it for a locked
    // one. A failed ASSERT here leaves this helper only; the test goes on to its own checks.
    void GoTo(std::string_view hotel) {
        windows.ShowWindow<HotelMapsWindow>("test");
        Frames(7);
        if (!TapByName(scenes.Stage(), hotel)) {   // it lies further back
            ASSERT_TRUE(TapByName(scenes.Stage(), "leftArrowButton"));
            Frames(1);
            ASSERT_TRUE(TapByName(scenes.Stage(), hotel));
        }
        Frames(4);
    }
    ActivityBlocker alone{"test"};   // nothing pops up
    std::string Hotel() { return game.Get<SceneStateProvider>().GetLoadedHotelScene(); }
    // Asked for anew at each call and not kept, because the current strategy can change during a
    // test, as it does around CoralPalace.
    ProgressStrategy& Progress() { return game.Get<ProgressControllerFacade>().CurrentProgress(); }
    HotelMapsSaveProvider& map = game.Get<HotelMapsSaveProvider>();
    WindowManager& windows = game.Get<WindowManager>();
};

TEST_F(HotelsMapTest, LeadsIntoTheNextHotelAndBackWithoutARestart) {
    GoTo("Regrata");
    EXPECT_EQ(Hotel(), "OldNewYork") << "it is still locked";
    EXPECT_TRUE(windows.CurrentWindow<HotelMapsWindow>());
    EXPECT_TRUE(TapByName(scenes.Stage(), "OldNewYork"));

    // The end of the first hotel's story is what unlocks the second; the same tap that was refused
    // above now leads there.
    Progress().DebugSetLevel(EndOfStory(0));
    GoTo("Regrata");
    EXPECT_EQ(Hotel(), "Regrata");
    EXPECT_EQ(Progress().CurrentLevelId(), LevelId(0, 1, 0));
    EXPECT_TRUE(windows.IsFree());
    EXPECT_EQ(map.LastShownUnlockedCoreHotelAnimationLocationName(), "Regrata");

    GoTo("OldNewYork");
    EXPECT_EQ(Hotel(), "OldNewYork");
    // Each of the two hotels keeps its own place: the second began at level 0, and the first is
    // found again where its story ended.
    EXPECT_EQ(Progress().CurrentLevelId(), EndOfStory(0));
}

/// Whoever closes the map without a choice is taken to the new hotel too.
TEST_F(HotelsMapTest, OpensAfterTheLastLevelOfAHotel) {
    // One level before the end, so that the single CompleteLevel below crosses it.
    Progress().DebugSetLevel({0, 0, EndOfStory(0).level - 1});
    ShowTutor lessons;
    EXPECT_FALSE(lessons.IsWanted());
    Progress().CompleteLevel(true);
    EXPECT_FALSE(lessons.IsWanted()) << "it was not won just now";
    // Reaching the end is not enough for the lesson. It also wants this mark of a level won just
    // now, which CompleteLevel alone did not leave behind.
    Progress().LevelJustCompleted().Set(true);
    ASSERT_TRUE(lessons.IsWanted());
    // The task is kept in a variable so that the lesson goes on running while the frames pass.
    Task<> showing = lessons.Show();
    Frames(2);
    ASSERT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    Frames(7);
    EXPECT_FALSE(lessons.IsWanted()) << "once";
    ASSERT_TRUE(windows.CurrentWindow<HotelMapsWindow>());
    ASSERT_TRUE(TapByName(scenes.Stage(), "closeButton"));
    Frames(4);
    EXPECT_EQ(Hotel(), "Regrata");
    EXPECT_EQ(Progress().CurrentLevelId(), LevelId(0, 1, 0));
}

struct NewHotel : StartedGame {
    // Looks once a second and stops as soon as the window is open, so a success does not use up
    // the whole time. The last look after the loop counts a window that opened in the final
    // second.
    bool IsShown(double seconds) {
        WindowManager& windows = game.Get<WindowManager>();
        for (; seconds > 0 && !windows.IsWindowOpened<LocSwitchWindow>(); --seconds) Frames(1);
        return windows.IsWindowOpened<LocSwitchWindow>();
    }
};

TEST_F(NewHotel, IsToldAfterHisNextLevelToWhoHasWaitedForIt) {
    CloseCalendar();
    game.Get<HotelMapsSaveProvider>().SetFeatureTutorShown();
    ProgressStrategy& progress = *game.Get<ProgressControllerFacade>()["Core"];
    // Runs the same steps twice: at level 5 the window must stay away even after a level has
    // ended, and two levels past the end of the story it must come, but only after Level_End and
    // not at once with LocationBecameAvailable.
    for (int level : {5, EndOfStory(0).level + 2}) {
        progress.DebugSetLevel({0, 0, level});
        EventManager::Fire(LocationBecameAvailable{"Regrata"});
        EXPECT_FALSE(IsShown(3));
        game.Get<WindowManager>().HideAllWindows();   // the journal advises him meanwhile
        EventManager::Fire(Level_End{.LevelInfo = LevelInfo()});
        EXPECT_EQ(IsShown(10), level != 5) << "he still has levels to play";
    }
}

TEST_F(HotelsMapTest, MayKeepThePlayerFromGoingBackToLevelsThatBeginAnew) {
    // Answers every key with the same text, so the test need not know under which key the
    // controller asks. It is declared before the container and therefore outlives it.
    struct Settings : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"Enabled": true})"; }
    } settings;
    Container doubles;
    doubles.Single(settings).As<IRemoteSettingsProvider>();
    HotelCyclicLevelsRestrictionController restriction;
    Frames(0.1);
    doubles.Single(restriction);
    Progress().DebugSetLevel(EndOfStory(0));
    // The first hotel is finished and the player stands in the second, so the tap on OldNewYork
    // would be a way back. The scene is loaded separately, as the checks below compare the loaded
    // hotel and not just the progress.
    Progress().SetCurrentLocation(0, 1);
    LoadScene("Regrata");
    GoTo("OldNewYork");
    EXPECT_EQ(Hotel(), "Regrata");
    ASSERT_TRUE(windows.CurrentWindow<HotelMapsWindow>());
    // The refused tap leaves the map open, which is why its screen can still be asked for the
    // state of both lots.
    HotelMapsScreenBase& road = *windows.CurrentWindow<HotelMapsWindow>()->GetActiveScreen();
    EXPECT_EQ(road.TryGetLotView("OldNewYork")->CurrentState(), HotelsMapLotState::Passed);
    EXPECT_EQ(road.TryGetLotView("Regrata")->CurrentState(), HotelsMapLotState::Unlocked) << "the last one stays open";
}

/// One region after the other; here is only one.
TEST_F(HotelsMapTest, IsAWindowOfCardsWhereItIsSwitchedOff) {
    struct Settings : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"enabled": false})"; }
    } settings;
    Container doubles;
    doubles.Single(settings).As<IRemoteSettingsProvider>();
    HotelMapsFeatureController switchedOff;
    doubles.Single(switchedOff);
    // The settings come from a coroutine, so the controller gets some frames to take the answer in
    // before the chooser is used.
    Frames(0.1);
    ShowHotelChooserWindow chooser;
    // The end of the first story opens the second hotel but not the third. The taps below use
    // both: Alpenglow is refused, Regrata is entered.
    Progress().DebugSetLevel(EndOfStory(0));
    Task<bool> opening = chooser.Open("test");
    Frames(2);
    const Ref<HotelChooserWindow> window = windows.CurrentWindow<HotelChooserWindow>();
    ASSERT_TRUE(window);
    const Ref<HotelChooserView> region = window->node->Find<HotelChooserView>(false);
    EXPECT_EQ(region->GetAllShowingLocationNames(), (std::vector<std::string>{"OldNewYork", "Regrata", "Alpenglow", "LanternLagoon"}));
    EXPECT_TRUE(TapByName(scenes.Stage(), "switchToNextButton"));
    Frames(0.5);
    EXPECT_EQ(region->CurrentRegion(), 0) << "there is no other yet";
    EXPECT_TRUE(TapByName(scenes.Stage(), "Alpenglow"));
    Frames(2);
    EXPECT_EQ(Hotel(), "OldNewYork") << "it is still locked";
    EXPECT_TRUE(TapByName(scenes.Stage(), "Regrata"));
    Frames(4);
    EXPECT_EQ(Hotel(), "Regrata");
    EXPECT_TRUE(windows.IsFree());
}

/// The whole game without the map. Its last two hotels lie in a region of their own.
struct WithoutMap {
    // Works on a copy of the shipped assets, so the changes do not touch the originals. A hotel's
    // place stands in two files, the list of locations and the level ids of the hotel itself, and
    // both must change together: location 2 of region 0 becomes location 0 of region 1, and ids
    // that begin with 0-2- then begin with 1-0-.
    WithoutMap() {
        std::filesystem::copy(shipped, assets / "",
                              std::filesystem::copy_options::recursive | std::filesystem::copy_options::overwrite_existing);
        WriteWhole(assets / "Configs/RemoteSettings/HotelsMapRemoteData.json", R"({"enabled": false})");
        Change("Configs/LocationsListDataSet.json", R"("RegionIndex": 0, "LocationIndex": 2)", R"("RegionIndex": 1, "LocationIndex": 0)");
        Change("Configs/Locations/Alpenglow.json", "\"0-2-", "\"1-0-");
        Change("Configs/LocationsListDataSet.json", R"("RegionIndex": 0, "LocationIndex": 3)", R"("RegionIndex": 1, "LocationIndex": 1)");
        Change("Configs/Locations/LanternLagoon.json", "\"0-3-", "\"1-1-");
    }
    // Replaces each occurrence and goes on behind the inserted text, so a replacement that
    // contains the search text is not replaced again. A text that does not occur leaves the
    // content as it was. The file must exist, since the result of reading it is used unchecked.
    void Change(const char* file, std::string_view from, std::string_view to) {
        std::string text = *ReadWhole(assets / file);
        for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size()) text.replace(at, from.size(), to);
        WriteWhole(assets / file, text);
    }
    // Must stay above assets: members are made in this order, and the path has to be read before
    // TemporaryAssets is made.
    const std::string shipped = Folders::Assets();
    TemporaryAssets assets;
};
// WithoutMap has to be the first base. Bases are made from left to right, so the files are already
// changed when StartedGame begins, and they are given up after it has ended.
struct HotelChooserTest : WithoutMap, HotelsMapTest {};

TEST_F(HotelChooserTest, HasSpecialHotelsAndLeadsIntoTheNextRegion) {
    game.Get<WalletController>().Payroll({{"CoralPalace", 1}}, {"test"});
    Progress().DebugSetLevel(EndOfStory(1));
    LoadScene("Regrata");
    windows.ShowWindow<HotelChooserWindow>("test");
    Frames(2);
    EXPECT_TRUE(TapByName(scenes.Stage(), "bonusTab"));
    Frames(0.5);
    EXPECT_TRUE(TapByName(scenes.Stage(), "CoralPalace"));
    Frames(4);
    EXPECT_EQ(Hotel(), "CoralPalace");

    // The special hotel has made another progress current. Without the way back to Core, the next
    // steps would not concern the story that ended in Regrata.
    game.Get<ProgressControllerFacade>().SwitchProgressStrategy("Core");
    LoadScene("Regrata");
    windows.ShowWindow<LocSwitchWindow>("test", HotelUnlockType::Linear);
    Frames(2);
    ASSERT_TRUE(TapByName(scenes.Stage(), "getBtn"));
    SceneSingleton<TutorScreen> tutor;
    // Goes through whatever lessons come up, for at most 15 seconds. A hole to tap comes first;
    // the tutor is clicked only when there is none and it is shown.
    for (int i = 0; i < 30 && Hotel() == "Regrata"; ++i) {
        Frames(0.5);
        if (!TapByName(scenes.Stage(), "hole") && tutor->IsShown()) tutor->Click();
    }
    Frames(2);
    EXPECT_EQ(Hotel(), "Alpenglow");
    // Alpenglow is location 0 of region 1 in the changed files, so the end of region 0 has led
    // over the border.
    EXPECT_EQ(Progress().CurrentLevelId(), LevelId(1, 0, 0));
    EXPECT_FALSE(ScreenLock::IsAny());
    log.faults.clear();   // the invented region has no name
}

TEST_F(HotelsMapTest, StaysInReachWhenItsLessonWasCutOff) {
    const Ref<Node> button = scenes.Stage().FindNode("hotelChooserWidget");
    ASSERT_TRUE(button);
    EXPECT_FALSE(button->IsActive());
    Task<> lesson = game.Get<HotelsMapWindowTutor>().Show();
    Frames(0.3);
    // Stopped in the middle, the lesson must still leave the button visible, but must not count as
    // shown.
    lesson.Stop();
    EXPECT_TRUE(button->IsActive());
    EXPECT_FALSE(map.HasFeatureTutorShown()) << "it comes again";
}

/// Its content lies on a server; a lesson shows how it comes.
TEST_F(HotelsMapTest, FetchesAHotelThatIsNotOnTheDevice) {
    // The same bytes go to the server and into the catalog entry, so that what is fetched agrees
    // with what the catalog says of it.
    const std::string content(200'000, 'r');
    LocalServer server{{{"regrata", [&](const std::string&) { return LocalServer::Reply(content); }}}};
    Assets& assets = game.Get<Assets>();
    assets.toUrl = [&](const std::string& address) { return server / address; };
    assets.AddCatalog("remote", ContentFixture::CatalogOf({{"regrata", content}}, R"("Regrata": ["regrata"])"));
    Progress().DebugSetLevel({0, 1, 0});
    map.SetFeatureTutorShown();
    auto isTold = [&] { return scenes.Stage().FindNode("hotelChooserWidget")->FindNode("bonusHotelTooltip")->IsActive(); };
    Frames(16);
    EXPECT_TRUE(isTold());
    windows.ShowWindow<HotelMapsWindow>("test");
    Frames(8);
    const Ref<HotelsMapHotelLotBase> lot = windows.CurrentWindow<HotelMapsWindow>()->GetActiveScreen()->TryGetLotView("Regrata");
    EXPECT_EQ(lot->CurrentState(), HotelsMapLotState::NotDownloaded);
    Frames(3);
    ASSERT_TRUE(TapByName(scenes.Stage(), "hole"));
    Frames(2);
    ASSERT_TRUE(TapByName(scenes.Stage(), "hole")) << "on the button that fetches it";
    // Looks every tenth of a second, for up to 10 seconds, because the download takes a time the
    // test does not know.
    for (int i = 0; i < 100 && lot->CurrentState() != HotelsMapLotState::Unlocked; ++i) Frames(0.1);
    EXPECT_EQ(lot->CurrentState(), HotelsMapLotState::Unlocked);
    Frames(1);
    EXPECT_TRUE(map.HasBundlesTutorShown());
    windows.HideAllWindows();
    Frames(30);
    EXPECT_FALSE(isTold()) << "it has come";
}

}
