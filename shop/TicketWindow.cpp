/*
 * Sorts the goods of a pass's ticket into kinds and shows one slot for each, beside a price, an
 * owned note or an over note. Enabling the window builds the goods once; after that each pass
 * change runs only Refresh, which picks one of the three states and reports a ticket that has just
 * arrived.
 */
#include "shop/TicketWindow.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Image.h"
#include "meta/rewards/Pass.h"
#include "people/wardrobe/Wardrobe.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchaseButton.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/items/UICashDataProvider.h"

namespace velmora {

using Slot = BattlePassGoldenTicketSlotsType;

// Decides the slot in which an item is counted. Items that get None are not shown among the goods.
static Slot KindOf(const ItemVisualData& item) {
    switch (item.ItemType) {
        case ItemIds::ItemType::Boosters: return Slot::Boosters;
        case ItemIds::ItemType::Tokens: return Slot::Tokens;
        case ItemIds::ItemType::Coins: return Slot::Coins;
        case ItemIds::ItemType::WardrobeItem: {
            const Wardrobe& wardrobe = Inject();
            const WardrobePart* part = wardrobe.Find(item.ItemName);
            // A part that the wardrobe doesn't know counts as a plain WardrobeItem.
            return part && part->wardrobePartType == WardrobePartType::Suit ? Slot::Suit : Slot::WardrobeItem;
        }
        case ItemIds::ItemType::Buffs:
            if (item.ItemName == ItemIds::BuffItemIds().Get(BuffName::BattlePassMaxLivesIncrease)) return Slot::None;   // the words tell it
            return item.ItemName == ItemIds::BuffItemIds().Get(BuffName::Immortality) ? Slot::Immortality : Slot::Buffs;
        case ItemIds::ItemType::Currencies:
            if (item.ItemName == ItemIds::Crystals) return Slot::Crystals;
            return item.ItemName == ItemIds::CurrencyItemIds().Get(CurrencyName::SecondChanceCoupon) ? Slot::SecondChance : Slot::None;
        default: return Slot::None;
    }
}

static std::string_view IconOf(Slot kind) {
    switch (kind) {
        case Slot::Boosters: return "pictures/icons/rocket";
        case Slot::Buffs: return "pictures/things/bolt";
        case Slot::Tokens: return "pictures/things/puzzle";
        case Slot::WardrobeItem: return "pictures/merge/laundry-8";
        default: return "pictures/icons/present";
    }
}

void TicketWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(goods, avatar, purchaseButton, over, owned));
}

// Goods of a kind that is not listed here are left out, except suits, which ShowGoods puts first
// by itself.
std::vector<Slot> TicketWindow::Slots() const {
    using enum BattlePassGoldenTicketSlotsType;
    return {Crystals, Coins, Boosters, Buffs, Immortality, SecondChance, Tokens, WardrobeItem};
}

std::optional<ItemVisualData> TicketWindow::SpecialSlot(Slot) const { return {}; }

void TicketWindow::Show(std::string from) {
    source = from;
    WindowController::Show(std::move(from));
}

void TicketWindow::OnEnable() {
    Listen<&TicketWindow::Refresh>(Road().OnPassChanged);
    // Noted before the first Refresh, so that a window opened with the ticket already owned
    // doesn't take it for a new one.
    hadTicket = Road().HasTicket();
    purchaseButton->SetShowAwardDisplayState(true);
    ShowGoods();
    Refresh();
}

void TicketWindow::Refresh() {
    // Owning the ticket outweighs being over, so exactly one of price, owned and over is active.
    const bool isOwned = Road().HasTicket(), isOver = !isOwned && IsOver();
    purchaseButton->SetActive(!isOwned && !isOver);
    owned->SetActive(isOwned);
    over->SetActive(isOver);
    // The exchange runs only once the ticket is owned and leaves true behind, so OnTicket is
    // called a single time for a ticket that comes while the window is open.
    if (isOwned && !std::exchange(hadTicket, true)) return OnTicket();
    OffersController& offers = Inject();
    if (OfferPtr offer = offers.GetOfferById(OfferId()))
        purchaseButton->SetOffer({.offer = offer, .source = source, .subSource = "ticket"});
    else Log::Error("Can't find offer by the GoldenTicketOrderId: '{0}'!", OfferId()), Hide();
}

/// A single one speaks for itself; of several the tooltip tells what they are.
ItemVisualData TicketWindow::SumUp(Slot kind, std::vector<ItemVisualData> items) const {
    // The list must not be empty, as its first item is read here or lends the sum its type and
    // name.
    if (items.size() == 1) return items[0];
    const std::string icon(IconOf(kind));
    ItemVisualData sum{.SpriteBig = icon, .SpriteSmall = icon, .ItemType = items[0].ItemType, .ItemName = items[0].ItemName};
    for (const ItemVisualData& item : items) sum.ItemCount += item.ItemCount;
    Texts& texts = Inject();
    // Buffs are counted in seconds: 1800 and 3600 add up to 5400, shown as a time. Other kinds
    // show a number: 3 and 2 become "x5".
    sum.CounterText = kind == Slot::Buffs ? ToPrettyLocalized(TimeSpan::FromSeconds(sum.ItemCount), texts) : Format("x{0}", sum.ItemCount);
    sum.InnerItems = std::make_shared<ItemsVisualData>(ItemsVisualData{.Visuals = std::move(items)});
    return sum;
}

void TicketWindow::ShowGoods() {
    UICashDataProvider& visuals = Inject();
    std::map<Slot, std::vector<ItemVisualData>> kinds;
    std::string face;
    for (const ItemVisualData& item : visuals.GetItemsVisualData(Goods())) {
        kinds[KindOf(item)].push_back(item);
        // An avatar has the kind None, so it gets no slot; its picture goes to the avatar image
        // instead. Of several the last one wins.
        if (item.ItemType == ItemIds::ItemType::Avatar) face = item.SpriteBig;
    }
    avatar->SetActive(!face.empty());
    if (!face.empty()) avatar->SetSprite(face);
    std::vector<ItemVisualData> slots = std::move(kinds[Slot::Suit]);   // each for itself, and before all others
    // Looking up the suits has created an entry even if there were none. Left in place, it would
    // send an empty list to SumUp if a subclass names Suit in Slots.
    kinds.erase(Slot::Suit);
    for (Slot kind : Slots()) {
        // A special slot replaces the goods of its kind instead of standing beside them.
        if (const auto special = SpecialSlot(kind)) slots.push_back(*special);
        else if (kind != Slot::None && kinds.contains(kind)) slots.push_back(SumUp(kind, std::move(kinds[kind])));
    }
    goods->SetItemVisualData(std::move(slots));
}

}
