/*
 * Stores things at stations and hands them to staff. A pile only keeps a count and draws a real
 * node from its pool when one is taken, while shelves and the luggage stand hold the very nodes
 * put on them. CanStart judges the servant's hands and the stock; EndBy acts only on success and
 * looks at the stock again. Changes run through SetCount, Store and Take, which also raise the
 * callbacks.
 */
#include "level/stations/ItemHeap.h"
#include "core/utils/ObjectPool.h"
#include "engine/ui/ComponentTypes.h"
#include "level/help/Hint.h"
#include "level/people/Servant.h"

namespace velmora {

template struct Components<ItemHeap, ItemKeeper, LuggageStandKeeper>;

void ItemPool::Prepare(Node& station, const ItemType& type, int count) {
    Node& place = station.AddChild("pool");
    place.box.isFloating = true;
    pool = &place.Add<ObjectPool>();
    pool->sample = type.Instantiate(place);
    if (!pool->sample) return;
    pool->sample->SetActive(false);
    pool->InstantiateSample(count);
}

Node& ItemPool::Get() { return pool->Get(); }

void ItemHeap::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(items, itemType, slotsConf, provider, onCountChanged));
}

void ItemHeap::OnCreate() {
    Interactable::OnCreate();
    pool.Prepare(*node, itemType, 2);
    if (!node->Get<velmora::Hint>()) velmora::Hint::AddTo(*node, itemType.key);
    // The count starts at 0 and SetCount returns at once for an unchanged value, so the pictures
    // have to be hidden here.
    for (const Ref<Node>& each : items) each->SetActive(false);
}

int ItemHeap::MaxCount() const { return slotsConf > 0 ? int(slotsConf) : int(items.size()); }

// Shows as many pictures as there are things, from the first on. With 3 pictures and slotsConf 5,
// a count of 4 shows all 3, and onCountFull comes at 5.
void ItemHeap::SetCount(int newCount) {
    if (newCount == count) return;
    const int before = std::exchange(count, newCount);
    for (int i = 0; i < int(items.size()); ++i) items[i]->SetActive(i < count);
    onCountChanged.Raise(*node);
    if (count > before) onCountIncreased();
    else onCountDecreased();
    if (count == 0) onCountEmpty();
    if (count == MaxCount()) onCountFull();
}

Node* ItemHeap::TakeOne() {
    if (count <= 0) return nullptr;
    ChangeCountBy(-1);
    return &pool.Get();
}

CanStartResult ItemHeap::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = Interactable::CanStart(servant, hints);
    if (!result.IsReadyToStart) return result;
    // An empty pile points at what refills it; with no provider, or one without a hint, the
    // servant is refused without a pointer.
    if (count < 1) {
        Ref<velmora::Hint> refill = provider ? provider->Get<velmora::Hint>() : Ref<velmora::Hint>();
        return refill ? Refuse(refill->Key(), servant, hints) : CanStartResult();
    }
    return servant->HasFreeHands() ? result : Refuse("no-hands", servant, hints);
}

void ItemHeap::EndBy(Servant& servant, TaskStatus status) {
    Interactable::EndBy(servant, status);
    if (status != TaskStatus::Success) return;
    // Another servant may have taken the last one since CanStart, and then TakeOne gives null.
    if (Node* taken = TakeOne()) servant.PickUpItem(*taken);
}

void ItemKeeper::Describe(Fields& f) {
    Interactable::Describe(f);
    f(FIELDS(itemSlots, filter));
}

void ItemKeeper::OnCreate() {
    Interactable::OnCreate();
    // Reversed because Store takes from the back: slots A, B, C are filled from A on. A slot freed
    // by Take goes to the back and is the next to be used.
    emptySlots.assign(itemSlots.rbegin(), itemSlots.rend());
    hint = node->Get<velmora::Hint>();
    if (!hint) hint = &velmora::Hint::AddTo(*node, "");
}

void ItemKeeper::SetGrabbable(Node& thing, bool isGrabbable) {
    if (Ref<Item> item = thing.Find<Item>()) item->SetEnabled(isGrabbable);
    if (Ref<velmora::Hint> own = thing.Get<velmora::Hint>()) own->SetEnabled(isGrabbable);
    thing.isInteractable = isGrabbable;
}

void ItemKeeper::Store(Node& thing) {
    if (IsFull()) return;
    Ref<Node> slot = emptySlots.back();
    emptySlots.pop_back();
    filledSlots.push_back(slot);
    thing.SetParent(*slot);
    thing.position = {};
    thing.SetActive(true);
    SetGrabbable(thing, false);
    hint->SetKey(Item::KeyOf(thing));
    hint->SetEnabled(true);
    onCountIncreased();
    if (IsFull()) onFilled();
}

Node* ItemKeeper::Take() {
    if (IsEmpty()) return nullptr;
    Ref<Node> slot = filledSlots.front();
    filledSlots.erase(filledSlots.begin());
    emptySlots.push_back(slot);
    // The thing remains a child of its slot until the caller moves it, although the slot already
    // counts as empty.
    Node* thing = slot->Children().back();
    SetGrabbable(*thing, true);
    hint->SetEnabled(false);
    onCountDecreased();
    if (IsEmpty()) onEmptied();
    return thing;
}

CanStartResult ItemKeeper::CanStart(Servant* servant, HintsBuffer* hints) {
    CanStartResult result = Interactable::CanStart(servant, hints);
    if (!result.IsReadyToStart) return result;
    // A shelf that holds something needs free hands; what the servant carries is compared with the
    // filter only when it is empty.
    if (!IsEmpty()) return servant->HasFreeHands() ? result : Refuse("no-hands", servant, hints);
    result.IsReadyToStart = std::any_of(filter.begin(), filter.end(), [&](const ItemType& type) { return servant->HasItem(type); });
    return result;
}

void ItemKeeper::EndBy(Servant& servant, TaskStatus status) {
    Interactable::EndBy(servant, status);
    if (status != TaskStatus::Success) return;
    // Chosen anew, as the shelf may have changed during the run: it gives if it can, otherwise it
    // takes the first kind in filter that the servant carries.
    if (!IsEmpty() && servant.HasFreeHands()) {
        servant.PickUpItem(*Take());
        return;
    }
    if (IsFull()) return;
    auto carried = std::find_if(filter.begin(), filter.end(), [&](const ItemType& type) { return servant.HasItem(type); });
    if (carried != filter.end()) Store(*servant.UseItem(*carried, true)->node);
}

// Here filledSlots holds the pieces themselves, not their slots. Places are used in turn: with 3
// slots, pieces 1 to 4 go to slots 0, 1, 2 and 0. Taking a single piece leaves the counter alone;
// it returns to 0 when the stand is empty.
void LuggageStandKeeper::Store(Node& thing) {
    Ref<Node> slot = itemSlots.at(totalLuggageCount++ % itemSlots.size());
    thing.SetParent(*slot);
    thing.SetIndex(0);   // behind those that lie there already
    thing.position = {};
    thing.SetActive(true);
    filledSlots.push_back(&thing);
    SetGrabbable(thing, false);
    onCountIncreased();
    UpdateView();
}

Node* LuggageStandKeeper::Take() {
    // Pieces destroyed elsewhere leave empty refs, which would otherwise still be counted and
    // handed out.
    std::erase_if(filledSlots, [](const Ref<Node>& piece) { return !piece; });
    if (IsEmpty()) return nullptr;
    Ref<Node> piece = filledSlots.front();
    filledSlots.erase(filledSlots.begin());
    SetGrabbable(*piece, true);
    piece->box.ink = {};
    onCountDecreased();
    if (IsEmpty()) {
        totalLuggageCount = 0;
        onEmptied();
    }
    UpdateView();
    return &*piece;
}

/// The piece that is taken next is bright, those behind it lie in its shade; each place is pointed at for its oldest piece.
void LuggageStandKeeper::UpdateView() {
    for (const Ref<Node>& slot : itemSlots) ShowHintAt(slot, "");
    // Goes from newest to oldest so that the oldest piece in a shared slot writes its key last.
    // From the oldest on, the alphas come out as 1, 0.85, 0.7, 0.7.
    for (std::size_t i = filledSlots.size(); i-- > 0;) {
        Node& piece = *filledSlots[i];
        piece.alpha = i == 0 ? 1 : i == 1 ? 0.85f : 0.7f;
        ShowHintAt(piece.Parent(), Item::KeyOf(piece));
    }
}

void LuggageStandKeeper::ShowHintAt(const Ref<Node>& slot, const std::string& key) {
    Ref<velmora::Hint> hint = slot->Get<velmora::Hint>();
    if (!hint) hint = &velmora::Hint::AddTo(*slot, "");
    hint->SetKey(key);
    hint->SetEnabled(!key.empty());
}

void LuggageStandKeeper::AddLuggageType(const velmora::ItemType& type) {
    if (!IsItemLuggage(type)) luggagesCache.push_back(type.key);
}

bool LuggageStandKeeper::IsItemLuggage(const velmora::ItemType& type) const {
    return std::find(luggagesCache.begin(), luggagesCache.end(), type.key) != luggagesCache.end();
}

ItemType LuggageStandKeeper::ItemType() const { return IsEmpty() ? "" : Item::KeyOf(*filledSlots.front()); }

void LuggageStandKeeper::OnEnable() {
    ItemKeeper::OnEnable();
    Enlisted<LuggageStandKeeper>::Join(*this);
}

// The known luggage types are forgotten too, so they must be added again once the stand is back.
void LuggageStandKeeper::OnDisable() {
    Enlisted<LuggageStandKeeper>::Leave(*this);
    luggagesCache.clear();
    ItemKeeper::OnDisable();
}

void LuggageStandKeeper::Reset() {
    for (const Ref<Node>& piece : std::exchange(filledSlots, {}))
        if (Ref<Item> luggage = piece ? piece->Find<Item>() : nullptr) luggage->Consume();
    luggagesCache.clear();
    totalLuggageCount = 0;
    UpdateView();
}

}
