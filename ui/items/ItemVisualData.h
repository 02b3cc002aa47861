#pragma once
#include "state/wallet/ItemIds.h"
#include <memory>
#include <optional>
#include <vector>

namespace velmora {

struct ItemsVisualData;

/// How one item looks and what is said of it, wherever it shows.
struct ItemVisualData {
    std::string SpriteBig, SpriteSmall;
    ItemIds::ItemType ItemType{};
    int ItemCount = 0;
    std::string ItemName;                                // its id, as it stands in the record
    std::string TooltipKey;                              // a term
    std::string TooltipText;                             // words that are ready
    std::string CounterText;                             // "x3", "2h 5m", or a name
    std::string Valuation;                               // that of its record
    std::shared_ptr<const ItemsVisualData> InnerItems;   // of a chest
};

/// What is inside an item, and what is said above and below it. All words are terms.
struct ItemsVisualData {
    std::string TitleTerm, DescriptionTerm;
    std::vector<ItemVisualData> Visuals;
    std::string PostfixTerm;
};

/// Knows how some kind of item looks. A feature with items of its own binds one.
class IItemVisualDataProvider {
public:
    virtual ~IItemVisualDataProvider() = default;
    /// Nothing for an item of others. Its count, id and valuation are filled in by who asks.
    virtual std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view branchId) = 0;
};

}
