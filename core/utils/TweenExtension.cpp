#include "core/utils/TweenExtension.h"
#include "engine/object/Node.h"

namespace velmora {

Tween DoPulseScale(const Ref<Node>& view) {
    view->scale = {1, 1};
    return Sequence()
        .Append(Tween::Scale(view, 1.08f, 0.08f))
        .Append(Tween::Scale(view, 0.96f, 0.08f))
        .Append(Tween::Scale(view, 1, 0.08f))
        .Scaled();
}

Tween DoFastPulseScale(const Ref<Node>& view, float endScaleValue, float duration) {
    view->scale = {1, 1};
    return Sequence().Append(Tween::Scale(view, endScaleValue, duration / 2)).Append(Tween::Scale(view, 1, duration / 2)).Scaled();
}

Tween HideUIObject(const Ref<Node>& uiObject, Vec2 direction, float hideAnimationDuration) {
    return Tween::Move(uiObject, uiObject->position + direction * (2 * uiObject->rect.w), hideAnimationDuration);
}

}
