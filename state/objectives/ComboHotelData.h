#pragma once
#include "state/wallet/CashData.h"

namespace velmora {

/// How fast a hotel's combo meter fills and empties.
struct ComboMainData {
    int pointsPerGreenOrder = 0;     // for an order that was served while its clock was green
    int pointsDecayAmount = 0;       // lost at each step
    int pointsDecayFrequency = 0;    // seconds between two steps
    int pointsSuspendDuration = 0;   // seconds without loss after a gain
    bool enabled = false;

    void Describe(Fields& f) { f(FIELDS(pointsPerGreenOrder, pointsDecayAmount, pointsDecayFrequency, pointsSuspendDuration, enabled)); }
};

/// One climb of the meter: from how many points on each milestone is reached, and what it earns. The first one earns nothing.
struct ComboPack {
    std::vector<int> thresholds;
    std::vector<CashData> cashes;

    void Describe(Fields& f) { f(FIELDS(thresholds, cashes)); }
};

/// The packs of one level, in their order.
struct ComboLevelData {
    std::vector<std::string> packIds;

    void Describe(Fields& f) { f(FIELDS(packIds)); }
};

/// The combo meter of a hotel: its packs, and which of them each level plays, by keys such as "default_3".
struct ComboHotelData {
    static constexpr std::string_view DefaultKeyName = "default";

    ComboMainData comboMain;
    std::vector<std::string> comboPackIds;
    std::vector<ComboPack> comboPacks;
    std::vector<std::string> comboLevelsIds;
    std::vector<ComboLevelData> comboLevels;

    /// Those of the phase, otherwise the default ones; none when the level has none.
    std::vector<ComboPack> GetComboPacks(std::string_view phase, int level) const;
    void Describe(Fields& f) { f(FIELDS(comboMain, comboPackIds, comboPacks, comboLevelsIds, comboLevels)); }
};

}
