/*
 * Turns a record of ids and counts into visuals ready to show. The count decorators have their say
 * first, then the aggregator asks the providers, and an id that none of them knows is left out.
 * GetItemsInShowingOrder sorts the same list by kind.
 */
#include "ui/items/UICashDataProvider.h"
#include "state/wallet/BranchedItems.h"
#include <algorithm>

namespace velmora {

std::optional<ItemVisualData> ItemVisualDataProvidersAggregator::TryGetData(std::string_view itemId, int count,
                                                                            std::string_view branchId) const {
    for (IItemVisualDataProvider& provider : providers)
        if (std::optional<ItemVisualData> data = provider.TryGetData(itemId, count, branchId)) return data;
    return {};
}

std::vector<ItemVisualData> UICashDataProvider::GetItemsVisualData(const CashData& record, std::string_view branchId) {
    std::vector<ItemVisualData> shown;
    for (const auto& [id, count] : CashDataUICountDecorator(countDecorators, record, wallet).Items()) {
        // An id can name its own branch, as "Branch[Bonus]_Coin-2" does; branchId is the default
        // for the others.
        std::optional<ItemVisualData> item = itemVisualDataProvider.TryGetData(id, count, GetDeCodedOrDefaultItemInfo(id, branchId).branch);
        if (!item) continue;
        // These fields are set after the provider has answered and replace whatever it put there.
        item->ItemCount = count;
        item->ItemName = id;
        item->Valuation = record.Valuation();
        shown.push_back(std::move(*item));
    }
    return shown;
}

/// Pets stand among the buffs.
static std::ptrdiff_t ShowPriority(const ItemVisualData& item) {
    using enum ItemIds::ItemType;
    static constexpr ItemIds::ItemType order[] = {Coins, Currencies, WardrobeItem, Common, Avatar, Tokens, Boosters, Buffs, Chip, Chest,
                                                  DecorBonus, CollectionCard, Decor, Headquarters};
    // The place in the list is the rank: Coins 0, Buffs and so Pets 7. A type that isn't listed
    // gets 14 and comes last.
    return std::ranges::find(order, item.ItemType == Pets ? Buffs : item.ItemType) - std::begin(order);
}

std::vector<ItemVisualData> UICashDataProvider::GetItemsInShowingOrder(const CashData& record, std::string_view branchId) {
    std::vector<ItemVisualData> items = GetItemsVisualData(record, branchId);
    // Stable, so items of one rank keep their order.
    std::ranges::stable_sort(items, {}, ShowPriority);
    return items;
}

}
