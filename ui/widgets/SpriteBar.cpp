/*
 * Keeps one number, the progress, and turns it into the fill of the node's picture. Animated
 * changes pass through Show, which holds them between 0 and 1. SetInstant goes round that limit,
 * and OnDraw paints what is above 1 as further pictures beside or above the node.
 */
#include "ui/widgets/SpriteBar.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<SpriteBar>;

void SpriteBar::Describe(Fields& f) { f(FIELDS(mode, animationTime)); }

void SpriteBar::SetProgress(float share) {
    if (share != progress) AnimateTo(share, animationTime);
}

void SpriteBar::AnimateTo(float share, float seconds) {
    anim.Kill();
    if (seconds <= 0) return Show(share);
    // Starts from what is shown now, so a new target in mid-animation causes no jump.
    anim.Replace(Tween::Value(progress, share, seconds, [this](float now) { Show(now); }).For(this).Ease(Ease::Linear).Scaled());
}

void SpriteBar::SetInstant(float share) {
    anim.Kill();
    progress = share;
    UpdateSprite();
}

void SpriteBar::Show(float share) {
    progress = std::clamp(share, 0.f, 1.f);
    UpdateSprite();
}

void SpriteBar::UpdateSprite() {
    node->box.fillFrom = mode == SpriteBarMode::Horizontal ? FillFrom::Left : FillFrom::Bottom;
    node->box.fill = std::clamp(progress, 0.f, 1.f);
}

void SpriteBar::OnDraw(Canvas& canvas) {
    Rect place = node->rect;
    // The node itself shows the first whole. With progress 2.5 the rest is 1.5, then 0.5: one full
    // copy and one half filled.
    for (float rest = progress - 1; rest > 0; --rest) {
        if (mode == SpriteBarMode::Horizontal) place.x += place.w;
        else place.y -= place.h;
        canvas.Sprite(place, node->box.sprite, {}, {std::min(rest, 1.f), node->box.fillFrom});
    }
}

}
