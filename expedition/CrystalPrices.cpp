/*
 * Turns resources and waiting time into whole crystals by evaluating formulas that the settings
 * hold as text. A simple resource is priced from its own entry, a made one from the prices of its
 * ingredients, which Of finds by calling itself. A result goes through ToCrystals, and where
 * Calculate has none, there is no price.
 */
#include "expedition/CrystalPrices.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/record/Formula.h"
#include "expedition/ExpeditionEventData.h"
#include <algorithm>
#include <climits>
#include <cmath>

namespace velmora {

static std::optional<double> Calculate(const CrystalPriceConvertData& data, std::string_view type,
                                       const OrderedMap<std::string, double>& variables) {
    const auto* formula = FindBy(data.crystalPriceFormulas, type, &CrystalPriceFormulas::ExpCrystalPriceType);
    if (!formula) return {};
    try {
        return Evaluate(formula->ExpCrystalPriceFormula, variables);
    } catch (const std::exception& error) { Log::Error("{0}: {1}", type, error.what()); }
    return {};
}

// Rounds, turns a negative price into 0 and stops at INT_MAX; 0.4 gives 0.
static int ToCrystals(double price) { return int(std::clamp(std::nearbyint(price), 0.0, double(INT_MAX))); }

std::optional<int> CrystalPrices::Of(std::string_view resource, int amount, int depth) const {
    constexpr int deepest = 10;   // things that are made of each other have no price
    const auto* made = FindBy(data.complexResourcePrice, resource, &ComplexResourcePrice::ComplexResource);
    if (!made) {
        const auto* simple = FindBy(data.resourcesPrice, resource, &ResourcesPrice::Resource);
        if (!simple || simple->CrystalPrice <= 0) return {};
        const auto price =
            Calculate(data, "ExpResourceCrystalPrice", {{"CrystalPrice", simple->CrystalPrice}, {"ResourceAmount", double(amount)}});
        return price ? std::optional(ToCrystals(*price)) : std::nullopt;
    }
    // A simple resource is still priced at depth 10; only a made one gives up there, which ends a
    // circle of recipes.
    if (depth == deepest) return {};
    int ingredients = 0;
    // An ingredient without a price adds 0 and does not stop the sale.
    for (const auto& [ingredient, count] : made->resourcePrice) ingredients += Of(ingredient, count, depth + 1).value_or(0);
    const auto price =
        Calculate(data, "ExpComplexResourceCrystalPrice",
                  {{"creationTimer", double(made->CraftTime)}, {"coef", made->coef}, {"sumIngredientsPriceCrystal", double(ingredients)}});
    // The formula prices one piece, and rounding waits for the multiplication: 1.4 for each of
    // three gives 4, not 3.
    return price ? std::optional(ToCrystals(*price * amount)) : std::nullopt;
}

std::optional<int> CrystalPrices::OfTime(int seconds) const {
    const auto price = Calculate(data, "ExpTimerCrystalPrice", {{"timeLeft", double(seconds)}});
    return price ? std::optional(ToCrystals(*price)) : std::nullopt;
}

std::optional<int> CrystalPrices::EnergyOfTime(int seconds) const {
    const auto price = Calculate(data, "ExpEnergyCrystalPrice", {{"timeLeft", double(seconds)}});
    return price ? std::optional(ToCrystals(*price)) : std::nullopt;
}

}
