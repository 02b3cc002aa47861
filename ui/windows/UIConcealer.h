#pragma once
#include "engine/object/Node.h"

namespace velmora {

/// Hides a part of the interface while it is still being filled. Unlike an inactive one it goes on living and laying itself out.
class UIConcealer {
public:
    struct What {
        bool handleRaycastsBlocking = true, handleAlpha = true, handleAnimator = false;
    };
    static void Conceal(const Ref<Node>& visibleRoot, std::string_view logPrefix, What what);
    static void Reveal(const Ref<Node>& visibleRoot, std::string_view logPrefix, What what);
    static void Conceal(const Ref<Node>& visibleRoot, std::string_view logPrefix = "") { Conceal(visibleRoot, logPrefix, What()); }
    static void Reveal(const Ref<Node>& visibleRoot, std::string_view logPrefix = "") { Reveal(visibleRoot, logPrefix, What()); }
};

}
