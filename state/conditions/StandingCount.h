#pragma once
#include "state/conditions/Counting.h"
#include "state/progress/LevelId.h"

namespace velmora {

struct StandingCount {
    int count = 0, target = 0;
    int wanted = 0;   // what the player reads: the tier that all of them shall have
};

/// What needs no sum, because the player has it or not: how good the upgrades of some core hotels are. A row stands beside the kind
/// that tells when to look again, and has its name.
struct StandingRule {
    StandingCount (*count)(const CountingFilter&, LevelId from, LevelId to);
    /// One more, as if he had done it. False: there is nothing left, or he has not come so far.
    bool (*raise)(const CountingFilter&, LevelId from, LevelId to);
};

class StandingKind : Named<StandingRule> {
public:
    using Named::Find;
    using Named::Named;
};

}
