/*
 * Shows one upgrade as an entry of the journal's list. Set fills it from the shop's item and from
 * the advice and choice that the window passes in, then announces OnSet; a click passes the stored
 * id to OnSelect.
 */
#include "level/upgrades/JournalItem.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/upgrades/UpgradeSpecs.h"

namespace velmora {

void JournalItem::Describe(Fields& f) {
    f(FIELDS(button, icon, titleLabel, tiers, lockObject, maxRate, linearRecommendationLabel, criticalRecommendationLabel, delivery));
}

void JournalItem::OnCreate() { Listen<&JournalItem::Select>(button->OnClick); }

/// A star for each tier that can be bought.
static std::string TierMarks(const UpgradeShop::Item& item, bool isOnItsWay) {
    std::string marks;
    for (int tier = 1; tier <= item.LastTier(); ++tier) {
        // With tier 1 owned, 3 the last and 2 on its way, the marks are a star, a next star and an
        // empty one.
        const bool isComing = isOnItsWay && tier == item.NextTier();
        marks += tier <= item.Tier() ? "<sprite=pictures/icons/star>"
                 : isComing          ? "<sprite=pictures/icons/star-next>"
                                     : "<sprite=pictures/icons/star-empty>";
    }
    return marks;
}

void JournalItem::Set(const UpgradeShop::Item& item, bool isOnItsWay, RecommendationType itsAdvice, bool isChosen) {
    advice = itsAdvice;
    // Must be set before SetSkin is called below, which reads it.
    isSelected = isChosen;
    upgradeId = button->node->name = item.Id();
    const bool isComplete = item.Tier() >= item.LastTier();
    icon->SetSprite(GetUpgradePicture(item.Id(), item.Tier()));
    titleLabel->SetTerm("Upgrades/" + item.Id() + "/Name");
    tiers->SetText(TierMarks(item, isOnItsWay));
    tiers->SetActive(!item.IsJournalLocked() && !isComplete);
    lockObject->SetActive(item.IsJournalLocked());
    maxRate->SetActive(isComplete);
    delivery->SetActive(isOnItsWay);
    linearRecommendationLabel->SetActive(advice == RecommendationType::Linear);
    criticalRecommendationLabel->SetActive(advice == RecommendationType::Critical);
    SetSkin("card");
    // Comes last, so that listeners find the entry filled in and can still change its skin.
    OnSet();
}

// A selected entry stays gold whatever skin is asked for.
void JournalItem::SetSkin(const char* skin) { button->SetSkin(isSelected ? "gold" : skin); }

}
