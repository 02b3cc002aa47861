/*
 * Gives pictures, tooltips and counts for chips and the two merge currencies to whatever draws
 * rewards and prices. One object serves both interfaces, and its methods share one test: an id is
 * its own if the board's data knows it as a chip, or if it is one of the currencies. Ids that
 * belong to others are left out or get an empty answer.
 */
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "merge/ChipPicture.h"
#include "merge/MergeBoard.h"
#include "ui/items/CashDataUICountDecorator.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

namespace {

/// Things of the attic, ingredients and banknotes, wherever a reward or a price shows.
class MergeItems : public IItemVisualDataProvider, public ICashDataCountDecorator {
public:
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        const ChipConfig* chip = board->Data().FindChip(itemId);
        if (!chip && !IsCurrency(itemId)) return {};
        // Past the check above, an id that is neither a chip nor the banknote can only be the
        // ingredient, so the last branch needs no test.
        const std::string picture = chip                                    ? PictureOf(*chip)
                                    : itemId == ItemIds::DizerUzuzaBanknote ? "pictures/merge/banknote"
                                                                            : "pictures/merge/ingredient-jar";
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .ItemType = chip ? ItemIds::ItemType::Chip : ItemIds::ItemType::Common,
                              .TooltipKey = chip                                    ? chip->nameTerm
                                            : itemId == ItemIds::DizerUzuzaBanknote ? "HQ/Item/HQ_MergeBanknote/Disc"
                                                                                    : "HQ/Item/HQ_MergeEnergy/Desc",
                              .CounterText = Format("x{0}", count)};
    }
    // No value says that the item belongs to others, which is not the same as a count of 0.
    std::optional<int> TryGetItemCount(const CashData& reward, std::string_view itemId) const override {
        return IsOurs(itemId) ? std::optional(reward.GetItemAmount(itemId)) : std::nullopt;
    }
    OrderedMap<std::string, int> GetItems(const CashData& reward) const override {
        OrderedMap<std::string, int> items;
        for (const auto& [id, amount] : reward.Items())
            if (IsOurs(id)) items[id] = amount;
        return items;
    }

private:
    static bool IsCurrency(std::string_view id) { return id == ItemIds::DizerUzuzaIngredient || id == ItemIds::DizerUzuzaBanknote; }
    // Currencies are tested first, so the board is asked only about other ids.
    bool IsOurs(std::string_view id) const { return IsCurrency(id) || board->Data().FindChip(id); }
    Lazy<MergeBoard> board = Inject();
};

const Installer mergeItemsInstaller("MergeItems",
                                    [](Container& c) { c.Single<MergeItems>().As<IItemVisualDataProvider, ICashDataCountDecorator>(); });
}

}
