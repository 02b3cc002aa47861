/*
 * Moves a row by two buttons, each click by a share of the scroll range, and shows a button only
 * while there is more on its side. Enabling puts the row back to its start, after killing a tween
 * that could still move it.
 */
#include "ui/widgets/HorizontalRewardScroller.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<HorizontalRewardScroller>;

static constexpr float epsilon = 0.01f;   // so near to its end it has arrived

void HorizontalRewardScroller::Describe(Fields& f) { f(FIELDS(scrollRect, leftButton, rightButton, scrollStep, animationDuration)); }

void HorizontalRewardScroller::OnCreate() {
    Listen<&HorizontalRewardScroller::ScrollLeft>(leftButton->OnClick);
    Listen<&HorizontalRewardScroller::ScrollRight>(rightButton->OnClick);
}

void HorizontalRewardScroller::OnEnable() {
    Tweens::Kill(*scrollRect);
    scrollRect->scroll = {};
}

/// Each time anew: a finger moves the row too, and things come and go.
void HorizontalRewardScroller::OnLateUpdate() {
    // A row that fits has range 0: this avoids dividing by it, and both buttons go.
    const float range = scrollRect->scrollRange.x, place = range > 0 ? scrollRect->scroll.x / range : 0;
    leftButton->node->SetActive(range > 0 && place > epsilon);
    rightButton->node->SetActive(range > 0 && place < 1 - epsilon);
}

void HorizontalRewardScroller::Scroll(float share) {
    const float range = scrollRect->scrollRange.x;
    Tweens::Kill(*scrollRect);
    // With range 500 and scrollStep 0.2 a click moves 100, but from 450 the clamp stops it at 500.
    Tween::To(&*scrollRect, scrollRect->scroll, Vec2{std::clamp(scrollRect->scroll.x + share * range, 0.f, range), 0}, animationDuration)
        .Play();
}

}
