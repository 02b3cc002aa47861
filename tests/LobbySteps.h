/*
 * Looks through the injected lobby steps for the first whose activity id matches, and throws
 * std::runtime_error if none does.
 */
#pragma once
#include "ui/activities/LobbyStep.h"
#include <stdexcept>

namespace velmora {

/// That of whichever lobby.
inline LobbyStep& FindStep(std::string_view id) {
    const All<LobbyStep> steps = Inject();
    for (LobbyStep& step : steps)
        if (step.ActivityId() == id) return step;
    throw std::runtime_error("No lobby has the step " + std::string(id));
}

}
