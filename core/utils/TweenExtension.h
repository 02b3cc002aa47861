#pragma once
#include "engine/tween/Tween.h"

namespace velmora {

/// The short beat of a widget that has received something: `pulse.Replace(DoPulseScale(node));`
Tween DoPulseScale(const Ref<Node>& view);
Tween DoFastPulseScale(const Ref<Node>& view, float endScaleValue = 1.08f, float duration = 0.16f);

/// Moves something out of sight, by twice its width: `co_await HideUIObject(plate, {0, 1}, 0.3f).Play().Ended();`
Tween HideUIObject(const Ref<Node>& uiObject, Vec2 direction, float hideAnimationDuration);

}
