#pragma once
#include "state/IStateProvider.h"

namespace velmora {

/// Brings a state that an older game has saved up to the present version, step by step.
class StateMigrator {
public:
    /// All steps, or none: when one fails, that is logged and the state stays as it was.
    static bool Migrate(PlayerState& state);
};

}
