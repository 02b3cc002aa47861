/*
 * Tests the status bar and the scroll view that its strip uses, on a stage that runs frame by
 * frame. The first test starts real upgrade timers, lets the bar notice them at its tick, and
 * follows taps to the strip and to the journal. The second drives a RoundScrollView alone, with a
 * pointer, and reads its position at the ends, beyond them and after release.
 */
#include "core/EventManager.h"
#include "core/events/ProgressEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "engine/ui/Pointer.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/UpgradeState.h"
#include "tests/LoadGameState.h"
#include "ui/widgets/RoundScrollView.h"
#include "ui/widgets/WidgetsFixture.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class JournalWindow;

TEST_F(WidgetsFixture, TheLobbyTellsWhatIsOnItsWay) {
    LoadGameState(container);
    UpgradeShop& shop = container.Get<UpgradeShop>();
    auto send = [&](std::string_view id, int minutes) {
        OffTimerDataUtils::StartTimer(*shop.GetUpgradeData(id)->timer, container.Get<TimeController>().DateTimeNowUtc(),
                                      TimeSpan::FromMinutes(minutes));
    };
    Node& bar = Make(R"({"at": [0, 1, 300, -30], "components": {"StatusBar": {}}})");
    const Ref<Node> panel = bar.FindNode("upgradesPanel"), next = bar.FindNode("simpleIcon"), strip = bar.FindNode("scrollViewContainer");
    EXPECT_FALSE(panel->IsActive());

    // Started out of order, so that the strip shows whether they are sorted by the time left.
    send("JuiceBar", 50), send("Room", 10), send("Reception", 30);
    // Just over a second, enough for one tick to refresh the bar. The 10 minutes have then begun
    // to run down and read 09.
    Run(1.1);
    auto times = [](Node& node) {
        std::string all;
        for (Node* item : node.Children()) all += item->FindNode("itemText")->box.text.substr(0, 2) + " ";
        return all;
    };
    EXPECT_EQ(next->FindNode("itemText")->box.text.substr(0, 2), "09");
    EXPECT_TRUE(TapNode(scenes.Stage(), *next->FindNode("button")));
    Run(0.5);
    EXPECT_TRUE(strip->IsActive());
    EXPECT_EQ(times(*strip->FindNode("scrollView")), "09 29 49 ");
    // With the half second before, this makes 4 seconds, more than the 3 that the strip stays open
    // and the 0.25 that it takes to close.
    Run(3.5);
    EXPECT_FALSE(strip->IsActive());

    OffTimerDataUtils::Stop(*shop.GetUpgradeData("Room")->timer);
    OffTimerDataUtils::Stop(*shop.GetUpgradeData("Reception")->timer);
    // The event refreshes the bar without waiting for a tick. Only JuiceBar is left, so the next
    // tap opens the journal and not the strip.
    EventManager::Fire(Upgrades_UpgradeDelivered{"Room"});
    EXPECT_EQ(next->FindNode("itemText")->box.text.substr(0, 2), "49");
    TapNode(scenes.Stage(), *next->FindNode("button"));
    Run(1);
    EXPECT_TRUE(container.Get<WindowManager>().IsWindowOpened<JournalWindow>());
}

TEST_F(WidgetsFixture, AStripFollowsTheFingerAndSpringsBack) {
    Node& node = Make(R"({"at": [0, 0, 500, 500], "flow": "Free", "size": [300, 100],
        "components": {"RoundScrollView": {"itemWidth": 100, "virtualItems": 1}}})");
    RoundScrollView& strip = *node.Get<RoundScrollView>();
    for (int i = 0; i < 6; ++i) strip.AddItem(&scenes.Kept().AddChild());   // 600 long: it moves 150 to each side
    // An item that it holds already is refused, and so is the removal of a node that it does not
    // hold.
    EXPECT_THROW(strip.AddItem(node.Children()[0]), std::invalid_argument);
    EXPECT_THROW(strip.RemoveItem(&node), std::out_of_range);
    Frame();
    strip.ScrollToRight();
    Run(1);
    EXPECT_NEAR(strip.Position(), 150, 1);
    EXPECT_FALSE(strip.CanScrollRight());
    EXPECT_NEAR(node.Children()[0]->position.x, -150, 1);

    Pointer& pointer = container.Get<Pointer>();
    auto drag = [&](float by) {
        pointer.Down({650, 550});
        // Ten steps with a frame after each, so that the strip sees a movement and not one jump.
        for (int i = 1; i <= 10; ++i) pointer.Move({650 + by * float(i) / 10, 550}), Frame();
    };
    drag(200);
    EXPECT_TRUE(strip.IsDragging());
    // The strip starts at its end, 150. A free one would reach 350 with a drag of 200, so a place
    // between 160 and 300 shows the resistance.
    EXPECT_GT(strip.Position(), 160);
    EXPECT_LT(strip.Position(), 300);   // it gives way, not all the way
    pointer.Up({850, 550});
    Run(1);
    EXPECT_NEAR(strip.Position(), 150, 1);
    drag(-100);
    pointer.Up({550, 550});
    const float released = strip.Position();
    Run(0.3);
    EXPECT_LT(strip.Position(), released - 5);   // it rolls on
    Run(3);
    // The other end is at -150, with 1 for rounding: rolling on must not carry the strip past it.
    EXPECT_GE(strip.Position(), -151);
}

}
