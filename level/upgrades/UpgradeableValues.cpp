/*
 * Works out the number of a tier, or of several tiers together, for values that follow upgrades.
 */
#include "level/upgrades/UpgradeableValues.h"
#include "engine/object/Inject.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/IUpgradeTiers.h"
#include <algorithm>

namespace velmora {

template struct Components<UpgradeableBounds, MultiplyUpgradableFloat>;

int GetCombinedTier(const std::vector<std::string>& upgradeKeys) {
    IUpgradeTiers& upgrades = Inject();
    int place = -1, row = 1;
    for (const std::string& key : upgradeKeys) {
        const int count = upgrades.GetTierCount(key), tier = count > 0 ? upgrades.GetTier(key) : -1;
        if (place < 0 && tier < 0) return -1;
        // The first upgrade counts single places, the second whole rows: with three tiers in the
        // first, tiers 2 and 1 give 2 + 1 * 3 = 5.
        place = std::max(place, 0) + std::max(tier, 0) * row;
        row *= std::max(count, 1);
    }
    return place;
}

// The parameters are added up, not multiplied.
float MultiplyUpgradableFloat::Value() const {
    float sum = 0;
    for (const Ref<IValueProvider<float>>& one : Parameters) sum += one->Value();
    return sum;
}

}
