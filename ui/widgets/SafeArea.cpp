/*
 * Works out which part of the picture is free of cutouts and system areas, and fits nodes into it.
 * The controller holds what the device reports and computes the area; each SafeArea component asks
 * for it every late update, bridges a brief loss of the notch and rewrites its node's box from the
 * one it had at creation.
 */
#include "ui/widgets/SafeArea.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer safeArea("SafeAreaController", [](Container& c) { c.Single<SafeAreaController>(); });
template struct Components<SafeArea>;

static constexpr float maxLandscapeAspectRatio = 2.6f;

static float Right(Rect rect) { return rect.x + rect.w; }
static float Bottom(Rect rect) { return rect.y + rect.h; }

Rect SafeAreaController::PictureOn(Vec2 screen) {
    // A screen of 3000 by 1000 gets a picture 2600 wide with 200 free at each side.
    const float width = std::min(screen.x, screen.y * maxLandscapeAspectRatio);
    return {(screen.x - width) / 2, 0, width, screen.y};
}

Rect SafeAreaController::WithoutCutouts(Rect picture) const {
    float left = picture.x, top = picture.y, right = Right(picture), bottom = Bottom(picture);
    for (const Rect& cutout : Cutouts) {
        if (!cutout.Touches(picture)) continue;
        const float toLeft = cutout.x - picture.x, toRight = Right(picture) - Right(cutout);
        const float toTop = cutout.y - picture.y, toBottom = Bottom(picture) - Bottom(cutout);
        const float nearest = std::min({toLeft, toRight, toTop, toBottom});
        // The whole strip from the edge to the cutout is given up. On a tie the sides go first,
        // then the bottom, then the top.
        if (toLeft == nearest) left = std::max(left, Right(cutout));
        else if (toRight == nearest) right = std::min(right, cutout.x);
        else if (toBottom == nearest) bottom = std::min(bottom, cutout.y);
        else top = std::max(top, Bottom(cutout));
    }
    return {left, top, std::max(0.f, right - left), std::max(0.f, bottom - top)};
}

static Rect MostRestrictive(Rect a, Rect b) {
    // Areas that don't meet have no common part, so the smaller one is taken instead of an empty
    // one.
    if (a.Touches(b)) return a.Within(b);
    return b.w * b.h < a.w * a.h ? b : a;
}

Rect SafeAreaController::GetSafeArea(Rect picture) const {
    Rect free = WithoutCutouts(picture);
    if (DeviceArea.w > 0 && DeviceArea.h > 0) free = MostRestrictive(DeviceArea.Within(picture), free);
    // Held sideways, a phone reports both sides, although its notch is on one.
    const float left = Orientation == ScreenOrientation::LandscapeRight ? picture.x : free.x;
    const float right = Orientation == ScreenOrientation::LandscapeLeft ? Right(picture) : Right(free);
    return {left, free.y, right - left, free.h};
}

// One unit of tolerance keeps rounding from looking like a notch.
static bool IsFullScreen(Rect area, Rect picture) { return area.w >= picture.w - 1 && area.h >= picture.h - 1; }

Rect SafeAreaController::ResolveSafeArea(Rect previous, Rect current, bool isSameScreen, Rect picture) {
    const bool isLost = previous.w > 0 && previous.h > 0 && !IsFullScreen(previous, picture) && IsFullScreen(current, picture);
    return isSameScreen && isLost ? previous : current;
}

void SafeArea::Describe(Fields& f) { f(FIELDS(IgnoreXAxis, IgnoreYAxis)); }

void SafeArea::OnLateUpdate() {
    const Rect whole = node->Parent()->rect;
    if (whole.w <= 0 || whole.h <= 0) return;
    const ScreenSnapshot screen{int(whole.w), int(whole.h), safeArea.Orientation};
    Rect safe = SafeAreaController::ResolveSafeArea(LastSafeArea, safeArea.GetSafeArea(whole), screen == lastScreen, whole);
    // Stored before the ignored axes are widened. Otherwise a widened area could look like a full
    // screen, and a lost notch would go unnoticed.
    LastSafeArea = safe;
    lastScreen = screen;
    if (IgnoreXAxis) safe.x = whole.x, safe.w = whole.w;
    if (IgnoreYAxis) safe.y = whole.y, safe.h = whole.h;

    Box& box = node->box;
    const Vec2 start{safe.x - whole.x, safe.y - whole.y}, end{Right(whole) - Right(safe), Bottom(whole) - Bottom(safe)};
    if (authored.isFloating && authored.grow == 0) {
        const Vec2 anchor = authored.anchor;
        // The anchor weighs both insets: at 0 the node moves by the start, at 1 back by the end,
        // at 0.5 by half their difference. Starting from the authored shift keeps the offset from
        // growing each frame.
        box.shift = authored.shift + start * (Vec2{1, 1} - anchor) - end * anchor;
        return;
    }
    // A node that fills its parent is made floating, so that it can take the position and size of
    // the free area.
    box.isFloating = true;
    box.grow = 0;
    box.anchor = {};
    box.shift = authored.shift + start;
    box.size = {safe.w, safe.h};
}

}
