/*
 * Turns clothes and pets into the same kind of list for the window, and carries out trying on and
 * taking. Trying on changes what the page itself holds, while taking goes to the wardrobe or the
 * pets, which know what is owned and worn. BeginAnew comes before the first use, since it copies
 * what is worn now into the page. A list is a snapshot, so Items has to be asked again after a
 * purchase.
 */
#include "people/wardrobe/WardrobePages.h"
#include "engine/Format.h"
#include "people/pets/Pets.h"
#include <algorithm>

namespace velmora {

// Clothes

std::vector<WardrobeItem> CharacterPage::Items() {
    std::vector<WardrobeItem> items;
    for (const WardrobePart* part : wardrobe.List(who, shelf)) {
        const std::string& id = part->id;
        const WardrobeShopItem* lot = wardrobe.GetShopItem(id);
        const BuffName advantage = wardrobe.GetBuffName(id);
        WardrobeItem& item = items.emplace_back(WardrobeItem{.id = id,
                                                             .picture = Wardrobe::GetIcon(id),
                                                             .name = Wardrobe::GetNameTerm(id),
                                                             .said = "Wardrobe/Said/" + id,
                                                             .isHis = wardrobe.Has(id),
                                                             .isOn = wardrobe.Covers(wardrobe.Worn(who), id)});
        if (advantage != BuffName::None) item.about = Format("Boosters/{0}/Description", advantage);
        // His own gets neither a price nor a hint. For the rest it is one or the other, and the
        // window picks its button by that.
        if (item.isHis) continue;
        // Points into the shop's lot, so the list must not outlive the shop data.
        if (lot) item.price = &lot->price;
        else item.howToGet = wardrobe.HowToWin(*part);
    }
    return items;
}

// Asks about the mirror; isOn in Items asks about what is really worn.
bool CharacterPage::IsTriedOn(const std::string& id) const { return wardrobe.Covers(shown, id); }

void CharacterPage::TryOn(const std::string& id) {
    // Two outfits grow side by side. If he tries on a hat that he hasn't got and then trousers
    // that he has, shown holds both, but own gets just the trousers, and KeepOn sends him to work
    // without the hat.
    shown = wardrobe.With(shown, id);
    if (wardrobe.Has(id)) own = wardrobe.With(own, id);
}

bool CharacterPage::Take(const std::string& id) {
    // What he has is put on without paying. If the purchase fails, own and what is worn stay as
    // they were.
    if (!wardrobe.Has(id) && !wardrobe.Buy(id)) return false;
    own = wardrobe.With(own, id);
    KeepOn();
    return true;
}

// Pets

bool PetsPage::IsFirst() const {
    return std::ranges::any_of(pets.OnOffer(), [this](const PetData* one) { return pets.IsFirstFree(one->id); });
}

void PetsPage::BeginAnew() {
    pet = pets.Current();
    if (!IsFirst()) return;
    // Without a pet the first on offer is taken, and one marked as default replaces it. With a
    // cat, a dog marked so and a fox, pet becomes cat, then dog, and stays dog.
    for (const PetData* one : pets.OnOffer())
        if (one->isDefaultForTutorial || pet.empty()) pet = one->id;
}

bool PetsPage::IsShown() const { return pets.IsFeatureActive(); }
bool PetsPage::IsUnlocked() const { return pets.IsUnlocked(); }

std::vector<WardrobeItem> PetsPage::Items() {
    const bool isFirst = IsFirst();
    std::vector<WardrobeItem> items;
    // While the first one is still to be chosen there is no place for nobody.
    if (!isFirst)
        items.push_back({.id = Nobody,
                         .picture = "pictures/wardrobe/lead",
                         .name = "Pets/Title/NoPetSlot",
                         .isHis = true,
                         .isOn = pets.Current().empty(),
                         .put = "Buttons/Choose",
                         .isPut = "Buttons/Choose"});
    for (const PetData* one : pets.OnOffer()) {
        if (isFirst && !pets.IsFirstFree(one->id)) continue;
        const PetShopItemData* lot = pets.GetPetShopItemData(one->id);
        // In the first choice each counts as his, so the button shows no price, and the question
        // makes the window ask before taking. Take then finds that he hasn't got it and goes on to
        // Buy.
        items.push_back({.id = one->id,
                         .picture = Pets::GetIcon(one->id),
                         .name = Pets::GetNameTerm(one->id),
                         .about = "Pets/About/" + one->id,
                         .isHis = isFirst || pets.Has(one->id),
                         .isOn = pets.Current() == one->id,
                         .price = lot ? &lot->price : nullptr,
                         .discount = lot ? lot->discount : 0,
                         .howToGet = "Pets/Tooltip/Help/Universal",
                         .put = isFirst ? "Pets/Window/Take" : "Pets/Button/ChoosePet",
                         .isPut = "Pets/Window/Along",
                         .question = isFirst ? "Pets/PetsTutorial/WindowAccept/Text" : "",   // it is for life
                         .skin = one->backgroundType});
    }
    return items;
}

bool PetsPage::Take(const std::string& id) {
    // Nobody is a mark for the list; to Pets it is an empty id.
    if (id == Nobody || pets.Has(id)) return pets.Choose(id == Nobody ? "" : id, "wardrobe");
    return pets.Buy(id);
}

}
