/*
 * Sums up what a list of formulas makes of one number. Each formula sees the value passed in as
 * BASE, not the sum so far, so none builds on another.
 */
#include "level/orders/FormulaNumericModifier.h"
#include "engine/Log.h"
#include "engine/record/Formula.h"
#include <algorithm>
#include <cmath>

namespace velmora {

void FormulaNumericModifier::RemoveModification(const std::string& formula) {
    auto found = std::ranges::find(modifications, formula);
    if (found != modifications.end()) modifications.erase(found);
}

static double Added(const std::string& formula, double base) {
    return Log::Guarded([&] { return Evaluate(formula, {{"BASE", base}}); }, 0);
}

int FormulaNumericModifier::Modify(int value) const {
    double result = value;
    // Rounded one by one: three times "BASE*0.25" on 2 adds 0.5 each, which rounds to 0, so 2
    // stays 2.
    for (const std::string& formula : modifications) result += std::nearbyint(Added(formula, value));
    return int(std::clamp(result, -2147483648., 2147483647.));
}

float FormulaNumericModifier::Modify(float value) const {
    float result = value;
    for (const std::string& formula : modifications) result += float(Added(formula, value));
    return result;
}

}
