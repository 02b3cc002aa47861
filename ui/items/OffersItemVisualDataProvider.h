/*
 * Declares the lookup of an item's look and leaves two parts to subclasses: which ids they take,
 * and what they write into the item.
 */
#pragma once
#include "ui/items/ItemVisualData.h"
#include "ui/items/OffersVisual.h"

namespace velmora {

/// For items whose pictures stand in OffersVisual.
class OffersItemVisualDataProvider : public IItemVisualDataProvider {
public:
    // An empty result lets ItemVisualDataProvidersAggregator go on to the next provider.
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view branchId) override;

protected:
    virtual bool CheckCanGetData(std::string_view itemId) const = 0;
    /// What is said of it.
    virtual void Describe(ItemVisualData& item, std::string_view itemId, int count) const = 0;

    static std::string GetDefaultCounterText(int count);
    static std::string GetDefaultTooltipKey(std::string_view name);
};

}
