/*
 * Deals one of several orders that the balance lists by name. One kind of deck deals whatever it
 * draws, and its modifiable form then changes the order made; the other passes over options whose
 * upgrade tiers are still too low. Both turn names into assets in FillValues. The first must go
 * through Init before it deals, which GetOption sees to, while the second fills itself at the
 * start of each question or draw.
 */
#include "level/orders/OrderDeck.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/upgrades/IUpgradeTiers.h"
#include <algorithm>

namespace velmora {

static const bool orderDeckAreKnown = (Kinds<OrderAsset>::Add<OrderDeck, ModifiableOrderDeck, AvailableOrderDeck>(), true);

void OrderDeck::FillValues() {
    const OrderDeckData* data = FindData(Balance().OrderDecksData);
    if (!data) return;
    dontShuffle = data->dontShuffle;
    options.clear();
    for (const std::string& name : data->options) options.push_back(orders->GetOrder(name));
}

void OrderDeck::Init() {
    if (isFilling) return;   // a deck among its own options
    isFilling = true;
    // Set only after the check above, so a nested call that turns back there leaves the outer
    // call's flag alone.
    AtEnd filled([this] { isFilling = false; });
    FillValues();
    // The deck got its options the first time, so now only its round starts over: A, B, C in
    // order, stopped after A, deals A next.
    if (isInited) return deck.Clear();
    if (options.empty()) Log::Error("{0} options field is not initialized!", Name);
    deck.DontShuffle = dontShuffle;
    deck.SetOptions(options);
    // An empty deck stays uninitialised, so the next GetOption tries to fill it again.
    isInited = !options.empty();
}

Ref<OrderAsset> OrderDeck::GetOption() {
    if (!isInited) Init();
    Ref<OrderAsset> option = deck.GetOption();
    if (!option) Log::Error("OrderDeck. Deck:{0}, option is null!", Name);
    return option;
}

DeckOutlook OrderDeck::Outlook() const {
    return {dontShuffle, {deck.NotUsedItems().begin(), deck.NotUsedItems().end()}, deck.GetOptions()};
}

Owned<IOrder> OrderDeck::CreateOrder(Guest& guest) {
    Ref<OrderAsset> option = GetOption();
    // A deck that draws itself gives no order; otherwise it would call itself without end.
    return option && &*option != this ? option->CreateOrder(guest) : nullptr;
}

void ModifiableOrderDeck::Describe(Fields& f) {
    OrderDeck::Describe(f);
    f(FIELDS(modifiers));
}

Owned<IOrder> ModifiableOrderDeck::CreateOrder(Guest& guest) {
    Owned<IOrder> order = OrderDeck::CreateOrder(guest);
    if (order)
        for (const OneOf<OrderModifierAsset>& modifier : modifiers) modifier->Modify(*order);
    return order;
}

static const GuestRoutineOrderData* Find(const std::vector<GuestRoutineOrderData>& records, const std::string& name) {
    return FindBy(records, name, &GuestRoutineOrderData::Name);
}

void AvailableOrderDeck::FillValues() {
    const LocationBalanceInfo& balance = Balance();
    const OrderDeckData* data = FindData(balance.OrderDecksData);
    // Once filled, the options stay as they are. Tiers aren't stored with them but asked for in
    // IsOpen, so a new upgrade counts at the next draw.
    if (!data || !options.empty()) return;
    for (const std::string& name : data->options) {
        // A name found here stands for several things, and each adds its own upgrade to the
        // option; any other name stands for itself.
        auto* several = FindBy(balance.MultiOrderItemAssetsData, name, &MultiOrderItemAssetData::Name);
        const bool isOne = !several;
        Option option{.orderAsset = orders->GetOrder(name)};
        for (const std::string& part : isOne ? std::vector{name} : several->options) {
            const GuestRoutineOrderData* order = Find(balance.OrderItemAssetsData, part);
            if (!order) order = Find(balance.CustomRoutineOrderAssetsData, part);
            if (order) option.upgrades.emplace_back(order->UnlockId, order->UnlockTier);
            else Log::Error("{0}: nothing says what opens {1}", Name, part);
        }
        // With no upgrades to check, IsOpen would find the option open from the start, so it is
        // left out.
        if (!option.upgrades.empty()) options.push_back(std::move(option));
    }
    deck.DontShuffle = data->dontShuffle;
    deck.SetOptions(options);
}

/// One for several things needs them all.
bool AvailableOrderDeck::IsOpen(const Option& option) {
    return option.orderAsset &&
           std::ranges::all_of(option.upgrades, [this](const auto& each) { return each.second <= upgrades->GetTier(each.first); });
}

bool AvailableOrderDeck::IsAvailable() {
    FillValues();
    return std::ranges::any_of(options, [this](const Option& option) { return IsOpen(option); });
}

DeckOutlook AvailableOrderDeck::Outlook() {
    FillValues();
    DeckOutlook outlook{deck.DontShuffle};
    for (const Option& option : deck.NotUsedItems())
        if (IsOpen(option)) outlook.left.push_back(option.orderAsset);
    for (const Option& option : options)
        if (IsOpen(option)) outlook.all.push_back(option.orderAsset);
    return outlook;
}

Owned<IOrder> AvailableOrderDeck::CreateOrder(Guest& guest) {
    FillValues();
    if (options.empty()) Log::Error("{0} options field is not initialized!", Name);
    // Closed options use up draws too. With three options and two left in the round, both closed,
    // those two and a full round of three make five draws, within the six allowed.
    for (std::size_t draws = 2 * options.size(); draws > 0; --draws)   // a round may begin in the middle
        if (Option option = deck.GetOption(); IsOpen(option)) return option.orderAsset->CreateOrder(guest);
    return nullptr;
}

}
