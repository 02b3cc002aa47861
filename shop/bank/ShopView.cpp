/*
 * Shows one half of the bank: makes a tile for each offer, spreads the tiles over slots and keeps
 * them current. AddOffers builds tiles first and slots afterwards, because Arrange needs the sizes
 * of all lots. While the view is enabled, Watch asks the bank each second about its lots; the
 * event for an ended lot leads to RemoveItem, which arranges the rest anew. Show and Hide return
 * sequences that the caller has to play.
 */
#include "shop/bank/ShopView.h"
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "shop/OffersController.h"
#include "shop/bank/BankLots.h"
#include "shop/bank/BankOffersController.h"
#include <algorithm>

namespace velmora {

template struct Components<ShopView>;

void ShopView::Describe(Fields& f) { f(FIELDS(isBigBankView, showTime, showDelay, slot, scroll)); }

void ShopView::AddOffers(const std::vector<OfferPtr>& offers, const std::string& source, const std::string& bankSource) {
    Clear();
    slot->SetActive(false);
    for (const OfferPtr& offer : offers) Log::Guarded([&] { AddLot(offer, source, bankSource); });   // the others are sold all the same
    PutIntoSlots();
}

void ShopView::AddLot(const OfferPtr& offer, const std::string& source, const std::string& bankSource) {
    // The same offer can have a different look, and so a different size, in each half.
    const auto* sample = ShopLotSamplesAsset::Get().LotSamples.Find(offer->GetLotView(isBigBankView));
    if (!sample) return Log::Error("ShopView. There is no lot {0}", offer->GetLotView(isBigBankView));
    Node& made = Templates::Make(sample->lot, *scroll);
    const Ref<ShopButtonProviderBase> view = made.Get<ShopButtonProviderBase>();
    // A tile that fails halfway is destroyed here, since it is not in lots yet and nothing else
    // would remove it. AddOffers catches the error and goes on with the next offer.
    try {
        view->Init(offer, source, bankSource);
    } catch (...) {
        made.Destroy();
        throw;
    }
    lots.push_back({view, sample->size});
}

// Destroying the slots is enough for the tiles too, as PutIntoSlots has made them children of the
// slots.
void ShopView::Clear() {
    lots.clear();
    for (const Ref<Node>& old : std::exchange(slots, {})) old->Destroy();
}

void ShopView::PutIntoSlots() {
    std::vector<int> sizes;
    for (const Lot& lot : lots) sizes.push_back(lot.size);
    // The old slots are kept until the tiles have moved to new ones; destroyed earlier, they would
    // take their tiles with them.
    const std::vector<Ref<Node>> old = std::exchange(slots, {});
    for (const BankSlot& arranged : Arrange(sizes, ShopLotSamplesAsset::Get().MaxLotsInSlot)) {
        slots.push_back(&Templates::Copy(*slot, *scroll));
        for (int lot : arranged.lots) lots[lot].view->node->SetParent(*slots.back());
        if (arranged.lots.size() == 2)
            slots.back()->box.maxWidth = lots[arranged.lots.front()].view->node->box.size.x;   // one above the other
        slots.back()->SetActive(true);
    }
    for (const Ref<Node>& left : old) left->Destroy();
}

// A lot is big if its size equals MaxLotsInSlot: with 4, the sizes 4, 1, 1, 4 give 2.
int ShopView::BigSlotAmount() const { return int(std::ranges::count(lots, ShopLotSamplesAsset::Get().MaxLotsInSlot, &Lot::size)); }

void ShopView::OnEnable() {
    Listen<&ShopView::RemoveItem>(bankOffers.OnOfferTimeExpiredEvent);
    Listen<PurchasePayoutsCredited, &ShopView::RefreshLots>();
    Listen<&ShopView::RefreshLots>(allOffers.OnRunningChanged);
    Run(Watch());
}

/// On its own clock: the game's stands still while the bank is open in a level.
Task<> ShopView::Watch() {
    // The wait stands in the loop's last part, so the first pass runs without delay.
    for (;; co_await RealSeconds(1)) {
        // Goes through a copy, because UpdateOfferStatus can report the end of a lot, and
        // RemoveItem then erases from lots during the loop.
        for (const Lot& lot : std::vector(lots)) bankOffers.UpdateOfferStatus(*lot.view->Offer());
        RefreshLots();
    }
}

void ShopView::RefreshLots() {
    for (const Lot& lot : lots) lot.view->Refresh();
}

void ShopView::RemoveItem(const Offer& gone) {
    const auto found = std::ranges::find(lots, gone.OfferId, [](const Lot& lot) { return lot.view->Offer()->OfferId; });
    // The event concerns the whole bank, so the lot may well not be in this half.
    if (found == lots.end()) return;
    found->view->node->Destroy();
    lots.erase(found);
    PutIntoSlots();
}

void ShopView::ScrollToEnd() { Tween::To(&*scroll, scroll->scroll, scroll->scrollRange, 0.3f).Play(); }

Sequence ShopView::Show() {
    Sequence showing;
    showing.Call([this] { SetActive(true); });
    for (const Lot& lot : lots) {
        Node& shown = *lot.view->node;
        // Set at once and not when the sequence plays, so the tiles are already invisible when the
        // view becomes active.
        shown.scale = {};
        shown.alpha = 0;
        // With the default times the tiles fade in from 0 to 0.15 seconds and grow from 0.06 to
        // 0.36.
        showing.Insert(showDelay, Tween::Scale(&shown, 1, showTime * 2).Ease(Ease::OutBack));
        showing.Insert(0, Tween::Fade(&shown, 1, showTime));
    }
    return showing;
}

Sequence ShopView::Hide() {
    Sequence hiding;
    for (const Lot& lot : lots) {
        hiding.Insert(0, Tween::Scale(lot.view->node, 0, showTime));
        hiding.Insert(0, Tween::Fade(lot.view->node, 0, showTime));
    }
    // Comes after the tweens, so the view is switched off when its tiles have vanished.
    hiding.Call([this] { SetActive(false); });
    return hiding;
}

}
