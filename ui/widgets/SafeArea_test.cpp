/*
 * Checks the safe area from the plain calculation up to nodes in a layout, and the screen watcher
 * that reports changes. Most tests use a picture of 2400 by 1080 and set cutouts, device area and
 * orientation by hand. The last one runs layout and late updates in turn, as the component needs
 * both.
 */
#include "ui/widgets/SafeArea.h"
#include "core/EventManager.h"
#include "engine/object/Container.h"
#include "engine/object/NodeHooks.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "tests/EventRecorder.h"
#include "ui/widgets/ScreenAspectController.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(SafeArea, IsFreeOfNotchesAndNeverTooWide) {
    EXPECT_EQ(SafeAreaController::PictureOn({2400, 1080}), (Rect{0, 0, 2400, 1080}));
    EXPECT_EQ(SafeAreaController::PictureOn({1920, 1440}), (Rect{0, 0, 1920, 1440}));
    // 1000 times 2.6 allows a width of 2600; the other 400 are split into two bars.
    EXPECT_EQ(SafeAreaController::PictureOn({3000, 1000}), (Rect{200, 0, 2600, 1000}));

    const Rect screen{0, 0, 2400, 1080};
    // The third row has a hole 20 away from the right edge: the area ends at 2340, where the hole
    // begins, so the strip behind it is lost too. The fifth row shows that cutouts at two edges
    // add up.
    struct {
        std::vector<Rect> cutouts;
        Rect free;
    } cases[] = {
        {{}, screen},
        {{{0, 400, 90, 280}}, {90, 0, 2310, 1080}},
        {{{2340, 500, 40, 40}}, {0, 0, 2340, 1080}},
        {{{0, 0, 60, 60}}, {60, 0, 2340, 1080}},   // as near to the top: the side goes first
        {{{0, 400, 90, 280}, {1000, 0, 300, 50}}, {90, 50, 2310, 1030}},
        {{{-50, 0, 50, 1080}}, screen},   // beside the picture
    };
    for (const auto& [cutouts, free] : cases) {
        SafeAreaController area;
        area.Cutouts = cutouts;
        EXPECT_EQ(area.GetSafeArea(screen), free) << free.x << " " << free.y;
    }
}

TEST(ScreenAspect, TellsOfAnotherScreenAndKeepsNoBarsWhileSomethingLoads) {
    Container container;
    container.Single<SafeAreaController>();
    ScreenAspectController screen;
    EventRecorder events;
    events.Only<SafeAreaChanged, FoldableDevicePostureChanged>();
    // The screen is too wide, yet the full picture is returned until the loading screen reports
    // that it is hidden. The same size then gets its bars.
    EXPECT_EQ(screen.Watch({3000, 1000}), (Rect{0, 0, 3000, 1000}));
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Hidden});
    EXPECT_EQ(screen.Watch({3000, 1000}), (Rect{200, 0, 2600, 1000}));
    EXPECT_EQ(events.Take(), "SafeAreaChanged, SafeAreaChanged");
    // Neither the size nor the bars differ from the last call, so no event may come.
    screen.Watch({3000, 1000});
    EXPECT_EQ(events.Take(), "");
    screen.Watch({1200, 1000});
    EXPECT_EQ(events.Take(), "SafeAreaChanged") << "it can't be folded";
    screen.IsFoldable = true;
    events.Show<FoldableDevicePostureChanged>([](const FoldableDevicePostureChanged& e) { return e.IsUnfolded() ? "Unfolded" : "Folded"; });
    // The same kind of change as before now counts as a change of posture. The wide screen is the
    // folded one, the nearly square one the unfolded, and the posture is told before the area.
    screen.Watch({2300, 1000});
    screen.Watch({1200, 1000});
    EXPECT_EQ(events.Take(),
              "FoldableDevicePostureChanged(Folded), SafeAreaChanged, FoldableDevicePostureChanged(Unfolded), SafeAreaChanged");
}

TEST(SafeArea, HeldSidewaysOnlyTheSideOfTheNotchIsLeftOut) {
    const Rect screen{0, 0, 2400, 1080};
    SafeAreaController area;
    area.Cutouts = {{0, 400, 90, 280}};
    area.DeviceArea = {100, 0, 2200, 1040};
    // With no orientation set both sides count. The device area from 100 to 2300 lies within what
    // the cutout leaves, so it decides alone.
    EXPECT_EQ(area.GetSafeArea(screen), (Rect{100, 0, 2200, 1040}));
    area.Orientation = ScreenOrientation::LandscapeLeft;
    // The right side goes back to the picture's edge: 2400 - 100 = 2300.
    EXPECT_EQ(area.GetSafeArea(screen), (Rect{100, 0, 2300, 1040}));
    area.Cutouts = {{2310, 400, 90, 280}};
    area.Orientation = ScreenOrientation::LandscapeRight;
    // Now the left side is given back, and the right one stays at 2300, where the device area ends
    // before the cutout at 2310.
    EXPECT_EQ(area.GetSafeArea(screen), (Rect{0, 0, 2300, 1040}));
}

TEST(SafeArea, ANotchThatIsLostForAMomentStays) {
    const Rect screen{0, 0, 2400, 1080}, notched{90, 0, 2310, 1080}, almost{0, 0, 2399, 1080};
    auto resolve = [&](Rect previous, Rect current, bool isSame) {
        return SafeAreaController::ResolveSafeArea(previous, current, isSame, screen);
    };
    EXPECT_EQ(resolve(notched, screen, true), notched);
    EXPECT_EQ(resolve(notched, screen, false), screen);
    // Another notch is not a lost one, so the new area is taken at once.
    EXPECT_EQ(resolve(notched, {50, 0, 2350, 1080}, true), (Rect{50, 0, 2350, 1080}));
    // A width of 2399 is within the tolerance and counts as full, so there was no notch to keep.
    EXPECT_EQ(resolve(almost, screen, true), screen);
    // An area without a size means that nothing was measured yet.
    EXPECT_EQ(resolve({}, screen, true), screen);
}

TEST(SafeArea, WhatFillsTheScreenShrinksAndWhatStandsInACornerMoves) {
    Container container;
    container.Single<SafeAreaController>();
    container.Get<SafeAreaController>().Cutouts = {{0, 400, 100, 280}};
    Scenes scenes;
    Node& stage = scenes.Kept();
    auto add = [&](Vec2 anchor, Vec2 shift) -> Node& {
        Node& node = stage.AddChild();
        node.box.size = {80, 40};
        node.box.isFloating = true;
        node.box.anchor = anchor;
        node.box.shift = shift;
        node.Add<SafeArea>();
        return node;
    };
    Node &left = add({0, 0}, {30, 20}), &middle = add({0.5f, 1}, {0, -20}), &right = add({1, 0}, {-30, 20});
    Node& frame = stage.AddChild();
    frame.box.grow = 1;
    frame.Add<SafeArea>();
    // The component needs a parent rectangle from Arrange, and its changes show in the next
    // Arrange. The third round would reveal a shift that adds up.
    for (int frames = 0; frames < 3; ++frames) {
        Layout::Arrange(scenes.Stage(), {0, 0, 2400, 1080});
        NodeHooks::LateUpdate();
    }
    EXPECT_EQ(left.rect, (Rect{130, 20, 80, 40}));
    // Centred, the node would start at 1160; half of the 100 lost at the left moves it to 1210.
    EXPECT_EQ(middle.rect, (Rect{1210, 1020, 80, 40}));
    // Nothing is cut off at the right, so this one stays 30 from the edge: 2400 - 80 - 30 = 2290.
    EXPECT_EQ(right.rect, (Rect{2290, 20, 80, 40}));
    EXPECT_EQ(frame.rect, (Rect{100, 0, 2300, 1080}));
}
