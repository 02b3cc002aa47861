#pragma once
#include "core/IStateProvider.h"
#include <span>

namespace velmora {

/// Brings a state that an older game has saved up to the present version, step by step.
class StateMigrator {
public:
    struct Step {
        int version;   // of the youngest states that need it
        void (*migrate)(PlayerState& state);
    };

    /// All steps, or none: when one fails, that is logged and the state stays as it was.
    static bool Migrate(PlayerState& state) { return Migrate(state, steps); }
    static bool Migrate(PlayerState& state, std::span<const Step> steps);

private:
    static const std::span<const Step> steps;
};

}
