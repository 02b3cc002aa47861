/*
 * Switches on one of several nodes by the combined tier of some upgrades. Refresh does the
 * choosing; after a shown upgrade animation the node before and after it are compared, and a new
 * one fades in.
 */
#include "level/upgrades/MultiplyUpgradableGameObject.h"
#include "core/events/ProgressEvents.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeableValues.h"
#include <algorithm>

namespace velmora {

template struct Components<MultiplyUpgradableGameObject>;

static constexpr float fadeTime = 0.9f;

void MultiplyUpgradableGameObject::Describe(Fields& f) { f(FIELDS(upgradeKeys, Tiers, Unavailable)); }

void MultiplyUpgradableGameObject::OnEnable() {
    Listen<UpgradeAnimationManager_UpgradeAnimShown, &MultiplyUpgradableGameObject::OnUpgradesShown>();
    Refresh();
}

void MultiplyUpgradableGameObject::OnUpgradesShown() {
    const Ref<Node> before = shown;
    Refresh();
    if (!shown || shown == before) return;
    shown->alpha = 0;
    Tween::Fade(shown, 1, fadeTime).Play();
}

void MultiplyUpgradableGameObject::Refresh() {
    const int tier = GetCombinedTier(upgradeKeys);
    // All go off before one goes on: a node that stands in several places would otherwise be
    // switched off again.
    for (const Ref<Node>& each : Tiers) each->SetActive(false);
    // The tier is kept within the list, so -1 gives the first node and one past the end the last.
    shown = Tiers.empty() ? Ref<Node>() : Tiers[std::size_t(std::clamp(tier, 0, int(Tiers.size()) - 1))];
    if (shown) shown->SetActive(true);
    if (Unavailable) Unavailable->SetActive(tier < 0);
}

}
