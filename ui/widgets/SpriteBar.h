#pragma once
#include "engine/object/Component.h"
#include "engine/record/Enum.h"
#include "engine/tween/Tween.h"

namespace velmora {

ENUM(SpriteBarMode, Horizontal, Vertical);

/// A bar that shows a share of its node's picture, from the left or from below.
class SpriteBar : public Component {
public:
    void Describe(Fields& f) override;

    float Progress() const { return progress; }
    void SetProgress(float share);   // 0 to 1
    void AnimateTo(float share, float seconds);
    /// Also more than 1: then the picture begins again at its end.
    void SetInstant(float share);

protected:
    void OnEnable() override { UpdateSprite(); }

private:
    void Show(float share);
    void UpdateSprite();
    void OnDraw(Canvas& canvas) override;

    SpriteBarMode mode = SpriteBarMode::Horizontal;
    float animationTime = 0;
    float progress = 0;
    Tween anim;
};

}
