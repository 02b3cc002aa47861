/*
 * Shows the bellboy's two hands by asking him on every update, rather than being told of changes.
 * OnUpdate compares his items with the slots and redraws those that differ. Drop therefore leaves
 * the slots alone: it takes the item from him, and the next update clears the picture.
 */
#include "level/hud/InventoryTest.h"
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

// Registers the type during static initialisation; the comma expression only supplies a value to
// store.
static const bool isKnown = (ComponentTypes::Add<InventoryTest>(), true);

void InventoryTest::Describe(Fields& f) {
    f("leftPos, leftButton", hands[Left].image, hands[Left].button);
    f("rightPos, rightButton", hands[Right].image, hands[Right].button);
}

void InventoryTest::OnEnable() {
    Listen<&InventoryTest::DropLeft>(hands[Left].button->OnClick);
    Listen<&InventoryTest::DropRight>(hands[Right].button->OnClick);
    // Starts both slots empty, so the first update fills in whatever he carries.
    for (Slot& slot : hands) Show(slot, {});
}

void InventoryTest::OnUpdate() {
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    std::vector<ItemType> carried = bellboy ? bellboy->CarriedItemTypes() : std::vector<ItemType>();
    // Pads or cuts the list to two, so each slot has an entry.
    carried.resize(hands.size());
    for (std::size_t i = 0; i < hands.size(); ++i)
        if (hands[i].type != carried[i]) Show(hands[i], carried[i]);
}

void InventoryTest::Show(Slot& slot, const ItemType& type) {
    slot.type = type;
    const std::string icon = type.Icon();
    slot.image->SetSprite(icon);
    slot.image->SetActive(!icon.empty());
    slot.button->SetActive(!icon.empty());
}

void InventoryTest::Drop(Hand hand) {
    const ItemType type = hands[hand].type;
    const Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
    if (!bellboy) return;
    Ref<Item> dropped;
    for (const Ref<Item>& item : bellboy->node->FindAll<Item>())
        if (item->type == type) dropped = item;
    // The button shows for anything with an icon, so what is indestructible is refused here.
    if (!dropped || dropped->indestructible) return;

    EventManager::Fire(Game_DropItem{dropped});
    bellboy->DropItem(type, true);
    Sound::Play(AudioEvent::InventoryTrash);
    analytics.SendEvent("item-dropped", {{"hand", hand == Left ? "left" : "right"}, {"item", type.key}});
    if (objectives.NoTrash.IsActive()) objectives.NoTrash.Failed();
}

}
