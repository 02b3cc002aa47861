/*
 * Lets the wallet deal in brushes and looks as if they were ordinary items, though both live in
 * HotelDesign's saved state. An item's name carries the hotel and, for a look, the look's id;
 * DesignItem takes it apart again. DesignPurse sends counts of brushes to SetBrushes and given
 * looks to SetLook. Besides that, brushes get their icon and tooltip here, and the level's goals
 * are told when smiles count as brushes.
 */
#include "hotels/decor/HotelDesignItems.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "hotels/decor/HotelDesign.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "state/wallet/CashData.h"
#include "state/wallet/ItemsWallet.h"
#include "ui/items/ItemVisualData.h"
#include <algorithm>

namespace velmora {

// Names are built and read with these same pieces. For a hotel called Maple the brush is
// HotelDesign_Hotel[Maple]_HotelBrush, and a look called sofa is
// HotelDesign_Hotel[Maple]_InteriorState[sofa].
static constexpr std::string_view designFamily = "HotelDesign_Hotel[", brushEnd = "]_HotelBrush", lookStart = "]_InteriorState[";

std::string BrushItem(const std::string& hotel) { return Format("{0}{1}{2}", designFamily, hotel, brushEnd); }
std::string LookItem(const std::string& hotel, const std::string& look) {
    return Format("{0}{1}{2}{3}]", designFamily, hotel, lookStart, look);
}

namespace {

/// What the name of an item says.
struct DesignItem {
    explicit DesignItem(std::string_view id) {
        if (!id.starts_with(designFamily)) return;
        id.remove_prefix(designFamily.size());
        // From Maple]_HotelBrush this takes Maple, and the rest starts with the bracket, as both
        // endings do. Without a bracket the whole rest becomes the hotel and nothing is left, so
        // it is neither brush nor look.
        hotel = id.substr(0, id.find(']'));
        id.remove_prefix(std::min(hotel.size(), id.size()));
        isBrush = !hotel.empty() && id == brushEnd;
        if (id.starts_with(lookStart) && id.ends_with(']')) look = id.substr(lookStart.size(), id.size() - lookStart.size() - 1);
    }
    std::string hotel, look;
    bool isBrush = false;
};

/// Keeps brushes, and makes a room new for who gets a look.
class DesignPurse : public ItemsWallet {
public:
    explicit DesignPurse(HotelDesign& design) : design(design) {}

    bool Keeps(std::string_view id) const override { return DesignItem(id).isBrush; }
    bool CanAfford(const CashData& price, const WalletTarget& target) override {
        // Looks can be given but not spent, so a price that asks for one can't be paid, however
        // many brushes there are.
        const auto isLook = [](const auto& entry) { return entry.key.starts_with("HotelDesign_") && !DesignItem(entry.key).isBrush; };
        return std::ranges::none_of(price.Items(), isLook) && ItemsWallet::CanAfford(price, target);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override {
        // The base class does the ordinary payment first, and the looks follow. The amount of a
        // look doesn't matter, since a room has it or not.
        ItemsWallet::Payroll(reward, message, target);
        for (const auto& [id, amount] : reward.Items()) {
            const DesignItem item(id);
            // Of finds the hotel also while the feature rests, so a look that is paid then isn't
            // lost. An unknown hotel is passed over.
            const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
            if (!hotel) continue;
            for (const InteriorData& room : hotel->interiors)
                if (const InteriorStateData* look = room.Find(item.look)) design.SetLook(*hotel, room, *look);
        }
    }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget& target) override {
        const DesignItem item(id);
        const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
        // A look counts as 1 once its room has come that far, also when it has gone past it, and
        // as 0 before.
        return hotel ? std::optional(int(design.IsReached(*hotel, item.look))) : ItemsWallet::GetItemCount(id, target);
    }

private:
    // The counts are kept per hotel in the design's own state, so the purse has none that could
    // differ from it.
    int CountOf(std::string_view id) const override { return design.Brushes(DesignItem(id).hotel); }
    void SaveCount(const std::string& id, int count, const WalletFlowMessage& message) override {
        design.SetBrushes(DesignItem(id).hotel, count, message);
    }
    HotelDesign& design;
};

struct HotelDesignVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        // Looks get no answer here either, since just brushes have a picture of this kind.
        if (!DesignItem(itemId).isBrush) return {};
        return ItemVisualData{.SpriteBig = "pictures/icons/brush",
                              .SpriteSmall = "pictures/icons/brush",
                              .TooltipKey = "RenovationHotel/Brush/Tooltip/Desc",
                              .CounterText = Format("x{0}", count)};
    }
};

/// Where smiles are brushes, the level's goals say so.
struct HotelDesignSmileReskinController : Object, IObjectiveReskin {
    // AreBrushesEarned can change with the setting, the hotel or the last new room, so each change
    // of the design is passed on.
    HotelDesignSmileReskinController() { Listen<&HotelDesignSmileReskinController::Tell>(design.OnChanged); }
    ObjectivesConfigType Skin() const override { return ObjectivesConfigType::HotelDesign; }
    bool IsActive() const override { return design.AreBrushesEarned(); }
    void Tell() { DataUpdated(); }
    HotelDesign& design = Inject();
};

// The purse isn't registered here: HotelDesign makes and owns it, as the two need each other.
const Installer hotelDesignItemsInstaller("HotelDesignItems", [](Container& c) {
    c.Single<HotelDesignVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<HotelDesignSmileReskinController>().As<IObjectiveReskin>();
});

}

Owned<IExternalWalletController> MakeHotelDesignItems(HotelDesign& design) { return Make<DesignPurse>(design); }

}
