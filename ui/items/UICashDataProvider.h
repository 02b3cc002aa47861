#pragma once
#include "ui/items/CashDataUICountDecorator.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

/// Asks each provider in turn how an item looks, until one knows.
class ItemVisualDataProvidersAggregator {
public:
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view branchId) const;

private:
    All<IItemVisualDataProvider> providers = Inject();
};

/// How a reward or a price shows, item by item: `for (const ItemVisualData& item : visuals.GetItemsVisualData(reward))`
class UICashDataProvider {
public:
    /// Only what the player would really get, and what has a look. The branch says whose coins are meant.
    std::vector<ItemVisualData> GetItemsVisualData(const CashData& record, std::string_view branchId = "Core");
    /// What is worth most comes first.
    std::vector<ItemVisualData> GetItemsInShowingOrder(const CashData& record, std::string_view branchId = "Core");

private:
    WalletController& wallet = Inject();
    All<ICashDataCountDecorator> countDecorators = Inject();
    ItemVisualDataProvidersAggregator& itemVisualDataProvider = Inject();
};

}
