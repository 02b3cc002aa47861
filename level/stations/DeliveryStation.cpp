/*
 * Runs a counter where staff fill parcels for couriers. When a level starts, each parcel draws an
 * order from the level's deck, which opens its slots; EndBy then moves fitting items from the
 * servant into them. A ready parcel is announced by onPackageReady, and ProducePackage queues its
 * order and starts Replace, which hides the parcel, waits and draws the next. The deck, the orders
 * and the slot flags are cleared at the end of a level and again before the next is set up.
 */
#include "level/stations/DeliveryStation.h"
#include "core/events/LevelEvents.h"
#include "engine/Log.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "level/help/Hint.h"
#include "level/orders/MultiOrder.h"
#include "level/orders/OrderDeck.h"
#include "level/orders/OrderQueue.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/people/Servant.h"
#include "level/stations/GuestQueue.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static constexpr float faint = 0.4f;

static const bool deliveryStationIsKnown =
    (ComponentTypes::Add<DeliveryStation>(),
     Operations::Add<&DeliveryStation::ProducePackage, &DeliveryStation::SetItemReady, &DeliveryStation::HasReadyPackage>(), true);

void DeliveryStation::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(packages, orderQueue, guestQueue, nextPackageDelay, curves, onPackageReady));
}

void DeliveryStation::ItemInfo::Show(float alpha) const {
    Transform->box.sprite = Type.Icon();
    Transform->alpha = alpha;
}

bool DeliveryStation::ItemsPackage::IsReady() const {
    // Slots the order does not use are not open and hold nothing back: with three slots and two
    // wanted things, two fills are enough. A cleared parcel has no open slot either, so the order
    // is asked for too, and HideInProgress keeps a parcel from being handed over twice.
    return orderAsset && !HideInProgress && std::ranges::none_of(Items, &ItemInfo::IsOpen);
}

void DeliveryStation::OnEnable() {
    Interactable::OnEnable();
    Listen<&DeliveryStation::BeginLevel>();
    Listen<Level_End, &DeliveryStation::ClearStation>();
}

void DeliveryStation::BeginLevel(const Level_Started& e) {
    // Comes before the early returns, so that a level without parcels also begins with an empty
    // counter.
    ClearStation();
    if (!e.LevelInfo || e.LevelInfo->DeliveryPackages.empty()) return;
    const Ref<OrderAsset> deck = ordersAssetsList->GetOrder(e.LevelInfo->DeliveryPackages);
    packagesDeck = deck ? dynamic_cast<OrderDeck*>(&*deck) : nullptr;
    if (!packagesDeck) return Log::Error("{0} is no deck of parcels", e.LevelInfo->DeliveryPackages);
    // Set only once a deck is there. While it is false CanStart turns staff away, which keeps the
    // counter idle in levels without parcels.
    isVisibleGhost = true;
    if (guestQueue) guestQueue->SetSeatsCount(e.LevelInfo->CouriersQueueLenght);
    for (ItemsPackage& package : packages) InitPackage(package);
}

void DeliveryStation::ClearStation() {
    isVisibleGhost = false;
    packagesDeck = {};
    // A Replace that is still waiting is stopped, or it could fill a parcel after the station was
    // cleared.
    for (ItemsPackage& package : packages) {
        package.replacement.Stop();
        package.orderAsset = {};
        for (ItemInfo& slot : package.Items) {
            slot.Initialized = slot.Consumed = false;
            slot.Transform->alpha = 0;
        }
    }
}

/// A slot for which the order has nothing stays empty.
void DeliveryStation::InitPackage(ItemsPackage& package) {
    const Ref<OrderAsset> drawn = packagesDeck->GetOption();
    auto* wanted = drawn ? dynamic_cast<MultiOrderitemAsset*>(&*drawn) : nullptr;
    if (!wanted) return Log::Error("{0} holds something that is no parcel", packagesDeck->Name);
    wanted->FillValues();
    for (std::size_t i = 0; i < package.Items.size(); ++i) {
        ItemInfo& slot = package.Items[i];
        slot.Consumed = false;
        // Slot i takes option i. With two options, slots 0 and 1 open and a third stays closed.
        slot.Initialized = i < wanted->options.size();
        if (!slot.Initialized) continue;
        slot.Type = wanted->options[i]->itemTypes.at(0);
        slot.Show(faint);
        Scale(slot, 0, 1);
    }
    package.HideInProgress = false;
    package.orderAsset = drawn;
}

void DeliveryStation::Scale(const ItemInfo& slot, float from, float to) const {
    // An older tween on this node would go on writing the scale against the new one.
    Tweens::Kill(*slot.Transform);
    auto show = [thing = slot.Transform, curves = &curves](float share) { thing->scale = {curves->X(share), curves->Y(share)}; };
    show(from);
    Tween::Value(from, to, curves.Duration, show).Ease(Ease::Linear).Scaled().For(&*slot.Transform).Play();
}

bool DeliveryStation::CanConsume(const ItemType& type) const {
    return std::ranges::any_of(packages, [&](const ItemsPackage& package) {
        return std::ranges::any_of(package.Items, [&](const ItemInfo& slot) { return slot.IsOpen() && slot.Type == type; });
    });
}

bool DeliveryStation::AllPackageReady() const { return std::ranges::all_of(packages, &ItemsPackage::IsReady); }
bool DeliveryStation::HasReadyPackage() const { return std::ranges::any_of(packages, &ItemsPackage::IsReady); }

CanStartResult DeliveryStation::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = Interactable::CanStart(servant, hints);
    if (!result.IsReadyToStart) return result;
    // Nothing to fill means a refusal without a hint. A counter with no parcels at all ends here
    // too, as all_of is true for an empty list.
    if (!isVisibleGhost || AllPackageReady()) return {};
    // One fitting thing is enough to start; EndBy leaves in his hands what finds no slot.
    for (const ItemType& carried : servant->CarriedItemTypes())
        if (CanConsume(carried)) return result;
    CanStartResult refusal{.Hint = "no-rolls", .HintCharacter = servant};
    HintParams help;
    for (const ItemsPackage& package : packages)
        for (const ItemInfo& slot : package.Items)
            if (const Ref<velmora::Hint> source = slot.IsOpen() ? velmora::Hint::Find(slot.Type.key) : nullptr) help.Targets.push_back(source);
    SetHintToBuffer(refusal, hints, std::move(help));
    return refusal;
}

/// In the parcel that is the fullest.
DeliveryStation::ItemInfo* DeliveryStation::FindSlotFor(const ItemType& type) {
    // Only parcels with an open slot for this type compete. Starting at -1 lets one with 0 filled
    // slots win, and the strict comparison keeps the first among equals. If two parcels have 1 and
    // 2 slots filled, the second gets the item and is complete sooner.
    ItemInfo* best = nullptr;
    auto most = std::ptrdiff_t(-1);
    for (ItemsPackage& package : packages) {
        auto slot = std::ranges::find_if(package.Items, [&](const ItemInfo& each) { return each.IsOpen() && each.Type == type; });
        const auto filled = std::ranges::count_if(package.Items, &ItemInfo::Consumed);
        if (slot != package.Items.end() && filled > most) best = &*slot, most = filled;
    }
    return best;
}

void DeliveryStation::Fill(ItemInfo& slot) {
    // The slot may still be growing; its tween would overwrite the full size set next.
    Tweens::Kill(*slot.Transform);
    slot.Transform->scale = {1, 1};
    slot.Consumed = true;
    slot.Show(1);
}

void DeliveryStation::EndBy(Servant& servant, TaskStatus status) {
    Interactable::EndBy(servant, status);
    if (status != TaskStatus::Success) return;
    // The slot is sought anew for each item, since each Fill changes what is open. Of two equal
    // items with one slot open, the second finds none and is kept.
    for (const ItemType& carried : servant.CarriedItemTypes())
        if (ItemInfo* slot = FindSlotFor(carried)) {
            Fill(*slot);
            servant.UseItem(carried);
        }
    // Raised after any successful visit while a ready parcel stands here, also if an earlier visit
    // completed it.
    if (HasReadyPackage()) onPackageReady.Raise(*node);
}

void DeliveryStation::SetItemReady(int packageNum, int itemNum) {
    // Both numbers count from 0, and at() throws if one is out of range. No event is raised here,
    // unlike in EndBy.
    Fill(packages.at(std::size_t(packageNum)).Items.at(std::size_t(itemNum)));
}

void DeliveryStation::ProducePackage() {
    auto ready = std::ranges::find_if(packages, &ItemsPackage::IsReady);
    if (ready == packages.end()) return;
    if (const Ref<OrderQueue> couriers = OrderQueue::Get(orderQueue)) couriers->Add(Make<QueuedOrder>(ready->orderAsset));
    // The task is kept in the parcel so that ClearStation can stop it.
    ready->replacement = Replace(ready - packages.begin());
}

Task<> DeliveryStation::Replace(std::ptrdiff_t index) {
    // This reference is held across the wait, so the list of parcels must not be resized
    // meanwhile.
    ItemsPackage& package = packages[std::size_t(index)];
    package.HideInProgress = true;
    for (const ItemInfo& slot : package.Items) Scale(slot, 1, 0);
    // The pictures get their time to shrink, then whole seconds follow: a Duration of 0.3 and a
    // delay of 1.9 make 0.3 + 1 = 1.3 seconds.
    co_await Seconds(curves.Duration + std::floor(nextPackageDelay));
    if (packagesDeck) InitPackage(package);
}

}
