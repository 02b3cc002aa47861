#include "ui/items/UICashDataProvider.h"
#include "state/wallet/BranchedItems.h"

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
        std::optional<ItemVisualData> item = itemVisualDataProvider.TryGetData(id, count, GetDeCodedOrDefaultItemInfo(id, branchId).branch);
        if (!item) continue;
        item->ItemCount = count;
        item->ItemName = id;
        item->Valuation = record.Valuation();
        shown.push_back(std::move(*item));
    }
    return shown;
}

}
