/*
 * Plays whole frames of the loop over a camera and its player's input, and compares what is seen
 * with views worked out by hand in the hotel's own units. The fixture builds one hotel of 1920 by
 * 1080, and its helpers play time, change the screen and drag. A test asks for a view, plays a
 * little longer than the move takes, and only then compares. Most numbers come from the default
 * zooms: on a screen of 16 to 9 the widest soft view is 1920 / 1.05 = 1829 wide, the nearest 1920
 * / 2 = 960.
 */
#include "ui/camera/BoundedCamera.h"
#include "core/events/SceneEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "tests/EventRecorder.h"
#include "ui/camera/CameraInputManager.h"
#include "ui/widgets/SafeArea.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct CameraTest : testing::Test {
    CameraTest() {
        container.Single(safeArea);
        container.Single(scenes);
        Layout::Arrange(scenes.Stage(), screen);
        hotel.box.size = {1920, 1080};
        // Inactive while both components are added, so that neither is enabled before the other is
        // there.
        hotel.SetActive(false);
        camera = &hotel.Add<BoundedCamera>();
        hotel.Add<CameraInputManager>();
        hotel.SetActive(true);
        Play(0.1);
    }
    void Play(double seconds) {
        // Rounded, not cut, so that a product just below a whole number loses no frame: 0.1
        // seconds are 6 frames.
        for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes.Stage(), screen);
        }
    }
    void Turn(Rect newScreen) {
        screen = newScreen;
        Layout::Arrange(scenes.Stage(), screen);
        Play(0.1);
    }
    void Drag(Vec2 from, Vec2 by) {
        pointer.Down(from);
        for (int step = 1; step <= 10; ++step, Play(1 / 60.0)) pointer.Move(from + by * (step / 10.f));
        // Longer than the 0.1 seconds after which letting go no longer throws the view; without it
        // the view would glide on and the expected places would not hold.
        Play(0.2);   // held still
        pointer.Up(from + by);
    }
    void ExpectView(Rect wanted) {
        const Rect seen = camera->CameraBounds();
        // Each must hold the other, which compares both places and sizes. The wanted numbers are
        // rounded to whole units.
        EXPECT_TRUE(Layout::Holds(wanted, seen) && Layout::Holds(seen, wanted))
            << seen.x << " " << seen.y << " " << seen.w << " " << seen.h;
        // The view may have been set since the last frame, and the hotel's place on the screen is
        // known only after a layout.
        Layout::Arrange(scenes.Stage(), screen);
        EXPECT_TRUE(Layout::Holds(Layout::OnScreen(hotel), screen)) << "something beside the hotel is seen";
    }

    Container container;
    SafeAreaController safeArea;
    Scenes scenes;
    // The pointer and the hotel below are made from the scenes, so they must stay declared after
    // them.
    Pointer pointer{scenes.Stage()};
    Rect screen{0, 0, 1920, 1080};
    Node& hotel = scenes.Kept().AddChild("hotel");
    Ref<BoundedCamera> camera;
};

}

TEST_F(CameraTest, ShowsWhatIsAskedForInTheShapeOfTheScreenAndInsideTheHotel) {
    ExpectView({46, 26, 1829, 1029});   // the widest soft view
    struct {
        Rect asked, seen;
    } cases[] = {
        {{480, 270, 960, 540}, {480, 270, 960, 540}},     {{700, 400, 100, 100}, {270, 180, 960, 540}},   // no nearer than the soft limit
        {{1800, 1000, 100, 100}, {935, 515, 960, 540}},                                                   // moved back inside
        {{100, 0, 1200, 540}, {100, 25, 1200, 675}},                                                      // all of it is seen
        {{-500, -500, 5000, 5000}, {66, 26, 1829, 1029}},
    };
    // The third case asks for a middle at 1850, 1050. A view of 960 by 540 there would pass the
    // edges, so it ends 25 before them: 1920 - 25 - 960 = 935 and 1080 - 25 - 540 = 515.
    for (const auto& [asked, seen] : cases) {
        camera->AutoZoom(asked, 0.5f, true);
        Play(0.6);
        ExpectView(seen);
    }
    camera->SetBounds({900, 500, 10, 10});
    EXPECT_FLOAT_EQ(camera->CurrentZoom(), 2.5f) << "the hard limits hold at once, and the soft ones in a moment";
    camera->SetBounds({0, 0, 1920, 1080});
    ExpectView({0, 0, 1920, 1080});
    Play(2);
    ExpectView({46, 26, 1829, 1029});
}

TEST_F(CameraTest, ANewShapeOfTheScreenShowsTheSamePlace) {
    EventRecorder events;
    events.Only<HotelCameraLayoutRefreshed>();
    camera->AutoZoom(camera->LobbyBoundsSampled(), 0, true);
    Play(0.1);
    Turn({0, 0, 2400, 1080});   // a wide phone: the hotel fills it
    // On this shape the full width of 1920 is 864 high. Divided by 1.05 that is 1829 by 823, and
    // (1080 - 823) / 2 leaves 129 above.
    ExpectView({46, 129, 1829, 823});
    Turn({0, 0, 1920, 1080});
    ExpectView({46, 26, 1829, 1029});
    EXPECT_EQ(events.Take(), "HotelCameraLayoutRefreshed, HotelCameraLayoutRefreshed");

    Turn({0, 0, 1920, 1440});
    camera->AutoZoom({1800, 1000, 100, 100}, 0.5f, false);
    Play(0.1);
    // The place asked for is fitted to the new shape, not the view half way to it: 960 wide is now
    // 432 high, and 1080 - 25 - 432 = 623.
    Turn({0, 0, 2400, 1080});   // unfolded while the camera moves
    Play(0.6);
    ExpectView({935, 623, 960, 432});

    events.Take();
    EventManager::Fire(FoldableDevicePostureChanged());
    EXPECT_EQ(events.Take(), "") << "waits until the shape has settled";
    Play(0.1);
    EXPECT_EQ(events.Take(), "HotelCameraLayoutRefreshed");
    EventManager::Fire(SafeAreaChanged());
    EXPECT_EQ(events.Take(), "HotelCameraLayoutRefreshed");
}

TEST_F(CameraTest, ThePlayerDragsAndZoomsAsLongAsHeMay) {
    pointer.Move({0, 0});
    for (int i = 0; i < 10; ++i) pointer.Wheel(1);
    Play(0.5);
    ExpectView({46, 26, 960, 540});   // what was under the pointer stays there
    // The view is half as high as the screen, so 400 pixels to the left lead it 200 units to the
    // right, from 46 to 246.
    Drag({1000, 500}, {-400, -100});
    ExpectView({246, 76, 960, 540});
    // This would lead to 246 - 450, beyond the hotel; the hard limit stops it at 0 while the hand
    // still holds it.
    Drag({1000, 500}, {900, 500});
    ExpectView({0, 0, 960, 540});
    Play(1);
    ExpectView({25, 25, 960, 540});   // springs back

    // From 2 to 2.4, past the soft limit of 2 but not the hard one of 2.5, so it can spring back.
    pointer.Pinch({960, 540}, 1.2f);
    EXPECT_GT(camera->CurrentZoom(), 2.3f);
    Play(2);
    EXPECT_NEAR(camera->CurrentZoom(), 2, 0.01);

    const Rect level = camera->HotelBoundsSampled();
    camera->AutoZoom(level, 1, false);
    Play(0.5);
    // Turned once during the move and once after it: with control not allowed, neither may change
    // the view.
    pointer.Wheel(5);
    Drag({1000, 500}, {-400, 0});
    Play(1);
    pointer.Wheel(5);
    Play(0.5);
    ExpectView({46, 26, 1829, 1029});
    camera->FitHotelBoundsImmediate();
    pointer.Wheel(5);
    Play(0.5);
    EXPECT_GT(camera->CurrentZoom(), 1.9f) << "the player may again";
}

TEST_F(CameraTest, ShowsAPlaceWheneverThePlayerComes) {
    CameraConfig config;
    // The widest soft view is now as small as the nearest, 960 by 540, which leaves room to move
    // towards the corner.
    config.minSoftZoom = 2;
    camera->SetConfig(config);
    Node& corner = hotel.AddChild("corner");
    corner.box.size = {100, 100};
    corner.box.isFloating = true;
    hotel.Get<CameraInputManager>()->SetDefaultPoint(&corner);
    const Vec2 before = camera->CameraBounds().Centre();
    // The default point is shown anew each time the input is enabled.
    hotel.SetActive(false);
    hotel.SetActive(true);
    Play(0.1);
    const Vec2 after = camera->CameraBounds().Centre();
    EXPECT_LT(after.x, before.x);
    EXPECT_FLOAT_EQ(camera->OrthographicSize(), camera->MinSoftZoomBoundsExtents().y);
    camera->MoveToPoint({9000, 540});
    EXPECT_GT(camera->CameraBounds().Centre().x, before.x) << "at the edge";
}

TEST_F(CameraTest, TwoTapsComeNearAndTwoMoreLeadBack) {
    auto tapTwice = [this](Vec2 at) {
        for (int tap = 0; tap < 2; ++tap, Play(0.1)) pointer.Down(at), pointer.Up(at);
        Play(0.6);
    };
    // The bottom right corner keeps its place while the view shrinks to 960 by 540: 46 + 1829 -
    // 960 = 914, within the soft limits.
    tapTwice({1919, 1079});
    ExpectView({914, 514, 960, 540});
    tapTwice({500, 500});
    EXPECT_FLOAT_EQ(camera->CurrentZoom(), 1.05f);
}

TEST_F(CameraTest, DoesNotSpringBackWhileSomeoneHoldsIt) {
    Object hand;
    camera->LockRubber(hand);
    // Held twice by the same object, yet the single release below must be enough.
    camera->LockRubber(hand);
    camera->SetBounds({0, 0, 960, 540});
    // The soft edge lies at 25 and the hard one at 0, so a view that begins at 0 is the whole way
    // past.
    EXPECT_FLOAT_EQ(camera->GetRubberPowerCoefs().x, 1);
    Play(1);
    ExpectView({0, 0, 960, 540});
    camera->UnlockRubber(hand);
    EventRecorder events;
    events.Only<CameraSizeChanged>();
    Play(1);
    ExpectView({25, 25, 960, 540});
    EXPECT_NE(events.Take(), "");
    Play(0.5);
    EXPECT_EQ(events.Take(), "") << "a resting camera is silent";
}

TEST_F(CameraTest, OnlyWideScreensShowTheSides) {
    FromJson(R"({"sidesForWideScreens": 300})", *camera);
    hotel.box.size = {2520, 1080};
    Turn({0, 0, 1920, 1080});
    // Without 300 at each side 1920 remain, which just fill this screen.
    EXPECT_EQ(camera->OuterBounds(), (Rect{300, 0, 1920, 1080}));
    Turn({0, 0, 1440, 1080});
    EXPECT_EQ(camera->OuterBounds(), (Rect{300, 0, 1920, 1080}));
    Turn({0, 0, 2220, 1080});
    // At the full height of 1080 this screen shows 2220 units, 300 more than the middle part, so
    // 150 of each side come into view.
    EXPECT_EQ(camera->OuterBounds(), (Rect{150, 0, 2220, 1080}));
    Turn({0, 0, 2700, 1080});
    EXPECT_EQ(camera->OuterBounds(), (Rect{0, 0, 2520, 1080}));
}

TEST_F(CameraTest, KnowsWhichLayerIsSeenAndLeadsToIt) {
    using enum CameraLayer;
    EXPECT_EQ(camera->CurrentLayer(), General);
    camera->SetLayerMaxZoom(General, {0.8f, 0.8f});
    camera->SetLayerMaxZoom(Facade, {0.7f, 0.7f});
    camera->SetLayerMaxZoom(Interior, {0.9f, 0.55f});   // no layer ends before the next one does
    // Width and height are compared apart: the width is raised from 0.7 to Interior's 0.9, the
    // height stays at 0.7 because 0.55 is less.
    EXPECT_EQ(camera->Config().layersZoomConfigs.GetMinSizeMultiplier(Facade), Vec2(0.9f, 0.7f));
    camera->SetLayerMaxZoom(Interior, {0.55f, 0.55f});
    // Making Interior's share smaller does not take back what it raised, so Facade is set again.
    camera->SetLayerMaxZoom(Facade, {0.7f, 0.7f});
    for (CameraLayer layer : {Interior, Facade}) {
        const float size = camera->AutoZoomToLayer(layer, {0, 0}, 0.2f);
        Play(0.3);
        EXPECT_FLOAT_EQ(camera->OrthographicSize(), size);
        EXPECT_EQ(camera->CurrentLayer(), layer);
    }
    CameraConfig config = camera->Config();
    config.maxHardZoom = -1;
    camera->SetConfig(config);
    EXPECT_FLOAT_EQ(camera->Config().maxHardZoom, 0.01f);
}

TEST_F(CameraTest, TheLevelsViewMakesRoomForANotchAndForTheUsualScreen) {
    struct Case {
        const char* settings;
        Rect screen, view;
    } cases[] = {
        {R"({"compensateSafeArea": true})", {0, 0, 1920, 1080}, {-48, -61, 1920, 1201.5f}},
        {R"({"compensate16To9Ratio": true})", {0, 0, 1920, 1080}, {-75, -75, 1920, 1230}},
        {R"({"compensate16To9Ratio": true})", {0, 0, 1920, 1440}, {0, -180, 1920, 1440}},
    };
    safeArea.Cutouts = {{0, 400, 96, 200}};
    // The notch of 96 moves the middle left by half of it, 48. The second case moves it by 75 and
    // adds 75 above and below, 1080 + 150 = 1230. In the third the shape is 1.33, further than 0.2
    // from 1.78, so the view is only fitted to the screen.
    for (const Case& each : cases) {
        FromJson(R"({"compensateSafeArea": false, "compensate16To9Ratio": false})", *camera);
        FromJson(each.settings, *camera);
        Turn(each.screen);
        // The first two cases have the same screen, so giving back the config makes the camera
        // derive its view from the new switches.
        camera->SetConfig(camera->Config());
        const Rect view = camera->HotelBoundsSampled();
        EXPECT_TRUE(Layout::Holds(each.view, view) && Layout::Holds(view, each.view))
            << each.settings << view.x << " " << view.y << " " << view.w << " " << view.h;
    }
}
