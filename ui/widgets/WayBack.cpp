/*
 * Compares, after each update, the centre of a place with the edges of the list that scrolls, and
 * switches a button on or off accordingly. A tap on the button scrolls the list until the place is
 * in its middle.
 */
#include "ui/widgets/WayBack.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "ui/widgets/ScrollHelper.h"

namespace velmora {

template struct Components<WayBack>;
static constexpr float speed = 3000;   // units a second

void WayBack::Describe(Fields& f) { f(FIELDS(list, isBefore, button, picture, label)); }
void WayBack::OnCreate() { Listen<&WayBack::GoThere>(button->OnClick); }

void WayBack::LeadTo(const Ref<Node>& newPlace, std::string sprite, std::string words) {
    place = newPlace;
    if (!place) return;   // it may still fade
    picture->box.sprite = std::move(sprite);
    label->SetText(std::move(words));
}

/// More of it is hidden than can be seen.
bool WayBack::IsOutOfSight(const Node& thing) const {
    // A list that can scroll sideways is measured by its width, any other by its height.
    const bool isRow = list->scrollRange.x > 0;
    const Vec2 centre = thing.rect.Centre();
    // Counted from the list's own edge: with a list at 100 that is 500 wide, a centre at 620 lies
    // at 520 and is out of sight behind the far edge.
    const float at = isRow ? centre.x - list->rect.x : centre.y - list->rect.y;
    return isBefore ? at < 0 : at > (isRow ? list->rect.w : list->rect.h);
}

void WayBack::OnLateUpdate() { button->SetActive(IsShown()); }

void WayBack::GoThere() {
    if (place) ScrollHelper::CentredOnChildBySpeed(*list, *place, speed);
}

}
