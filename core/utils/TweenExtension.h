#pragma once
#include "engine/tween/Tween.h"

namespace velmora {

/// The short beat of a widget that has received something: `pulse.Replace(DoFastPulseScale(node));`
Tween DoFastPulseScale(const Ref<Node>& view, float endScaleValue = 1.08f, float duration = 0.16f);

}
