/*
 * Keeps a busy check for each source and asks them anew at every CanInteract, so no busy state is
 * stored here.
 */
#include "ui/widgets/InteractionsGuardBase.h"
#include "engine/ui/ComponentTypes.h"
#include <stdexcept>

namespace velmora {

template struct Components<InteractionsGuardBase>;

void InteractionsGuardBase::AddInteractionBlocker(const Ref<Object>& source, IsBlockingInteractions isBusy) {
    // A source has one entry at most: remove it before adding it again.
    if (std::ranges::find(interactionBlockers, source, &Blocker::source) != interactionBlockers.end())
        throw std::logic_error("It blocks interactions already");
    interactionBlockers.push_back({source, std::move(isBusy)});
}

void InteractionsGuardBase::RemoveInteractionBlocker(const Ref<Object>& source) {
    std::erase_if(interactionBlockers, [&](const Blocker& blocker) { return blocker.source == source; });
}

bool InteractionsGuardBase::CanInteract(const Ref<Object>& asking) const {
    // The asker's own entry never stops it. A source that is gone is passed over before its isBusy
    // is called.
    return std::ranges::none_of(interactionBlockers,
                                [&](const Blocker& blocker) { return blocker.source && !(blocker.source == asking) && blocker.isBusy(); });
}

}
