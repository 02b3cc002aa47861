/*
 * Shows the pets on offer as kennels in a scroll list, each with a button whose look and action
 * follow from the state in Pets. A press chooses, sends home or buys; Pets then fires OnChanged,
 * and every kennel and the PetsButton redraw themselves from it. A purchase that fails opens the
 * bank.
 */
#include "people/pets/PetsWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "people/pets/PetView.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/ReadyButtons.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<PetsWindow> window;

void PetKennel::Describe(Fields& f) { f(FIELDS(pet, background, goesAlong, nameText, aboutText, buttonText, button)); }

void PetKennel::OnCreate() {
    Listen<&PetKennel::Press>(button->OnClick);
    Listen<&PetKennel::OnPetsChanged>(pets.OnChanged);
}

void PetKennel::OnPetsChanged() {
    // Set in all kennels at once, since choosing one pet also changes the button of the one
    // before.
    changedAt = Clock::RealNow();
    ShowButton();
}

void PetKennel::Set(const PetData& shown) {
    // The node's name is how a lesson finds this pet's button.
    button->node->name = id = shown.id;
    pet->Show(id);
    background->box.skin = shown.backgroundType;
    nameText->SetTerm(Pets::GetNameTerm(id));
    aboutText->SetTerm("Pets/About/" + id);
    ShowButton();
}

/// A price, or words.
void PetKennel::ShowButton() {
    // A pet with him shows blue, one at home or free green, and one for sale gold with its price
    // in crystals. One that is for sale but has no lot gets no button.
    const bool isWithHim = pets.Current() == id, isForSale = !pets.Has(id) && !pets.IsFirstFree(id);
    const PetShopItemData* lot = pets.GetPetShopItemData(id);
    goesAlong->SetActive(isWithHim);
    button->SetActive(!isForSale || lot);   // some can only be won
    button->SetSkin(isWithHim ? "blue" : isForSale ? "gold" : "green");
    buttonText->node->box.sprite = isForSale ? "pictures/icons/crystal" : "";
    if (!isForSale) buttonText->SetTerm(isWithHim ? "Pets/Window/Stay" : pets.Has(id) ? "Pets/Window/Come" : "Pets/Window/Take");
    else if (lot) buttonText->SetText(Format("{0}", lot->price.GetCrystals()));
}

/// The second of two quick taps was meant for what stood there before: it neither sends a pet home nor buys another.
void PetKennel::Press() {
    constexpr double secondsToRead = 0.5;
    // After a change at 10.0 a tap at 10.3 is dropped and one at 10.6 counts. The starting value
    // of -1 lets a first tap through.
    if (Clock::RealNow() - changedAt < secondsToRead) return;
    if (pets.Has(id)) pets.Choose(pets.Current() == id ? "" : id, "window");
    else if (!pets.Buy(id)) return IBankUIProvider::ShowBank("pets");
    pet->PlayTapAnim();
}

void PetsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(kennels, kennel));
}

void PetsWindow::Setup() {
    // Kept as a member because the list's callback reads it by index. The order is fixed here, so
    // a purchase alone doesn't move the kennels about.
    shown = pets.OnOffer();
    kennels->Show<PetKennel>(int(shown.size()), *kennel, [this](PetKennel& copy, int index) { copy.Set(*shown[std::size_t(index)]); });
}

namespace {

/// The way to them, with the one that goes along; once the player has come so far.
class PetsButton : public OpenWindow {
    void OnCreate() override {
        OpenWindow::OnCreate();
        Listen<&PetsButton::Refresh>(pets.OnChanged);
        Refresh();
    }
    void Refresh() {
        SetSprite(pets.Current().empty() ? "🐾" : Pets::GetIcon(pets.Current()));
        SetActive(pets.IsFeatureActive());
    }
    Pets& pets = Inject();
};

const bool petsWindowIsKnown = (ComponentTypes::Add<PetsButton>(), true);
}

}
