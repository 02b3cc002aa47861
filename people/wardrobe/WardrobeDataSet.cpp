/*
 * Reads the wardrobe settings and answers questions about them by id: pieces, shop items, pictures
 * and buffs. Check holds the lists against each other and throws at the first reference that leads
 * nowhere, naming the culprit where it can. The lookups themselves don't throw for an unknown id
 * but answer with null, an empty text or BuffName::None, and both Check and the Wardrobe class
 * build on that.
 */
#include "people/wardrobe/WardrobeDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<WardrobeDataSet> wardrobeSettings("WardrobeSettings");

void WardrobePart::Describe(Fields& f) { f(FIELDS(id, characterType, wardrobePartType, bodyPartIds, cooldownAfterEvent, hiddenForSale)); }
void WardrobeShopItem::Describe(Fields& f) { f(FIELDS(id, reward, price)); }
void WardrobeDataSet::BodyPart::Describe(Fields& f) { f(FIELDS(id, skin)); }

void CostumeBuffsConfig::Describe(Fields& f) {
    f(FIELDS(zuvSpeedAdditiveMultiplier, riruzoSpeedAdditiveMultiplier, zuvFoodOperationTimeSubtractiveMultiplier,
             riruzoFoodOperationTimeSubtractiveMultiplier, autoProductionTimeSubtraction, moveInOrderAdditionalTime, orderAdditionalTime,
             zuvGreenOrderTimeGiverTime, renewMoveInOrdersOnExpireMaxChargesInLevel, dailyQuestAdditionalVexels));
}

void WardrobeDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(WardrobeRewardItemsList, buffsSettings, bodyParts, defaultWardrobeParts, wardrobeParts, costumeIds, costumeBuffNames,
             wardrobeShopItems));
}

void WardrobeDataSet::Check() {
    // The two lists are matched by position in BuffOf, so a shorter list of buffs would be read
    // past its end.
    if (costumeIds.size() != costumeBuffNames.size()) throw std::runtime_error("each costume needs its buff");
    // A body part whose skin is empty fails here just like one that isn't listed, because SkinOf
    // answers both with an empty text.
    for (const auto* parts : {&defaultWardrobeParts, &wardrobeParts})
        for (const WardrobePart& part : *parts)
            for (const std::string& bodyPart : part.bodyPartIds)
                if (SkinOf(bodyPart).empty()) throw std::runtime_error(Format("{0} needs the unknown body part {1}", part.id, bodyPart));
    for (const Present& present : WardrobeRewardItemsList)
        for (const std::string& item : present.Items)
            if (!Find(item)) throw std::runtime_error(Format("{0} gives {1}, which is no part of the wardrobe", present.RewardId, item));
    for (const WardrobeShopItem& item : wardrobeShopItems)
        if (!Find(item.id)) throw std::runtime_error(Format("{0} is for sale and no part of the wardrobe", item.id));
}

// Compares the id member of any of the settings types; null when none has that id.
template <class T> static const T* FindById(const std::vector<T>& all, std::string_view id) { return FindBy(all, id, &T::id); }

const WardrobePart* WardrobeDataSet::Find(std::string_view id) const {
    // These come first: if an id stands in both lists, the standard piece with that id is not
    // found.
    const WardrobePart* part = FindById(wardrobeParts, id);
    return part ? part : FindById(defaultWardrobeParts, id);
}

const WardrobeShopItem* WardrobeDataSet::FindShopItem(std::string_view id) const { return FindById(wardrobeShopItems, id); }

std::string WardrobeDataSet::SkinOf(std::string_view bodyPart) const {
    const BodyPart* found = FindById(bodyParts, bodyPart);
    return found ? found->skin : "";
}

BuffName WardrobeDataSet::BuffOf(std::string_view suit) const {
    auto found = std::ranges::find(costumeIds, suit);
    // The place of the suit in costumeIds is the place of its buff: the second suit gets the
    // second buff name. An id that isn't listed, such as that of a single piece, has none.
    return found == costumeIds.end() ? BuffName::None : costumeBuffNames[std::size_t(found - costumeIds.begin())];
}

}
