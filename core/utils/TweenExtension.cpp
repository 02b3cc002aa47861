/*
 * Builds a tween that scales a node up in the first half of the duration and back in the second.
 */
#include "core/utils/TweenExtension.h"
#include "engine/object/Node.h"

namespace velmora {

Tween DoFastPulseScale(const Ref<Node>& view, float endScaleValue, float duration) {
    // Without this a pulse that replaces one cut off midway would start from the leftover scale.
    view->scale = {1, 1};
    return Sequence().Append(Tween::Scale(view, endScaleValue, duration / 2)).Append(Tween::Scale(view, 1, duration / 2)).Scaled();
}

}
