/*
 * Fills the bubble over a thing with an icon, a text and a price. Set may be called again and
 * again on the same bubble: it overwrites the looks and builds the amounts anew, each a copy of
 * the hidden `amount` in the row `price`.
 */
#include "ui/place/PlaceBubble.h"
#include "engine/Format.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "ui/items/UICashDataProvider.h"

namespace velmora {

template struct Components<PlaceBubble>;

static constexpr float quiet = 0.6f;   // beside what waits

void PlaceBubble::Describe(Fields& f) { f(FIELDS(button, icon, price, amount)); }
void PlaceBubble::OnEnable() { Listen<&PlaceBubble::Tell>(button->OnClick); }

void PlaceBubble::Add(const std::string& text, const std::string& sprite) {
    Text& one = Templates::Copy(*amount, *price);
    one.SetText(text);
    one.node->box.sprite = sprite;
    one.SetActive(true);
    amounts.emplace_back(&one);
}

void PlaceBubble::Set(const PlacedThing& over, bool canPay) {
    thing = over.id;
    button->node->name = thing + "Bubble";
    // Quiet goes before the price: such a bubble is a "card" whether or not the player can pay.
    button->SetSkin(over.isQuiet ? "card" : canPay ? "green" : "off");
    button->costs = !over.price.IsEmpty();   // the next look's price comes at once to the same place
    node->scale = over.isQuiet ? Vec2{quiet, quiet} : Vec2{1, 1};
    icon->SetSprite(over.icon);
    icon->SetActive(!over.icon.empty());
    // Without this the amounts of the last call would stay beside the new ones.
    for (const Ref<Text>& old : std::exchange(amounts, {})) old->node->Destroy();
    if (!over.iconText.empty()) Add(over.iconText, "");
    for (const ItemVisualData& item : visuals.GetItemsVisualData(over.price)) Add(Format("{0}", item.ItemCount), item.SpriteSmall);
    // The sample itself is never seen; Add switches on each copy.
    amount->SetActive(false);
    // The row also carries the icon's text, so it shows even without a price and hides only when
    // both are missing.
    price->SetActive(!amounts.empty());
}

}
