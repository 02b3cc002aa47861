/*
 * Reads the slots or the operation time of an upgrade's current tier from the shop, anew at each
 * call, so a new tier counts at once.
 */
#include "level/upgrades/UpgradeableFloat.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/upgrades/UpgradeShop.h"
#include <algorithm>

namespace velmora {

static const bool upgradeableFloatIsKnown = (ComponentTypes::Add<UpgradeableFloat>(), Operations::Add<&UpgradeableFloat::Value>(), true);

void UpgradeableFloat::Describe(Fields& f) { f(FIELDS(upgradeKey, attribute)); }

float UpgradeableFloat::Value() const {
    const std::optional<UpgradeShop::Item> item = shop.GetItem(upgradeKey);
    if (!item) {
        Log::Error("Upgradeable Asset: There is no such key - {0} in upgrade shop.", upgradeKey);
        return 0;
    }
    // Before anything is owned, at -1, the numbers of tier 0 count.
    const UpgradeTierData& tier = *item->Data().GetTier(std::max(item->Tier(), 0));
    return float(attribute == UpgradeAttribute::Slots ? tier.Slots : tier.OperationTime);
}

}
