/*
 * Draws the debug text of each lot on top of it while the tester setting is on and a row is in the
 * scene.
 */
#include "core/SceneSingleton.h"
#include "core/debug/TesterSetting.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "shop/row/ConsecutiveOfferWindowLot.h"
#include "shop/row/ConsecutiveOfferWindowView.h"

namespace velmora {

static const TesterSetting<bool> showDebugLotInfo("ShowDebugLotInfo", false);

namespace {

/// Writes over each lot of a row what the data say about it.
class DebugSlotInfoOverlay : public Component {
    void OnDraw(Canvas& canvas) override {
        if (!showDebugLotInfo.Get() || !row) return;
        const Rect own = Layout::OnScreen(*node);
        for (const Ref<ConsecutiveOfferWindowLot>& lot : row->Lots()) {
            Rect place = Layout::OnScreen(*lot->node);
            // Turns screen places into those of this node: with own.x 100, rect.x 20 and a lot at
            // 340, the text goes to 260.
            place.x -= own.x - node->rect.x, place.y -= own.y - node->rect.y;
            canvas.Text(place, lot->DebugInfo(), 30, {255, 255, 255}, {20, 16, 50});
        }
    }
    SceneSingleton<ConsecutiveOfferWindowView> row;
};

// The comma runs Add while the program starts; the value itself is just true.
const bool debugSlotInfoOverlayIsKnown = (ComponentTypes::Add<DebugSlotInfoOverlay>(), true);
}

}
