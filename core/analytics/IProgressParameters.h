#pragma once
#include "core/analytics/EventParameters.h"

namespace velmora {

/// How far the player is, as events tell it. Asked from OnProgressInit on.
class IProgressParameters {
public:
    virtual ~IProgressParameters() = default;
    /// "branch", "level" and "level_type"
    virtual EventParameters ProgressParameters() = 0;
    /// The hotel, and what the player could spend in it.
    virtual EventParameters PurseParameters() = 0;
};

}
