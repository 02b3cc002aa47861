/*
 * Picks a look from a list by the tier last shown to the player, not the one owned, and asks again
 * after each upgrade animation.
 */
#include "level/upgrades/UpgradeableSkeletonSkin.h"
#include "core/events/ProgressEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeShop.h"
#include "messages/UpgradeState.h"
#include "ui/people/Person.h"
#include <algorithm>

namespace velmora {

template struct Components<UpgradeableSkeletonSkin>;

void UpgradeableSkeletonSkin::Describe(Fields& f) { f(FIELDS(upgradeKey, tiers, unavailable)); }

void UpgradeableSkeletonSkin::OnEnable() {
    Listen<UpgradeAnimationManager_UpgradeAnimShown, &UpgradeableSkeletonSkin::Refresh>();
    Refresh();
}

void UpgradeableSkeletonSkin::Refresh() {
    const UpgradeState* saved = shop.GetUpgradeData(upgradeKey);
    // Without a saved entry the shop's own answer counts, which is -1 for an unknown key.
    SetTier(saved ? saved->shownTier : shop.GetTier(upgradeKey));
}

void UpgradeableSkeletonSkin::SetTier(int tier) {
    // Tiers past the end keep the last look: with two looks, tier 4 takes the second.
    const std::string& look = tier < 0 ? unavailable : tiers.at(std::size_t(std::min(tier, int(tiers.size()) - 1)));
    node->alpha = look.empty() ? 0 : 1;
    const Ref<Person> person = node->Find<Person>();
    if (person && !look.empty()) person->SetLook({look});
}

}
