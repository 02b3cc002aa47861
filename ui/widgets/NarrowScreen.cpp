#include "ui/widgets/NarrowScreen.h"
#include "engine/object/Node.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<NarrowScreen>;

static constexpr float narrow = 1.5f;   // width by height

void NarrowScreen::Describe(Fields& f) { f(FIELDS(scale, closer)); }

void NarrowScreen::OnLateUpdate() {
    const Node* stage = &*node;
    while (stage->Parent()) stage = stage->Parent();
    const bool isNarrow = stage->rect.w < narrow * stage->rect.h;
    const float inwards = node->rect.w * (1 - scale) / 2 + closer;
    node->scale = isNarrow ? Vec2{scale, scale} : Vec2{1, 1};
    node->position = isNarrow ? Vec2{node->box.anchor.x < 0.5f ? -inwards : inwards, 0} : Vec2{};
}

}
