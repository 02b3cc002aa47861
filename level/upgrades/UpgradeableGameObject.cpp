/*
 * Shows a node with the picture of its upgrade's tier, hidden and untouchable below tier 0. The
 * tier comes from the shop when the node is enabled, unless a preview holds another one, and
 * Transform uses such a preview while the looks fade.
 */
#include "level/upgrades/UpgradeableGameObject.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeShop.h"
#include "level/upgrades/UpgradeSpecs.h"

namespace velmora {

template struct Components<UpgradeableGameObject>;

static constexpr float lookFadeTime = 0.9f, growth = 0.14f;

void UpgradeableGameObject::Describe(Fields& f) { f(FIELDS(upgradeKey, picture)); }

void UpgradeableGameObject::OnEnable() { SetTier(previewTierOverride ? tier : shop.GetTier(upgradeKey)); }

void UpgradeableGameObject::SetPreviewTier(int preview) {
    previewTierOverride = true;
    SetTier(preview);
}

void UpgradeableGameObject::ClearPreviews() {
    previewTierOverride = false;
    if (node->IsActive()) OnEnable();
}

void UpgradeableGameObject::SetTier(int newTier) {
    tier = newTier;
    const std::optional<UpgradeShop::Item> item = shop.GetItem(upgradeKey);
    // Just the picture is held to the last tier; Tier() still returns what was set.
    const int shown = item ? std::min(tier, item->LastTier()) : tier;
    node->alpha = tier < 0 ? 0 : 1;
    node->isInteractable = tier >= 0;
    node->box.sprite = picture.empty() ? GetUpgradePicture(upgradeKey, shown) : Format("{0}-{1}", picture, std::max(shown, 0));
}

Task<> UpgradeableGameObject::Transform(int newTier) {
    const bool isNew = tier < 0;
    Ref<Node> old = &node->AddChild("old look");
    // Takes the old look away even if the task ends before the fade does.
    AtEnd vanished([old] { old ? Object::Destroy(&*old) : void(); });
    old->box.isFloating = true;
    old->box.anchor = {0.5f, 0.5f};
    old->box.size = node->box.size;
    if (!isNew) old->box.sprite = node->box.sprite;
    SetPreviewTier(newTier);
    if (isNew) {
        node->alpha = 0;
        Tween::Fade(node, 1, lookFadeTime).Play();
    }
    Tween::Punch(node, growth, lookFadeTime, 2).Play();
    co_await Tween::Fade(old, 0, lookFadeTime).Play().Ended();
    // Asks the shop again if the node is active, so the new tier stays if it is installed by now.
    ClearPreviews();
}

}
