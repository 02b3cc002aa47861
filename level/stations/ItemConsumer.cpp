/*
 * Takes carried things from staff at timed stations: one fixed kind, the kinds of an order, or a
 * guest's luggage. CanStart checks what the servant carries and otherwise builds a refusal with
 * hints. EndBy lets the timed base finish first, uses up the item only on success, then reports
 * through onDone. The order station is set up by Prepare, and its StartBy notes what EndBy will
 * take. The luggage station needs SetHint or Reset before it can report again.
 */
#include "level/stations/ItemConsumer.h"
#include "core/SceneSingleton.h"
#include "engine/ui/ComponentTypes.h"
#include "level/help/Hint.h"
#include "level/help/HintController.h"
#include "level/orders/OrderAsset.h"
#include "level/people/Servant.h"
#include "level/stations/ItemHeap.h"

namespace velmora {

template struct Components<ItemConsumer, ItemConsumerVariant, ItemConsumerVariantCustomHints, LuggageItemConsumer>;

void ItemConsumer::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(itemType));
}

CanStartResult ItemConsumer::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    if (servant && servant->HasItem(itemType)) return TimedInteractable::CanStart(servant, hints);
    return Refuse(itemType.key, servant, hints);
}

void ItemConsumer::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    if (status != TaskStatus::Success) return;
    servant.UseItem(itemType);
    onDone();
}

void ItemConsumerVariant::Describe(Fields& f) {
    TimedInteractable::Describe(f);
    f(FIELDS(variants, consumeAllAvailableVariants));
}

void ItemConsumerVariant::Prepare(bool consumeAll, ServantRole role, const std::vector<ItemType>& types, Ref<OrderAsset> asset) {
    consumeAllAvailableVariants = consumeAll;
    servantRole = role;
    orderAsset = asset;
    variants = types;
}

void ItemConsumerVariant::Remove(const ItemType& type) {
    if (auto found = std::find(variants.begin(), variants.end(), type); found != variants.end()) variants.erase(found);
}

bool ItemConsumerVariant::CanConsume(const ItemType& type) const {
    return !type.IsEmpty() && std::find(variants.begin(), variants.end(), type) != variants.end();
}

CanStartResult ItemConsumerVariant::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    for (const ItemType& type : variants)
        if (servant && servant->HasItem(type)) return TimedInteractable::CanStart(servant, hints);
    HintParams params = GetHintParams(servant);
    // The refusal copies the hint and the character before params is moved into the buffer.
    CanStartResult refusal{.Hint = params.Hint, .HintCharacter = params.Character};
    AddHintToBuffer(hints, std::move(params));
    return refusal;
}

bool ItemConsumerVariant::IsIgnored(const ItemType& type) const {
    auto* asset = orderAsset ? dynamic_cast<const IOrderHints*>(&*orderAsset) : nullptr;
    return asset && asset->IsIgnoredInHints(type);
}

template <class T> static void AddOnce(std::vector<T>& list, T one) {
    if (std::find(list.begin(), list.end(), one) == list.end()) list.push_back(std::move(one));
}

// A picture or target appears once, however often its kind is wanted: juice, juice, cake gives at
// most one target for juice and one for cake. Ignored kinds add neither, though params.Hint stays
// the first variant's key.
HintParams ItemConsumerVariant::GetHintParams(Servant* servant) const {
    HintParams params{.Hint = variants.empty() ? "" : variants.front().key, .Character = servant};
    if (auto* asset = orderAsset ? dynamic_cast<const IOrderHints*>(&*orderAsset) : nullptr) params.CustomIcon = asset->CustomHintIcon();
    SceneSingleton<HintController> controller;
    for (const ItemType& type : variants) {
        if (IsIgnored(type)) continue;
        AddOnce(params.Sprites, controller ? controller->GetCloudIcon(type.key) : "");
        if (Ref<velmora::Hint> target = velmora::Hint::Find(type.key)) AddOnce(params.Targets, target);
    }
    return params;
}

// Keeps the base's key, character and custom icon, but swaps its single target per kind for each
// Hint whose key matches.
HintParams ItemConsumerVariantCustomHints::GetHintParams(Servant* servant) const {
    HintParams params = ItemConsumerVariant::GetHintParams(servant);
    params.Sprites.clear();
    params.Targets.clear();
    for (const ItemType& type : Variants())
        for (velmora::Hint* hint : velmora::Hint::All())
            if (hint->Key() == type.key && !IsIgnored(type)) params.Targets.push_back(hint);
    return params;
}

// Pairs carried things with wanted ones, one for one. With juice and cake wanted and juice, juice,
// tea carried, only the first juice is noted, because its entry then leaves the copy. variants
// itself is untouched.
void ItemConsumerVariant::StartBy(Servant& servant) {
    itemTypesToConsume.clear();
    std::vector<ItemType> wanted = variants;
    for (const ItemType& carried : servant.CarriedItemTypes()) {
        auto found = std::find(wanted.begin(), wanted.end(), carried);
        if (found == wanted.end()) continue;
        itemTypesToConsume.push_back(carried);
        wanted.erase(found);
    }
    TimedInteractable::StartBy(servant);
}

void ItemConsumerVariant::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    if (status != TaskStatus::Success || !IsRunning()) return;   // nobody is there any more who would take it
    const bool takesAll = consumeAllAvailableVariants;
    // The list and the flag are taken out before the loop, so a callback that calls Prepare
    // changes neither. A type that UseItem gives nothing for is skipped; without takesAll the
    // first item really handed over ends the loop.
    for (const ItemType& type : std::exchange(itemTypesToConsume, {})) {
        Ref<Item> item = servant.UseItem(type, true);
        if (!item) continue;
        onDone(type, item->node);
        if (!takesAll) return;
    }
}

// Whoever carries luggage for somebody else is pointed there: a piece with the key red gives
// luggage_red, the key SetHint puts on its own station. With several such pieces each goes to the
// buffer, and the last one stays in the result.
CanStartResult LuggageItemConsumer::CanStart(Servant* servant, HintsBuffer* hints) {
    if (hints) hints->clear();
    if (servant && servant->HasItem(itemType)) return TimedInteractable::CanStart(servant, hints);
    CanStartResult refusal;
    LuggageStandKeeper* stand = Enlisted<LuggageStandKeeper>::All().empty() ? nullptr : Enlisted<LuggageStandKeeper>::All().front();
    if (servant && stand)
        for (const ItemType& carried : servant->CarriedItemTypes()) {
            if (!stand->IsItemLuggage(carried)) continue;
            refusal.Hint = HintOf(carried);
            AddHintToBuffer(hints, {.Hint = refusal.Hint});
        }
    return refusal.Hint.empty() ? Refuse(itemType.key, servant, hints) : refusal;
}

void LuggageItemConsumer::EndBy(Servant& servant, TaskStatus status) {
    TimedInteractable::EndBy(servant, status);
    // The flag is set only on success, and a second success then does nothing until SetHint or
    // Reset clears it.
    if (status != TaskStatus::Success || std::exchange(ended, true)) return;
    servant.UseItem(itemType);
    // onDone is emptied before the call, so a new one set from inside it is kept.
    if (auto done = std::exchange(onDone, {})) done();
}

void LuggageItemConsumer::SetHint() {
    ended = false;
    Ref<velmora::Hint> hint = node->Get<velmora::Hint>();
    if (!hint) hint = &velmora::Hint::AddTo(*node, "");
    hint->SetKey(HintOf(itemType));
}

void LuggageItemConsumer::OnEnable() {
    Enlisted<LuggageItemConsumer>::Join(*this);
    TimedInteractable::OnEnable();
}

void LuggageItemConsumer::OnDisable() {
    Enlisted<LuggageItemConsumer>::Leave(*this);
    TimedInteractable::OnDisable();
}

void LuggageItemConsumer::Reset() {
    ended = false;
    onDone = {};
    SetActive(false);
}

}
