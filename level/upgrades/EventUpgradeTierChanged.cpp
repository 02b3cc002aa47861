/*
 * Invokes the scene's callbacks when the upgrade named by upgradeId changes its tier, and ignores
 * the events of other upgrades.
 */
#include "level/upgrades/EventUpgradeTierChanged.h"
#include "core/events/ProgressEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/UpgradeState.h"

namespace velmora {

template struct Components<EventUpgradeTierChanged>;

void EventUpgradeTierChanged::Describe(Fields& f) { f(FIELDS(upgradeId, onUpgradeTierChanged)); }
void EventUpgradeTierChanged::OnCreate() { Listen<&EventUpgradeTierChanged::OnTierChange>(); }

void EventUpgradeTierChanged::OnTierChange(const Upgrades_UpgradeTierChange& event) {
    // The tier is asked of the shop, not taken from the event, and handed on as text.
    if (event.Upg->name == upgradeId) Invoke(onUpgradeTierChanged, *node, std::to_string(shop.GetTier(upgradeId)));
}

}
