#include "level/upgrades/MultiplyUpgradableGameObject.h"
#include "core/events/ProgressEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeableValues.h"
#include <algorithm>

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<MultiplyUpgradableGameObject>(), true);

void MultiplyUpgradableGameObject::Describe(Fields& f) { f(FIELDS(upgradeKeys, Tiers, Unavailable)); }

void MultiplyUpgradableGameObject::OnEnable() {
    Listen<UpgradeAnimationManager_UpgradeAnimShown, &MultiplyUpgradableGameObject::Refresh>();
    Refresh();
}

void MultiplyUpgradableGameObject::Refresh() {
    const int tier = GetCombinedTier(upgradeKeys);
    for (const Ref<Node>& each : Tiers) each->SetActive(false);
    if (!Tiers.empty()) Tiers[std::clamp(tier, 0, int(Tiers.size()) - 1)]->SetActive(true);
    if (Unavailable) Unavailable->SetActive(tier < 0);
}

}
