#pragma once
#include "engine/object/Node.h"
#include "engine/tween/Tween.h"

namespace velmora {

/// Brings into sight what a scrolling node holds, at once or on its way. Nothing moves further than there is something to see.
class ScrollHelper {
public:
    /// Which part of the child shall stand over the same part of the list: 0.5 is middle over middle; below 0 that way stays.
    static constexpr Vec2 middle{0.5f, 0.5f};

    static void CentredOnChild(Node& list, const Node& child, Vec2 alignment = middle);
    static Tween CentredOnChildByTime(Node& list, const Node& child, float seconds, Vec2 alignment = middle, Ease ease = Ease::InOutCubic);
    /// In units a second, and for a second at least.
    static Tween CentredOnChildBySpeed(Node& list, const Node& child, float speed, Vec2 alignment = middle, Ease ease = Ease::InOutCubic);
    /// To its begin, or to its end.
    static Tween ScrollToTop(Node& list, float seconds);
    static Tween ScrollToBottom(Node& list, float seconds);
    /// To the end that is nearer to the child, unless all of it can be seen.
    static Tween ScrollToChildSmart(Node& list, const Node& child, float seconds = 0.3f);

    /// The scroll with which the child stands there.
    static Vec2 GetContentCentredPosition(const Node& list, const Node& child, Vec2 alignment);

private:
    static Tween ScrollTo(Node& list, Vec2 place, float seconds, Ease ease);
};

}
