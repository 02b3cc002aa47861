/*
 * Draws the length of the present stage over the order bubbles that show, as long as the tester
 * setting is on. It goes through the guests anew at each draw and keeps nothing in between.
 */
#include "core/debug/TesterSetting.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/people/Guest.h"

namespace velmora {

static const TesterSetting<bool> showDebugTimers("ShowDebugTimers", false);

namespace {

/// Writes over each guest's order how many seconds its present stage lasts.
class DebugTimeLabels : public Component {
    void OnDraw(Canvas& canvas) override {
        if (!showDebugTimers.Get()) return;
        const Rect own = Layout::OnScreen(*node);
        for (Guest* guest : Guest::EnabledGuests()) {
            const Ref<Node> bubble = guest->Order() ? guest->OrderBubble() : nullptr;
            if (!bubble || !bubble->IsActive()) continue;
            Rect place = Layout::OnScreen(*bubble).Grown(60);
            // Moves the place from the screen's coordinates to those of the node's own rect: with
            // own.x at 100 and rect.x at 20, a bubble at 300 is drawn at 220.
            place.x -= own.x - node->rect.x, place.y -= own.y - node->rect.y;
            const int seconds = int(guest->Order()->Config().GetTime(guest->Order()->Speed()));
            canvas.Text(place, Format("{0}", seconds), 39, {255, 255, 255}, {160, 20, 20});
        }
    }
};

}

static const bool isKnown = (ComponentTypes::Add<DebugTimeLabels>(), true);

}
