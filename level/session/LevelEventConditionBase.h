#pragma once
#include "state/conditions/ConditionBase.h"

namespace velmora {

/// Counts what happens in levels; with `NeedsWin` only when the level is won.
template <bool NeedsWin> class LevelEventConditionBase : public AccumulatingOnWinConditionBase {
protected:
    void Record(int amount, std::string_view name = {}) { NeedsWin ? RecordForWin(amount, name) : RecordAmount(amount, name); }
};

}
