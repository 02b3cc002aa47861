/*
 * Checks both bars with their real templates. The timer is taken from a pool, pinned to a node
 * that moves, paused, run to its end and taken from the pool again. The slider is shown, filled
 * and hidden by hand.
 */
#include "ui/widgets/Timer.h"
#include "core/utils/ObjectPool.h"
#include "engine/time/Clock.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/widgets/WidgetsFixture.h"

using namespace velmora;

TEST_F(WidgetsFixture, ATimerFillsInTheGamesTimeOverItsPlaceAndGoesBackToItsPool) {
    Node& hotel =
        Make(R"({"name": "hotel", "size": [800, 400], "children": [{"name": "stove", "at": [0, 0, 100, 100], "size": [40, 40]}]})");
    Node& hud = Make(R"({"flow": "Stack", "grow": 1, "components": {"ObjectPool": {"sample": "#sample"}}, "children": [
        {"template": "widgets/Timer", "name": "sample", "components": {"Timer": {}}}]})");
    ObjectPool& timers = *hud.Get<ObjectPool>();
    Ref<Timer> timer = timers.Get(hud).Get<Timer>();
    Ref<Node> stove = hotel.FindNode("stove");
    // ShowFrom() fills the bar at once, so 3 of 10 seconds are seen before another frame has run.
    timer->ShowFrom(stove, 3, 10);
    Ref<Node> bar = timer->node->FindNode("bar");
    EXPECT_FLOAT_EQ(bar->box.fill, 0.3f);

    // The place moves and grows after the timer was pinned, so the centres agree only if the timer
    // follows it.
    hotel.scale = {2, 2};
    hotel.position = {30, 0};
    Run(1);
    const Vec2 seen = Layout::OnScreen(*stove).Centre(), shown = Layout::OnScreen(*timer->node).Centre();
    EXPECT_NEAR(shown.x, seen.x, 0.1f);
    EXPECT_NEAR(shown.y, seen.y, 0.1f);
    EXPECT_NEAR(bar->box.fill, 0.4f, 0.01f);

    // Run() counts real time and so comes to its end here too, while the timer gains nothing.
    Clock::SetScale(0);
    Run(1);
    EXPECT_NEAR(bar->box.fill, 0.4f, 0.01f) << "while the game is paused";
    Clock::SetScale(1);
    // Four seconds have passed until now, and 6.1 more go beyond the ten. The fill is then exactly
    // 1, as it is capped there.
    Run(6.1);
    EXPECT_EQ(bar->box.fill, 1);
    Run(1);
    EXPECT_FALSE(timer->IsActive());
    // The pool hands out the same node again, so the timer had come back to it.
    EXPECT_EQ(&timers.Get(hud), &*timer->node);
}

TEST_F(WidgetsFixture, ASliderShowsWhatItsOwnerSays) {
    Node& place = Make(R"({"size": [10, 10]})");
    Node& hud = Make(R"({"flow": "Stack", "grow": 1, "children": [{"template": "widgets/TimeSlider", "components": {"TimeSlider": {}}}]})");
    Ref<TimeSlider> slider = hud.Find<TimeSlider>();
    slider->Show(&place);
    slider->SetProgress(0.6f);
    Run(1);
    EXPECT_TRUE(slider->IsActive());
    EXPECT_FLOAT_EQ(slider->node->FindNode("Bar")->box.fill, 0.6f);
    slider->Hide();
    Run(1);
    EXPECT_FALSE(slider->IsActive());
}
