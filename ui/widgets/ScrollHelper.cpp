/*
 * Works out the scroll that brings a child to a wanted place in its list, then sets it at once or
 * tweens towards it. Both ways share one calculation, which needs the rects of a finished layout
 * that match the current scroll.
 */
#include "ui/widgets/ScrollHelper.h"
#include "engine/ui/Layout.h"
#include <algorithm>
#include <cmath>

namespace velmora {

Vec2 ScrollHelper::GetContentCentredPosition(const Node& list, const Node& child, Vec2 alignment) {
    const Rect seen = list.rect, target = child.rect;
    Vec2 place = list.scroll;
    // The same sum for x and y. A child 100 high lies 500 below the top of a list 300 high, scroll
    // 0, alignment 0.5: 500 + (100 - 300) * 0.5 = 400.
    if (alignment.x >= 0) place.x += target.x - seen.x + (target.w - seen.w) * alignment.x;
    if (alignment.y >= 0) place.y += target.y - seen.y + (target.h - seen.h) * alignment.y;
    return {std::clamp(place.x, 0.f, list.scrollRange.x), std::clamp(place.y, 0.f, list.scrollRange.y)};
}

Tween ScrollHelper::ScrollTo(Node& list, Vec2 place, float seconds, Ease ease) {
    Tweens::Kill(list);   // what scrolls it elsewhere
    return Tween::To(&list, list.scroll, place, seconds).Ease(ease).Play();
}

void ScrollHelper::CentredOnChild(Node& list, const Node& child, Vec2 alignment) {
    list.scroll = GetContentCentredPosition(list, child, alignment);
}

Tween ScrollHelper::CentredOnChildByTime(Node& list, const Node& child, float seconds, Vec2 alignment, Ease ease) {
    return ScrollTo(list, GetContentCentredPosition(list, child, alignment), seconds, ease);
}

Tween ScrollHelper::CentredOnChildBySpeed(Node& list, const Node& child, float speed, Vec2 alignment, Ease ease) {
    const Vec2 place = GetContentCentredPosition(list, child, alignment), way = place - list.scroll;
    // 100 units at speed 1000 would take 0.1 seconds, and are stretched to 1.
    return ScrollTo(list, place, std::max(1.f, std::hypot(way.x, way.y) / speed), ease);
}

Tween ScrollHelper::ScrollToTop(Node& list, float seconds) { return ScrollTo(list, {}, seconds, Ease::Linear); }
Tween ScrollHelper::ScrollToBottom(Node& list, float seconds) { return ScrollTo(list, list.scrollRange, seconds, Ease::Linear); }

Tween ScrollHelper::ScrollToChildSmart(Node& list, const Node& child, float seconds) {
    if (Layout::Holds(list.rect, child.rect)) return {};
    const Vec2 way = child.rect.Centre() - list.rect.Centre();
    // Both directions are added up, so the sign tells on which side of the list's centre the child
    // lies. A sum of zero goes to the top.
    return way.x + way.y > 0 ? ScrollToBottom(list, seconds) : ScrollToTop(list, seconds);
}

}
