/*
 * Shrinks its node and shifts it to the nearer side while the stage is narrower than 1.5 times its
 * height, and restores it otherwise; as this happens at each late update, scale and position set
 * elsewhere do not last.
 */
#include "ui/widgets/NarrowScreen.h"
#include "engine/object/Node.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<NarrowScreen>;

static constexpr float narrow = 1.5f;   // width by height

void NarrowScreen::Describe(Fields& f) { f(FIELDS(scale, closer, isInCorner, columns)); }

void NarrowScreen::OnLateUpdate() {
    const Node* stage = &*node;
    while (stage->Parent()) stage = stage->Parent();
    const bool isNarrow = stage->rect.w < narrow * stage->rect.h;
    // A length of 100 at scale 0.88 loses 6 at each end, so the shift is 6 + 28 = 34.
    const auto towards = [this](float anchor, float length) { return (length * (1 - scale) / 2 + closer) * (anchor < 0.5f ? -1 : 1); };
    node->scale = isNarrow ? Vec2{scale, scale} : Vec2{1, 1};
    node->position =
        isNarrow ? Vec2{towards(node->box.anchor.x, node->rect.w), isInCorner ? towards(node->box.anchor.y, node->rect.h) : 0} : Vec2{};
    for (const Ref<Node>& column : columns) column->box.align.x = isNarrow ? node->box.anchor.x : 0.5f;
}

}
