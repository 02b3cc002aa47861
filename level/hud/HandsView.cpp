/*
 * Mirrors what the bellboy carries in two slots and lets the player throw it away. OnEnable reads
 * his items once; after that AddItem, RemoveItem and UpdateItems must report each change. All of
 * them end in Show, which sets picture and buttons. The three buttons lead to DropItem, which
 * takes the thing from the bellboy first and then clears the slot.
 */
#include "level/hud/HandsView.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/sound/Sound.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "level/goals/ObjectivesController.h"
#include "level/people/Servant.h"
#include "level/stations/Item.h"

namespace velmora {

template struct Components<HandsView>;

void HandsView::Describe(Fields& f) {
    f("leftPos, leftButton", hands[Left].image, hands[Left].button);
    f("rightPos, rightButton", hands[Right].image, hands[Right].button);
    f(FIELDS(trashButton));
}

void HandsView::OnEnable() {
    Listen<&HandsView::DropLeft>(hands[Left].button->OnClick);
    Listen<&HandsView::DropRight>(hands[Right].button->OnClick);
    Listen<&HandsView::OnTrashButtonClicked>(trashButton->OnClick);
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    std::vector<ItemType> carried = bellboy ? bellboy->CarriedItemTypes() : std::vector<ItemType>();
    // One carried item is padded with an empty type, so that both slots can be read.
    carried.resize(hands.size());
    Show(Left, carried[Left]);
    Show(Right, carried[Right]);
}

void HandsView::AddItem(const ItemType& type) { Show(hands[Left].type.IsEmpty() ? Left : Right, type); }

void HandsView::RemoveItem(const ItemType& type) {
    // Of two alike the right one goes first, and one call clears one slot only.
    for (Hand hand : {Right, Left})
        if (hands[hand].type == type) return Show(hand, {});
}

void HandsView::UpdateItems(const ItemType& left, const ItemType& right) {
    if (hands[Left].type != left) Show(Left, left);
    if (hands[Right].type != right) Show(Right, right);
}

static bool MayBeDropped(const ItemType& type) {
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    const Ref<Item> item = bellboy ? bellboy->FindItem(type) : Ref<Item>();
    return item && !item->indestructible;
}

void HandsView::Show(Hand hand, const ItemType& type) {
    Slot& slot = hands[hand];
    slot.type = type;
    const std::string icon = type.Icon();
    slot.image->SetSprite(icon);
    slot.image->SetActive(!icon.empty());
    slot.button->SetActive(MayBeDropped(type));
    // Throwing both away is offered only while each hand may drop its own.
    trashButton->SetActive(std::ranges::all_of(hands, [](const Slot& each) { return each.button->node->IsActiveSelf(); }));
}

void HandsView::OnTrashButtonClicked() {
    // Dropping the left leaves the right slot in place, so the second call still finds its thing.
    DropLeft();
    DropRight();
}

void HandsView::DropItem(Hand hand) {
    // Copied before the drop, as the slots may change during it.
    const ItemType type = hands[hand].type, other = hands[hand == Left ? Right : Left].type;
    if (!MayBeDropped(type)) return;
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    // Fetched while he still has it, because the event below passes it on.
    const Ref<Item> item = bellboy->FindItem(type);
    bellboy->DropItem(type, true);
    if (hand == Left) UpdateItems({}, other);
    else UpdateItems(other, {});
    Sound::Play(AudioEvent::InventoryTrash);
    if (objectives.NoTrash.IsActive()) objectives.NoTrash.Failed();
    analytics.SendEvent("item-dropped", {{"hand", hand == Left ? "left" : "right"}, {"item", type.key}});
    EventManager::Fire(Game_DropItem{item});
}

}
