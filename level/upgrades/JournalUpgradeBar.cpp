/*
 * Shows one number of an upgrade at its present and its next tier, as text and as two bar fills.
 * Set picks the terms and the icon by the attribute, and scales both fills between the first and
 * last values of the spec.
 */
#include "level/upgrades/JournalUpgradeBar.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/items/ActualCoinIconProvider.h"
#include <algorithm>
#include <cmath>

namespace velmora {

std::string JournalUpgradeBar::IconOf(UpgradeAttribute attribute) {
    switch (attribute) {
        case UpgradeAttribute::PatienceBonus: return "pictures/icons/heart-gold";
        case UpgradeAttribute::Slots: return "pictures/icons/parcel";
        case UpgradeAttribute::ProductionTime:
        case UpgradeAttribute::OperationTime:
        case UpgradeAttribute::OperationTimeRiruzo: return "pictures/things/stopwatch";
        case UpgradeAttribute::ScorePointsIncome: return "pictures/icons/star";
        default: return coins.GetCoinSprite(CoinSpriteResource::JournalIncome);
    }
}

void JournalUpgradeBar::Describe(Fields& f) { f(FIELDS(descriptionLabel, leftValLabel, rightValLabel, icon, bar, change, arrow)); }

void JournalUpgradeBar::Set(const UpgradeSpec& spec, int tier, int nextTier) {
    const std::string term = Format("Windows/Journal/Specs/{0}", spec.attribute);
    // Both tiers are indexes into the values, so they must lie within them, and the values must
    // not be empty.
    const int now = spec.values[tier], next = spec.values[nextTier], first = spec.values.front(), last = spec.values.back();
    icon->SetSprite(IconOf(spec.attribute));
    descriptionLabel->SetTerm(term + "/Desc");
    leftValLabel->SetTerm(term + "/Val", {{"VALUE", now}});
    rightValLabel->SetTerm(term + "/Val", {{"VALUE", next}});
    rightValLabel->SetActive(now != next);
    arrow->SetActive(now != next);

    // How far a value lies from the first towards the last, from 0 to 1. Equal ends count as full,
    // which also avoids dividing by zero.
    auto share = [&](int value) { return first == last ? 1.f : std::abs(float(value - first) / float(last - first)); };
    // A number that falls, such as a time, empties its bar.
    const bool isFalling = first > last && now != last;   // at the last step nothing is left to wish for
    auto filled = [&](int value) { return isFalling ? 1 - share(value) : share(value); };
    // For the values 10, 8, 5 at tier 1 with 2 next, the filled shares are 0.6 and 0, so bar gets
    // 0 and change gets 0.6. At the last tier both are full.
    bar->SetFill(std::min(filled(now), filled(next)));
    change->SetFill(std::max(filled(now), filled(next)));
}

}
