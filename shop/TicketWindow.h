#pragma once
#include "engine/record/Enum.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class CashData;
class Image;
class Pass;
class PurchaseButton;
class SimpleRewardWidget;
struct ItemVisualData;

/// The kinds of goods in which a ticket's window sums up what it brings.
ENUM(BattlePassGoldenTicketSlotsType, None, Boosters, Buffs, Tokens, SecondChance, WardrobeItem, Coins, Crystals, LoopAccess, Suit,
     MultipleReward, Immortality);

/// Sells the ticket of a Pass: shows what its paid row brings, kind by kind, and a price. It closes when the ticket is there, however that
/// came.
///
///     struct HotelTourTicketWindow : TicketWindow {
///         Pass& Road() const override { return tour.OfHotel(); }
///         std::string OfferId() const override { return tour.TicketId(); }
///         CashData Goods() const override { return tour.AllPaid(); }
///     };
class TicketWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    virtual Pass& Road() const = 0;
    virtual std::string OfferId() const = 0;
    /// All that the paid row still brings.
    virtual CashData Goods() const = 0;
    /// The order in which its kinds stand, line by line; what is named None has a window or text of its own.
    virtual std::vector<BattlePassGoldenTicketSlotsType> Slots() const;
    /// LoopAccess, Suit and others that are no items.
    virtual std::optional<ItemVisualData> SpecialSlot(BattlePassGoldenTicketSlotsType) const;
    virtual bool IsOver() const { return false; }
    /// The ticket has just come. What it brings at once has a window of its own, the ticket itself has none.
    virtual void OnTicket() { Hide(); }

    void OnEnable() override;
    void Show(std::string source) override;
    void Refresh();

private:
    ItemVisualData SumUp(BattlePassGoldenTicketSlotsType kind, std::vector<ItemVisualData> items) const;
    void ShowGoods();

    Ref<SimpleRewardWidget> goods;
    Ref<Image> avatar;   // a face that comes with it
    Ref<PurchaseButton> purchaseButton;
    Ref<Node> over, owned;   // instead of the price
    std::string source;
    bool hadTicket = false;
};

}
