#include "ui/widgets/SafeArea.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer safeArea("SafeAreaController", [](Container& c) { c.Single<SafeAreaController>(); });
static const bool isKnown = (ComponentTypes::Add<SafeArea>(), true);

static constexpr float maxLandscapeAspectRatio = 2.6f;

Rect SafeAreaController::PictureOn(Vec2 screen) {
    const float width = std::min(screen.x, screen.y * maxLandscapeAspectRatio);
    return {(screen.x - width) / 2, 0, width, screen.y};
}

Rect SafeAreaController::Within(Rect picture) const {
    float left = picture.x, top = picture.y, right = left + picture.w, bottom = top + picture.h;
    for (const Rect& cutout : Cutouts) {
        if (!cutout.Touches(picture)) continue;
        const float toLeft = cutout.x - picture.x, toRight = picture.x + picture.w - cutout.x - cutout.w;
        const float toTop = cutout.y - picture.y, toBottom = picture.y + picture.h - cutout.y - cutout.h;
        const float nearest = std::min({toLeft, toRight, toTop, toBottom});
        if (toLeft == nearest) left = std::max(left, cutout.x + cutout.w);
        else if (toRight == nearest) right = std::min(right, cutout.x);
        else if (toBottom == nearest) bottom = std::min(bottom, cutout.y);
        else top = std::max(top, cutout.y + cutout.h);
    }
    return {left, top, std::max(0.f, right - left), std::max(0.f, bottom - top)};
}

void SafeArea::OnLateUpdate() {
    const Rect whole = node->Parent()->rect, safe = safeArea.Within(whole);
    node->box.isFloating = true;
    node->box.anchor = {};
    node->box.shift = {safe.x - whole.x, safe.y - whole.y};
    node->box.size = {safe.w, safe.h};
}

}
