/*
 * Pins a plate to a thing in the house and shows on it the coming reward and a countdown while its
 * generator is in progress. Show has to come first: it sets decor, which the countdown and Refresh
 * dereference. After that each change of the house runs Refresh again.
 */
#include "headquarters/house/GeneratorInProgressStateView.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "headquarters/Headquarters.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

template struct Components<GeneratorInProgressStateView>;

static constexpr float quiet = 0.85f;   // it is no news

void GeneratorInProgressStateView::Describe(Fields& f) { f(FIELDS(plate, reward, timerText)); }

void GeneratorInProgressStateView::Show(const DecorData& made, const Ref<Node>& thing) {
    // Only the address is kept, so the DecorData must outlive this view.
    decor = &made;
    CanvasPin& pin = node->Add<CanvasPin>();
    const Ref<Node> mark = thing->FindNode("timer");
    pin.SetTarget(mark ? mark : thing);
    // A thing without a "timer" node is pinned itself, with an offset from its height: 200 gives
    // 76.
    if (!mark) pin.SetOffset({0, thing->box.size.y / 2 - 24});
    plate->alpha = quiet;
    timerText->withLetters = true;
    timerText->CountDown([this] { return house.InProgressTimeSpan(*decor); });
    Listen<&GeneratorInProgressStateView::Refresh>(house.OnChanged);
    Refresh();
}

void GeneratorInProgressStateView::Refresh() {
    const std::vector<ItemVisualData> items = visuals.GetItemsVisualData(house.CurrentReward(*decor), "Core");
    // A reward without visual data hides the plate, and the old sprite is left alone.
    plate->SetActive(house.GeneratorState(*decor) == DecorGeneratorStateType::InProgress && !items.empty());
    if (!items.empty()) reward->SetSprite(items.front().SpriteSmall);
}

}
