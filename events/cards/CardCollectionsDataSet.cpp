/*
 * Finds pages, places and abstract cards by name, and refuses a config the album couldn't work
 * with. Check lets a picture have one place in the whole album, so GetCardPackConfig can stop at
 * the first match without being told the page. A variant is laid over the data by the same names.
 */
#include "events/cards/CardCollectionsDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<CardCollectionsDataSet> cardCollectionsSettings("CardCollectionsSettings");

void CardCollectionsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(collections, abstractCards, moneyboxRewardDefaultCost, moneyboxRewardDefault, moneyboxRewardPaidCost, moneyboxRewardPaid));
}

void CardCollectionsDataSet::Check() const {
    std::set<std::string_view> cards;
    for (const CardCollectionConfig& page : collections)
        for (const CardPackConfig& pack : page.cardPacks) {
            // With 0 the place would count as ready without a single copy, since the model
            // compares copies >= cardsCount.
            if (pack.cardsCount < 1) throw std::runtime_error(Format("no copy of {0} fills its place", pack.Name()));
            if (!cards.insert(pack.Name()).second) throw std::runtime_error(Format("{0} has two places in the album", pack.Name()));
        }
    // One page that exists and has pictures is enough. An empty pool throws, and so does one that
    // names only unknown or empty pages.
    for (const AbstractCardConfig& card : abstractCards)
        if (std::ranges::none_of(card.collectionsPool, [this](const CardCollectionId& id) {
                const CardCollectionConfig* page = FindCollection(id.collectionName);
                return page && !page->cardPacks.empty();
            }))
            throw std::runtime_error(Format("{0} can become no picture", card.name));
}

const CardCollectionConfig* CardCollectionsDataSet::FindCollection(std::string_view name) const {
    return FindBy(collections, name, &CardCollectionConfig::Name);
}

// Null means that the item is no picture, and the model relies on that. The pointer leads into
// collections, so don't keep it across a merge.
const CardPackConfig* CardCollectionsDataSet::GetCardPackConfig(std::string_view card) const {
    for (const CardCollectionConfig& page : collections)
        for (const CardPackConfig& pack : page.cardPacks)
            if (pack.Name() == card) return &pack;
    return nullptr;
}

const AbstractCardConfig* CardCollectionsDataSet::GetAbstractCardConfig(std::string_view name) const {
    return FindBy(abstractCards, name, &AbstractCardConfig::name);
}

void CardCollectionsDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    const auto* variant = MergeUtils::CheckConfigType<CardCollectionsDataSet>(other);
    // A data set of another type changes nothing.
    if (!variant) return;
    MergeUtils::MergeWithOverriding(collections, variant->collections, &CardCollectionConfig::Name);
    MergeUtils::MergeWithOverriding(abstractCards, variant->abstractCards, &AbstractCardConfig::name);
    moneyboxRewardDefaultCost = variant->moneyboxRewardDefaultCost;
    moneyboxRewardDefault = variant->moneyboxRewardDefault;
}

}
