#pragma once
#include "core/utils/Deck.h"
#include "engine/record/OneOf.h"
#include "level/orders/OrderAsset.h"
#include "level/orders/OrderModifiers.h"

namespace velmora {

/// What a deck will deal, for who only wants to know: it goes on as if nobody had asked.
struct DeckOutlook {
    bool isInOrder = false;
    std::vector<Ref<OrderAsset>> left;   // of this round; in this order only when it is in order
    std::vector<Ref<OrderAsset>> all;
};

/// Draws one of several orders, which the hotel's balance names. Each comes once before any comes again.
class OrderDeck : public OrderAsset {
public:
    /// The next order begins a new round.
    void Init();
    /// None when there is nothing to draw.
    Ref<OrderAsset> GetOption();
    DeckOutlook Outlook() const;

    Owned<IOrder> CreateOrder(Guest& guest) override;
    void FillValues() override;

private:
    std::vector<Ref<OrderAsset>> options;
    bool dontShuffle = false, isInited = false, isFilling = false;
    Deck<Ref<OrderAsset>> deck;
};

/// One that changes what it deals: {"type": "ModifiableOrderDeck", "modifiers": [{"type": "ModifyOrderTime", "slow": "5"}]}.
class ModifiableOrderDeck : public OrderDeck {
public:
    void Describe(Fields& f) override;
    Owned<IOrder> CreateOrder(Guest& guest) override;

private:
    std::vector<OneOf<OrderModifierAsset>> modifiers;
};

/// One whose orders open with the hotel's upgrades.
class AvailableOrderDeck : public OrderAsset {
public:
    /// Whether any of them is open.
    bool IsAvailable();
    /// Only of those that are.
    DeckOutlook Outlook();

    Owned<IOrder> CreateOrder(Guest& guest) override;
    void FillValues() override;

private:
    struct Option {
        std::vector<std::pair<std::string, int>> upgrades;   // the tiers from which it is open
        Ref<OrderAsset> orderAsset;
        bool operator==(const Option&) const = default;
    };

    bool IsOpen(const Option& option);

    std::vector<Option> options;
    Deck<Option> deck;
};

}
