#pragma once
#include "core/debug/CheaterInfoProvider.h"

namespace velmora {

/// What a tester may hold back in levels until the game ends. Players' orders never stand still.
class DebugLevelSettings {
public:
    static bool AreOrdersFrozen() { return areOrdersFrozen && CheaterInfoProvider::IsPossibleInBuild(); }
    static void SetOrdersFrozen(bool frozen) { areOrdersFrozen = frozen; }

    /// Whatever must not happen may happen.
    static bool ShouldIgnoreForceEndObjectives() { return shouldIgnoreForceEnd && CheaterInfoProvider::IsPossibleInBuild(); }
    static void SetIgnoreForceEndObjectives(bool ignore) { shouldIgnoreForceEnd = ignore; }

private:
    static inline bool areOrdersFrozen = false, shouldIgnoreForceEnd = false;
};

}
