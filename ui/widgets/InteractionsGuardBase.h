#pragma once
#include "engine/object/Component.h"
#include <functional>

namespace velmora {

/// Lets only one of several move at a time: a carousel, a swipe, a drag. Each tells here when it is busy, and asks before it starts.
class InteractionsGuardBase : public Component {
public:
    using IsBlockingInteractions = std::function<bool()>;

    /// Until it is removed or gone.
    void AddInteractionBlocker(const Ref<Object>& source, IsBlockingInteractions isBusy);
    void RemoveInteractionBlocker(const Ref<Object>& source);
    /// Whether nobody else is busy.
    bool CanInteract(const Ref<Object>& asking) const;

private:
    struct Blocker {
        Ref<Object> source;
        IsBlockingInteractions isBusy;
    };
    std::vector<Blocker> interactionBlockers;
};

}
