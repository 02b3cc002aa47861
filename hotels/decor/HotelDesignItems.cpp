#include "hotels/decor/HotelDesignItems.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "hotels/decor/HotelDesign.h"
#include "level/goals/ObjectiveSkinController.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletController.h"
#include "ui/items/ItemVisualData.h"
#include <algorithm>

namespace velmora {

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
        hotel = id.substr(0, id.find(']'));
        id.remove_prefix(std::min(hotel.size(), id.size()));
        isBrush = !hotel.empty() && id == brushEnd;
        if (id.starts_with(lookStart) && id.ends_with(']')) look = id.substr(lookStart.size(), id.size() - lookStart.size() - 1);
    }
    std::string hotel, look;
    bool isBrush = false;
};

class DesignPurse : public IExternalWalletController {
public:
    explicit DesignPurse(HotelDesign& design) : design(design) {
        WalletController& wallet = Inject();
        wallet.SubscribeExternalController(*this);
    }

    bool CanAfford(const CashData& price, const WalletTarget&) override {
        return std::ranges::all_of(price.Items(), [this](const auto& entry) {
            if (!entry.key.starts_with("HotelDesign_")) return true;
            const DesignItem item(entry.key);
            return item.isBrush && design.Brushes(item.hotel) >= entry.value;
        });
    }
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override {
        if (!CanAfford(price, target)) return false;
        for (const auto& [id, amount] : price.Items()) AddBrushes(DesignItem(id), -amount, message);
        return true;
    }
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : price.Items()) AddBrushes(DesignItem(id), amount, message);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            const DesignItem item(id);
            AddBrushes(item, amount, message);
            const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
            if (!hotel) continue;
            for (const InteriorData& room : hotel->interiors)
                if (const InteriorStateData* look = room.Find(item.look)) design.SetLook(*hotel, room, *look);
        }
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items())
            if (DesignItem(id).isBrush) predicted.Add(id, amount);
    }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        const DesignItem item(id);
        if (item.isBrush) return design.Brushes(item.hotel);
        const HotelDesignInfo* hotel = item.look.empty() ? nullptr : design.Of(item.hotel);
        return hotel ? std::optional(int(design.IsReached(*hotel, item.look))) : std::nullopt;
    }

private:
    void AddBrushes(const DesignItem& item, int difference, const WalletFlowMessage& message) {
        if (!item.isBrush || difference == 0) return;
        const int count = std::max(0, design.Brushes(item.hotel) + difference);
        design.SetBrushes(item.hotel, count, message);
        OnInventoryItemChanged({BrushItem(item.hotel), count, difference, message});
    }
    HotelDesign& design;
};

struct HotelDesignVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view) override {
        if (!DesignItem(itemId).isBrush) return {};
        return ItemVisualData{.SpriteBig = "pictures/icons/brush",
                              .SpriteSmall = "pictures/icons/brush",
                              .TooltipKey = "RenovationHotel/Brush/Tooltip/Desc",
                              .CounterText = Format("x{0}", count)};
    }
};

/// Where smiles are brushes, the level's goals say so.
struct HotelDesignSmileReskinController : Object, IObjectiveReskin {
    HotelDesignSmileReskinController() { Listen<&HotelDesignSmileReskinController::Tell>(design.OnChanged); }
    ObjectivesConfigType Skin() const override { return ObjectivesConfigType::HotelDesign; }
    bool IsActive() const override { return design.AreBrushesEarned(); }
    void Tell() { DataUpdated(); }
    HotelDesign& design = Inject();
};

const Installer hotelDesignItemsInstaller("HotelDesignItems", [](Container& c) {
    c.Single<HotelDesignVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<HotelDesignSmileReskinController>().As<IObjectiveReskin>();
});

}

Owned<IExternalWalletController> MakeHotelDesignItems(HotelDesign& design) { return Make<DesignPurse>(design); }

}
