#include "ui/camera/BoundedCamera.h"
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct CameraTest : testing::Test {
    CameraTest() {
        hotel.box.size = {1920, 1080};
        camera = &hotel.Add<BoundedCamera>();
        Play(0.1);
    }
    void Play(double seconds) {
        for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) {
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes.Stage(), screen);
        }
    }
    void Drag(Vec2 from, Vec2 by) {
        pointer.Down(from);
        for (int step = 1; step <= 10; ++step, Play(1 / 60.0)) pointer.Move(from + by * (step / 10.f));
        Play(0.2);   // held still
        pointer.Up(from + by);
    }
    void ExpectView(Rect wanted) {
        const Rect seen = camera->CameraBounds();
        EXPECT_TRUE(Layout::Holds(wanted, seen) && Layout::Holds(seen, wanted))
            << seen.x << " " << seen.y << " " << seen.w << " " << seen.h;
        Layout::Arrange(scenes.Stage(), screen);
        EXPECT_TRUE(Layout::Holds(Layout::OnScreen(hotel), screen)) << "something beside the hotel is seen";
    }

    Container container;
    Scenes scenes;
    Pointer pointer{scenes.Stage()};
    Rect screen{0, 0, 1920, 1080};
    Node& hotel = scenes.Kept().AddChild("hotel");
    Ref<BoundedCamera> camera;
};

}

TEST_F(CameraTest, ShowsWhatIsAskedForInTheShapeOfTheScreenAndInsideTheHotel) {
    ExpectView({0, 0, 1920, 1080});
    struct {
        Rect asked, seen;
    } cases[] = {
        {{480, 270, 960, 540}, {480, 270, 960, 540}},   {{700, 400, 100, 100}, {270, 180, 960, 540}},   // no nearer than the soft limit
        {{1800, 1000, 100, 100}, {960, 540, 960, 540}},                                                 // moved back inside
        {{0, 0, 1200, 540}, {0, 0, 1200, 675}},                                                         // all of it is seen
        {{-500, -500, 5000, 5000}, {0, 0, 1920, 1080}},
    };
    for (const auto& [asked, seen] : cases) {
        camera->AutoZoom(asked, 0.5f, true);
        Play(0.6);
        ExpectView(seen);
    }
    camera->SetBounds(camera->HotelBounds());
    screen = {0, 0, 2400, 1080};   // a wide phone: the hotel fills it
    Play(0.1);
    ExpectView({0, 108, 1920, 864});
    screen = {0, 0, 1920, 1440};
    Play(0.1);
    camera->AutoZoom({1800, 1000, 100, 100}, 0.5f, false);
    Play(0.1);
    screen = {0, 0, 2400, 1080};   // unfolded while the camera moves
    Play(0.6);
    ExpectView({960, 648, 960, 432});
}

TEST_F(CameraTest, ThePlayerDragsAndZoomsAsLongAsHeMay) {
    pointer.Move({0, 0});
    for (int i = 0; i < 10; ++i) pointer.Wheel(1);
    Play(0.5);
    ExpectView({0, 0, 960, 540});   // what was under the pointer stays there
    Drag({1000, 500}, {-400, -100});
    ExpectView({200, 50, 960, 540});
    Drag({1000, 500}, {900, 500});
    ExpectView({0, 0, 960, 540});

    pointer.Pinch({960, 540}, 1.2f);
    EXPECT_GT(camera->CurrentZoom(), 2.3f);
    Play(2);
    EXPECT_FLOAT_EQ(camera->CurrentZoom(), 2) << "springs back";

    camera->AutoZoom(camera->HotelBounds(), 1, false);
    Play(0.5);
    pointer.Wheel(5);
    Drag({1000, 500}, {-400, 0});
    Play(1);
    pointer.Wheel(5);
    Play(0.5);
    ExpectView({0, 0, 1920, 1080});
    EXPECT_TRUE(camera->IsLocked());
    camera->AutoZoom(camera->LobbyBounds(), 0, true);
    Play(0.1);
    EXPECT_FALSE(camera->IsLocked());
}

TEST_F(CameraTest, TwoTapsComeNearAndTwoMoreLeadBack) {
    auto tapTwice = [this](Vec2 at) {
        for (int tap = 0; tap < 2; ++tap, Play(0.1)) pointer.Down(at), pointer.Up(at);
        Play(0.6);
    };
    tapTwice({1919, 1079});
    ExpectView({960, 540, 960, 540});
    tapTwice({500, 500});
    ExpectView({0, 0, 1920, 1080});
}
