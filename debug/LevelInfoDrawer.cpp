/*
 * Draws the testers' texts over a running level: seconds on the order bubbles, wave numbers over
 * the guests and a block of level data at the left edge. Both components obey the same setting,
 * which is off by default, and gather their data anew in each draw. The wave numbers come from the
 * GuestWaveController held here, which writes them into the guests through its events; the drawer
 * merely reads them.
 */
#include "core/SceneSingleton.h"
#include "core/debug/TesterSetting.h"
#include "debug/DebugScreen.h"
#include "debug/GuestWaves.h"
#include "engine/Format.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/balance/SmartBalanceFacade.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/orders/OrderQueue.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/session/LevelDirector.h"
#include <cstdlib>

namespace velmora {

static const TesterSetting<bool> showDebugTimers("ShowDebugTimers", false);

namespace {

/// Writes over each guest's order how many seconds its present stage lasts.
class DebugTimeLabels : public Component {
    void OnDraw(Canvas& canvas) override {
        if (!showDebugTimers.Get()) return;
        const Rect own = Layout::OnScreen(*node);
        for (Guest* guest : Guest::EnabledGuests()) {
            // A guest without an order has no bubble to ask for, and the order is used again
            // further down, so it is checked first.
            const Ref<Node> bubble = guest->Order() ? guest->OrderBubble() : nullptr;
            if (!bubble || !bubble->IsActive()) continue;
            Rect place = Layout::OnScreen(*bubble).Grown(60);
            // Turns screen coordinates into those of this node. With the node at 100 on the screen
            // and its rect at 0, a bubble at 350 is drawn at 250.
            place.x -= own.x - node->rect.x, place.y -= own.y - node->rect.y;
            const int seconds = int(guest->Order()->Config().GetTime(guest->Order()->Speed()));
            canvas.Text(place, Format("{0}", seconds), 39, {255, 255, 255}, {160, 20, 20});
        }
    }
};

/// Tells what the level is about to do, and over each guest in which wave he has come.
class LevelInfoDrawer : public Component {
    void OnDraw(Canvas& canvas) override {
        // Stays silent while the debug screen is open. That screen may be missing from the scene,
        // so it is checked before it is asked.
        if (!showDebugTimers.Get() || !LevelController::IsPlayingToGame() || (screen && screen->IsActive())) return;
        const Rect own = Layout::OnScreen(*node);
        auto drawBox = [&](Vec2 middle, const std::string& text) {
            constexpr float fontSize = 27;
            const Vec2 size = MeasureText(text, fontSize);
            // Centres the box on the given point with a margin of 7 at the sides and 2.5 above and
            // below: a text of 100 by 30 gets a box of 114 by 35.
            const Rect box{middle.x - own.x + node->rect.x - size.x / 2 - 7, middle.y - own.y + node->rect.y - size.y / 2 - 2.5f,
                           size.x + 14, size.y + 5};
            canvas.Shape(box, 6, {20, 16, 50, 190}, {20, 16, 50, 190});
            canvas.Text(box, text, fontSize, {255, 255, 255});
        };
        for (Guest* guest : Guest::EnabledGuests())
            if (guest->WaveNumber >= 0 && guest->node->IsActive())
                drawBox(Layout::OnScreen(*guest->bubblePin).Centre(), Format("Wave:{0}", guest->WaveNumber));
        const std::string info = LevelInfo();
        // The middle moves with the width of the text, so its left edge stays 20 from the node's
        // however long the lines get. The 27 here must equal fontSize in drawBox, or the block
        // shifts.
        drawBox({own.x + MeasureText(info, 27).x / 2 + 20, own.y + own.h / 2}, info);
    }

    std::string LevelInfo() {
        const Ref<LevelDirector> director = LevelDirector::Instance();
        std::string text = Format("DirectorName: {0}", director ? director->node->name : "");
        text += Format("\nW={0} DG_SpawnTime: {1}", waits.DirectedGuestWaveNumber(), waits.DirectedGuestLeftTime());
        for (auto [name, variable] : {std::pair("UG_SpawnTime", "UniqueGuestInitialWait"),
                                      {"DGOrder_SpawnTime", "waitTime"},
                                      {"UGOrder_SpawnTime", "UniqueWaitTime"}})
            if (const std::optional<int> left = waits.LeftTimeOf(variable)) text += Format("\n{0}: {1}", name, *left);
        const Ref<OrderQueue> queue = OrderQueue::Find(OrderQueue::DefaultQueue);
        text += Format("\nOrderCount: {0}", queue ? queue->UnReservedOrdersCount() : 0);
        text += Format("\nPriority BehaviorVariables: {0}", std::abs(balance->GetPlayerEfficiency(balance->CurrentLocation())));
        for (const BalancedVariable& each : balance->DebugParameters) text += Format("\n{0}: {1}", each.id, each.value);
        // Rewards below 1 are left out to keep the block short.
        for (const auto& [type, amount] : rewards->TotalReward.Rewards)
            if (amount >= 1) text += Format("\n{0}-{1}", type, amount);
        return text;
    }

    // Nothing here calls it, yet it must live as long as the drawer: its constructor subscribes to
    // the events that number the guests.
    GuestWaveController waves;
    GuestWaiterObserver waits;
    Lazy<ObjectivesRewardController> rewards = Inject();
    Lazy<SmartBalanceFacade> balance = Inject();
    SceneSingleton<DebugScreen> screen;
};

// The constant exists for its initializer: the comma runs the registration at program start and
// then yields true.
const bool levelInfoDrawerIsKnown = (ComponentTypes::Add<DebugTimeLabels, LevelInfoDrawer>(), true);
}

}
