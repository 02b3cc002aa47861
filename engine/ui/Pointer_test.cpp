/*
 * Sends presses, moves and releases through a Pointer to buttons, sliders and lists on a stage of
 * 1920 by 1080, and checks who has heard them. A test puts components on floating nodes, hangs an
 * Ear on their callback lists and taps; Tap lays out the stage first, so that what was just put or
 * moved is met at its new place. Tests move the Clock forward between taps instead of waiting.
 * Where a button costs something, the order of the taps and the pauses between them decide the
 * result, as the pointer remembers the taps before.
 */
#include "engine/ui/Pointer.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScreenTapTracker.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/TouchEventTrigger.h"
#include "engine/ui/Unread.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

/// Counts what it hears.
class Ear : public Object {
public:
    template <class List> explicit Ear(List& list) { Listen<&Ear::Hear>(list); }
    // Reading sets the count back to zero, so each check sees only what has come since the one
    // before. Two reads in a row would give 0 the second time.
    int Count() { return std::exchange(count, 0); }

private:
    void Hear() { ++count; }
    int count = 0;
};

/// Nobody has read yet what stands there.
struct News : Component, Unread {
    bool IsUnread() const override { return isUnread; }
    bool isUnread = true;
};

class Door : public Component {
public:
    // The name of the field, "handle", is what TapByName is asked for below, though the button's
    // node is called "thing".
    void Describe(Fields& f) override { f(FIELDS(handle)); }
    Ref<Button> handle;
};

struct PointerTest : testing::Test {
    // The pointer is registered before the tracker, which injects a Pointer as one of its fields.
    PointerTest() {
        container.Single(pointer);
        container.Single<ScreenTapTracker>();
        Arrange();
    }
    // Floating nodes don't push each other aside, so things may overlap as a test wants; of two
    // that do, the one put later lies on top. A place inside a parent at 0, 0 has the same numbers
    // as on the stage.
    template <class T> T& Put(Rect place, Node& parent) {
        Node& node = parent.AddChild("thing");
        node.box.size = {place.w, place.h};
        node.box.isFloating = true;
        node.box.shift = {place.x, place.y};
        return node.Add<T>();
    }
    template <class T> T& Put(Rect place) { return Put<T>(place, scenes.Kept()); }
    void Arrange() { Layout::Arrange(stage, {0, 0, 1920, 1080}); }
    // Both halves come at the same place and the same time of the Clock, so this is no drag. Tests
    // that need something to happen in between call Down and Up themselves.
    void Tap(Vec2 at) {
        Arrange();
        pointer.Down(at);
        pointer.Up(at);
    }
    // The order of these matters: the stage is taken from the scenes and the pointer is built on
    // the stage. They are destroyed the other way round, so the container goes before the pointer
    // that it was given.
    Scenes scenes;
    Node& stage = scenes.Stage();
    Pointer pointer{stage};
    Container container;
};

}

TEST_F(PointerTest, AFingerFeelsTheNearestButtonThatItMisses) {
    // It fills the stage, so a finger that misses a button still lands on something that hears the
    // pointer. The button beside it must win all the same.
    Put<TouchEventTrigger>({0, 0, 1920, 1080});   // the hotel behind
    Button &small = Put<Button>({500, 500, 40, 40}), &large = Put<Button>({600, 400, 300, 200});
    Put<Slider>({0, 500, 480, 40});
    Ear onSmall(small.OnClick), onLarge(large.OnClick);
    Node& lid = *Put<TouchEventTrigger>({1000, 0, 100, 100}).node;
    // The small one ends at 540 both ways and the large one spans 600 to 900 across. At y 575 the
    // finger is 35 below the small one and is felt, at 585 it is 45 below and is not. Between the
    // two the nearer wins: x 555 is 15 from the small and 45 from the large, x 585 the reverse.
    // The large one feels 20 beside it but not 30. The last tap lies on the slider, which keeps
    // its own presses, although the small button is only 30 away.
    const struct {
        Vec2 at;
        int small, large;
    } taps[] = {{{520, 575}, 1, 0}, {{520, 585}, 0, 0}, {{555, 520}, 1, 0}, {{585, 520}, 0, 1},
                {{920, 500}, 0, 1}, {{930, 500}, 0, 0}, {{470, 520}, 0, 0}};
    for (auto [at, smalls, larges] : taps) {
        Tap(at);
        EXPECT_EQ(onSmall.Count(), smalls) << at.x << " " << at.y;
        EXPECT_EQ(onLarge.Count(), larges) << at.x << " " << at.y;
    }
    lid.box.shift = {480, 480};   // a covered one feels nothing
    Tap({520, 590});
    EXPECT_EQ(onSmall.Count(), 0);
}

TEST_F(PointerTest, WhatCostsIsPressedOnlyByWhoMeansIt) {
    Put<TouchEventTrigger>({0, 0, 1920, 1080});
    News& news = Put<News>({0, 0, 10, 10});
    // The button is a child of the news, so it counts as part of something unread as long as the
    // flag is set.
    Button& price = Put<Button>({500, 500, 200, 100}, *news.node);
    price.costs = true;
    Ear bought(price.OnClick);
    // The pauses count from the tap before. A first tap on unread news is held back, and the
    // repeat 0.2 later pays. The next quick tap does not pay, but the one 0.25 after it does. The
    // tap at y 610 is 10 below the button, which ends at 600: what costs something isn't felt
    // beside its edge as other buttons are.
    const struct {
        const char* what;
        double after;   // seconds
        Vec2 at;
        bool isUnread;
        int bought;
    } taps[] = {{"it has just come", 1, {600, 550}, true, 0},
                {"he was not heard and presses again", 0.2, {600, 550}, false, 1},
                {"the second of two quick taps", 0.2, {620, 550}, false, 0},
                {"he goes on, as he wants another", 0.25, {620, 550}, false, 1},
                {"a finger beside it", 1, {600, 610}, false, 0},
                {"he means it", 1, {600, 550}, false, 1}};
    for (const auto& tap : taps) {
        Clock::Advance(tap.after);
        news.isUnread = tap.isUnread;
        Tap(tap.at);
        EXPECT_EQ(bought.Count(), tap.bought) << tap.what;
    }
    // These two taps come at the same time of the Clock. The second still pays, because the first
    // was far away and so is not the beginning of a double tap on the price.
    Clock::Advance(0.2);
    Tap({100, 100});
    Tap({600, 550});
    EXPECT_EQ(bought.Count(), 1) << "a quick finger elsewhere has meant something else";
}

TEST_F(PointerTest, WhoTapsOnPaysNothingThatHasComeUnderHisFinger) {
    Button& open = Put<Button>({500, 500, 200, 100});
    Ear opened(open.OnClick);
    Tap({600, 550});
    // Lies exactly over the first button, as when a window opens under the finger. From here on
    // the lower one is covered, which is why it has been heard just once at the end.
    Button& price = Put<Button>({500, 500, 200, 100});
    price.costs = true;
    price.node->box.text = "90";
    Ear bought(price.OnClick);
    // A second after the tap that opened it the price is held back, while a further pause of 1.5
    // is enough. 89 after 90 is not dearer and goes through after 0.5. 420 is held back at first,
    // also 1.2 and 2.4 seconds later, and is heard after 3.6. A text that is no price is heard
    // sooner, 1.4 seconds after it was first held back.
    const struct {
        const char* what;
        double after;   // seconds
        const char* price;
        int bought;
    } taps[] = {{"he taps on", 1, "90", 0},
                {"he has paused", 1.5, "90", 1},
                {"he wants another, and it shows how many are left", 0.5, "89", 1},
                {"that one is dearer", 1, "420", 0},
                {"he still taps on", 1.2, "420", 0},
                {"and on", 1.2, "420", 0},
                {"so he must mean it", 1.2, "420", 1},
                {"it asks something else now", 0.6, "Leave?", 0},
                {"he presses on", 0.7, "Leave?", 0},
                {"only a price needs longer", 0.7, "Leave?", 1}};
    for (const auto& tap : taps) {
        Clock::Advance(tap.after);
        price.node->box.text = tap.price;
        Tap({600, 550});
        EXPECT_EQ(bought.Count(), tap.bought) << tap.what;
    }
    EXPECT_EQ(opened.Count(), 1);

    // Covers both others. The four taps on it span 3 seconds, less than the 3.6 that it took
    // above, so none of them pays.
    Button& next = Put<Button>({500, 500, 200, 100});
    next.costs = true;
    next.node->box.text = "5";
    Ear boughtNext(next.OnClick);
    for (int tap = 0; tap < 4; ++tap) {
        Clock::Advance(1);
        Tap({600, 550});
    }
    // With the upper one gone, the finger is on the earlier button again. 950 is more than the 90,
    // 89 and 420 that were paid there, so what he paid before doesn't cover it.
    next.SetActive(false);
    price.node->box.text = "950";
    Clock::Advance(1);
    Tap({600, 550});
    EXPECT_EQ(bought.Count(), 0) << "he has only tapped on at the price before";
    EXPECT_EQ(boughtNext.Count(), 0);
}

TEST_F(PointerTest, AFingerThatWandersPaysNoMoreThanOneThatStays) {
    Button &open = Put<Button>({500, 500, 300, 100}), &beside = Put<Button>({820, 500, 100, 100});
    beside.costs = true;
    Ear opened(open.OnClick), boughtBeside(beside.OnClick);
    Tap({750, 550});
    Button& price = Put<Button>({500, 500, 300, 100});
    price.costs = true;
    Ear bought(price.OnClick);
    // The finger moves by 60, 60 and 150 units, yet stays on what has newly come. Moving about
    // must not count as a fresh choice.
    for (float x : {690, 750, 600}) {
        Clock::Advance(0.5);
        Tap({x, 550});
        EXPECT_EQ(bought.Count(), 0) << x;
    }
    Tap({750, 550});
    Clock::Advance(0.5);
    // This button costs something too, but it stood there before the first tap, so half a second
    // is enough.
    Tap({870, 550});
    EXPECT_EQ(boughtBeside.Count(), 1) << "he has seen that one all the time";
    EXPECT_EQ(opened.Count(), 1);
}

TEST_F(PointerTest, AButtonThatShrinksBelowTheFingerIsPressedAtItsRimToo) {
    Put<Button>({0, 0, 1000, 500});   // lies below it
    Button& price = Put<Button>({200, 200, 300, 100});
    price.costs = true;
    Ear bought(price.OnClick);
    Arrange();
    // Both presses begin 2 units inside the right rim at 500. At a scale of 0.93 the button is 279
    // wide instead of 300; if it shrinks about its middle, the rim is at 489.5 and the resting
    // finger is outside. Releasing there must still click, while 520 is beyond even the full size.
    // The 10 seconds keep the second press clear of the rules for repeated taps.
    for (const auto& [up, times] : {std::pair{Vec2{498, 250}, 1}, {Vec2{520, 250}, 0}}) {
        Clock::Advance(10);
        price.node->scale = {1, 1};
        pointer.Down({498, 250});
        price.node->scale = {0.93f, 0.93f};
        pointer.Up(up);
        EXPECT_EQ(bought.Count(), times) << up.x;
    }
}

TEST_F(PointerTest, TheTopmostHearsAClickUnlessItsGroupIsDisabled) {
    // They overlap from 50 to 100: x 20 meets only the first, x 70 both.
    Button &below = Put<Button>({0, 0, 100, 100}), &above = Put<Button>({50, 0, 100, 100});
    Ear first(below.OnClick), second(above.OnClick), any(Button::OnAnyClick);
    Tap({20, 20});
    Tap({70, 20});
    EXPECT_EQ(first.Count(), 1);
    EXPECT_EQ(second.Count(), 1);
    EXPECT_EQ(any.Count(), 2);

    above.SetInteractable(false);   // still in the way
    Tap({70, 20});
    above.node->position = {500, 0};
    Tap({70, 20});
    // One click for two taps: the disabled button stopped the first of them, and only after it was
    // moved away did the lower one hear.
    EXPECT_EQ(first.Count(), 1);
    above.SetInteractable(true);
    Tap({570, 20});
    EXPECT_EQ(second.Count(), 1);

    pointer.Down({20, 20});
    pointer.Up({20, 300});   // let go elsewhere
    // All that Put makes without a parent hangs below this node, so this switches off the whole
    // group. The check for zero further down covers this tap, the release elsewhere and the locked
    // one.
    scenes.Kept().isInteractable = false;
    Tap({20, 20});
    scenes.Kept().isInteractable = true;
    pointer.SetLocked(true);
    Tap({20, 20});
    EXPECT_FALSE(TapByName(stage, "thing"));
    pointer.SetLocked(false);
    EXPECT_EQ(first.Count(), 0);
    EXPECT_TRUE(TapByName(stage, "thing"));
}

TEST_F(PointerTest, ATriggerTellsOfAllTouchesWhileItIsInteractable) {
    TouchEventTrigger& trigger = Put<TouchEventTrigger>({0, 0, 100, 100});
    Ear downs(trigger.PointerDownEvent), ups(trigger.PointerUpEvent), clicks(trigger.PointerClickEvent);
    Tap({20, 20});
    // One of each: down, up and click.
    EXPECT_EQ(downs.Count() + ups.Count() + clicks.Count(), 3);
    trigger.SetInteractable(false);
    Tap({20, 20});
    EXPECT_EQ(downs.Count() + ups.Count() + clicks.Count(), 0);
    trigger.SetInteractable(true);
    Tap({20, 20});
    EXPECT_EQ(clicks.Count(), 1);
}

TEST_F(PointerTest, WhoWaitsForATapHearsTheNextOneWhereverItFalls) {
    auto& tracker = container.Get<ScreenTapTracker>();
    // A tap before the wait began must not end it.
    Tap({20, 20});
    Task<> first = tracker.WaitForTap(), second = tracker.WaitForTap();
    Loop::Frame(0.1);
    EXPECT_FALSE(first.IsDone());
    pointer.SetLocked(true);
    Tap({900, 900});
    pointer.SetLocked(false);
    // The tasks go on in a frame, so one has to pass after the tap before they are done. Both end
    // with the same tap.
    Loop::Frame(0.1);
    EXPECT_TRUE(first.IsDone() && second.IsDone());
}

TEST_F(PointerTest, ADragScrollsInsteadOfPressingAndGoesOnWhenThrown) {
    Node& list = scenes.Kept().AddChild("list");
    list.box.maxHeight = 200;
    std::vector<Ref<Toggle>> rows;
    // Twenty rows of 90 make 1800 units in a window of 200, so there is plenty to scroll.
    for (int i = 0; i < 20; ++i) {
        rows.push_back(&list.AddChild("row" + std::to_string(i)).Add<Toggle>());
        rows[i]->node->box.size = {300, 90};
    }
    Arrange();
    const Vec2 at = list.rect.Centre();
    pointer.Down(at);
    // Five moves of 20 in 0.02 seconds each: 100 units at a speed of 1000 a second. The scroll
    // must be the full 100, so what the finger went before the drag was recognised isn't lost.
    for (int i = 1; i <= 5; ++i) {
        Clock::Advance(0.02);
        pointer.Move(at - Vec2{0, 20.f * float(i)});
    }
    pointer.Up(at - Vec2{0, 100});
    const float dragged = list.scroll.y;
    EXPECT_EQ(dragged, 100);
    Clock::Advance(0.02);
    pointer.Tick();
    EXPECT_GT(list.scroll.y, dragged);
    // Far more than the list has been scrolled, so it must stop at its beginning.
    pointer.Wheel(100);
    EXPECT_EQ(list.scroll.y, 0);
    EXPECT_TRUE(std::none_of(rows.begin(), rows.end(), [](const Ref<Toggle>& row) { return row->IsOn(); }));
    EXPECT_TRUE(TapByName(stage, "row19"));   // scrolls there first
    EXPECT_TRUE(rows[19]->IsOn());

    Slider& slider = Put<Slider>({0, 0, 200, 40});
    FromJson(R"({"isInteractable": true})", slider);
    Ear changes(slider.OnChange);
    Arrange();
    pointer.Down({20, 20});
    pointer.Move({150, 30});
    pointer.Up({150, 30});
    // x 150 on a width of 200 gives 0.75. Press, move and release together make two changes, not
    // three.
    EXPECT_FLOAT_EQ(slider.Value(), 0.75f);
    EXPECT_EQ(changes.Count(), 2);
}

TEST_F(PointerTest, AButtonIsTappedByTheNameOfThePartAsSoonAsAPlayerCould) {
    Door& door = Put<Door>({0, 0, 10, 10});
    Button& button = Put<Button>({300, 300, 100, 100}, *door.node);
    door.handle = &button;
    Ear clicks(button.OnClick);
    // Has a skin and grows over everything, so it stops the pointer. At an alpha of 0 it no longer
    // counts as covering.
    Node& curtain = scenes.Kept().AddChild("curtain");
    curtain.box.skin = "dim";
    curtain.box.grow = 1;
    curtain.box.isFloating = true;
    EXPECT_FALSE(TapByName(stage, "handle"));
    curtain.alpha = 0;
    EXPECT_TRUE(TapByName(stage, "handle"));
    EXPECT_EQ(clicks.Count(), 1);
    // Far outside the stage, and not in a list that could be scrolled to it.
    button.node->position = {5000, 0};
    EXPECT_FALSE(TapByName(stage, "handle"));
}

TEST(Loop, GoesOnAfterAPressThatFails) {
    Container container;
    LogRecorder log;
    // The exception must not leave Frame; its message goes to the log as a line of its own.
    Loop::Frame(0.1, [] { throw std::runtime_error("the bell is broken"); });
    EXPECT_EQ(log.text, "the bell is broken\n");
}

TEST_F(PointerTest, FindsAllThatStandThereInTheOrderInWhichTheyAreDrawn) {
    Button &station = Put<Button>({0, 0, 100, 100}), &guest = Put<Button>({50, 0, 100, 100}), &far = Put<Button>({500, 0, 100, 100});
    Arrange();
    EXPECT_EQ(Pointer::NodesAt(scenes.Kept(), {75, 50}), (std::vector<Node*>{&*guest.node, &*station.node}));
    // A higher order draws the station over the guest, though it was added first, and the result
    // turns round without a new layout. The far button is not under the point and is missing both
    // times.
    station.node->box.order = 1;
    EXPECT_EQ(Pointer::NodesAt(scenes.Kept(), {75, 50}), (std::vector<Node*>{&*station.node, &*guest.node}));
    EXPECT_EQ(&*Pointer::NodeAt(scenes.Kept(), {75, 50}), &*station.node);
    EXPECT_EQ(&*Pointer::NodeAt(scenes.Kept(), {550, 50}), &*far.node);
}
