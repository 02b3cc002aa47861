#include "people/wardrobe/WardrobeWindow.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/ui/Templates.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "ui/IBankUIProvider.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/people/Person.h"
#include "ui/widgets/Tabs.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<WardrobeWindow> wardrobeWindow;

// A hanger

void WardrobeHanger::Describe(Fields& f) { f(FIELDS(picture, worn, price, priceText, button)); }

void WardrobeHanger::OnCreate() { Listen<&WardrobeHanger::Press>(button->OnClick); }

void WardrobeHanger::Set(const WardrobePart& part, bool isTriedOn, std::function<void()> newOnPress) {
    onPress = std::move(newOnPress);
    button->node->name = part.id;
    button->SetSkin(isTriedOn ? "row-own" : "card");
    picture->box.sprite = Wardrobe::GetIcon(part.id);
    worn->SetActive(Contains(wardrobe.Worn(part.characterType), part.id));
    const WardrobeShopItem* lot = wardrobe.Has(part.id) ? nullptr : wardrobe.GetShopItem(part.id);
    price->SetActive(lot);
    if (lot) priceText->SetText(Format("{0}", lot->price.GetCrystals()));
}

// The window

void WardrobeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(person, people, kinds, hangers, hanger, nameText, saidText, buffText, buttonText, bubble, buff, button));
}

void WardrobeWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&WardrobeWindow::Open>(people->OnOpen);
    Listen<&WardrobeWindow::Open>(kinds->OnOpen);
    Listen<&WardrobeWindow::Press>(button->OnClick);
}

void WardrobeWindow::Setup() {
    wardrobe.ClearNewWardrobeParts();
    for (CharacterType who : {CharacterType::Rez, CharacterType::Riruzo}) {
        const Clothes worn = wardrobe.Worn(who);
        fittings[std::size_t(who)] = {worn, worn};
    }
    people->Open(0);
    kinds->Open(0);
}

CharacterType WardrobeWindow::Who() const { return CharacterType(people->Opened() + 1); }
WardrobePartType WardrobeWindow::Kind() const { return WardrobePartType(kinds->Opened() + 1); }

/// What is tried on already of what hangs here is what the button is about.
void WardrobeWindow::Open() {
    hanging = wardrobe.List(Who(), Kind());
    chosen.clear();
    for (const WardrobePart* part : hanging)
        if (Contains(Now().shown, part->id)) chosen = part->id;
    Refresh();
    hangers->ScrollTo(0);
}

void WardrobeWindow::TryOn(const std::string& piece) {
    chosen = piece;
    Now().shown = wardrobe.With(Now().shown, piece);
    if (wardrobe.Has(piece)) Now().own = wardrobe.With(Now().own, piece);
    Refresh();
    Tween::Punch(person->node, 0.05f, 0.4f).Play();
}

/// Both go to work in what they have tried on, as far as it is the player's.
void WardrobeWindow::Press() {
    if (chosen.empty()) return;
    if (!wardrobe.Has(chosen) && !wardrobe.Buy(chosen)) return IBankUIProvider::ShowBank("wardrobe");
    Now().own = wardrobe.With(Now().own, chosen);
    for (CharacterType who : {CharacterType::Rez, CharacterType::Riruzo}) wardrobe.Wear(who, fittings[std::size_t(who)].own);
    Refresh();
    Tween::Punch(person->node, 0.08f, 0.6f).Play();
}

void WardrobeWindow::Refresh() {
    person->SetLook({Who() == CharacterType::Rez ? "bellboy" : "hostess"});
    if (std::optional<PersonLook> look = wardrobe.LookIn(Who(), Now().shown)) person->TryOn(std::move(*look));
    hangers->Show<WardrobeHanger>(int(hanging.size()), *hanger, [this](WardrobeHanger& copy, int index) {
        const WardrobePart& part = *hanging[std::size_t(index)];
        copy.Set(part, part.id == chosen, [this, id = part.id] { TryOn(id); });
    });
    ShowChosen();
}

void WardrobeWindow::ShowChosen() {
    const bool isChosen = !chosen.empty(), isHis = isChosen && wardrobe.Has(chosen);
    const bool isWorn = isHis && Contains(wardrobe.Worn(Who()), chosen);
    const BuffName advantage = wardrobe.GetBuffName(chosen);
    const std::string said = "Wardrobe/Said/" + chosen;
    nameText->SetActive(isChosen);
    if (isChosen) nameText->SetTerm(Wardrobe::GetNameTerm(chosen));
    bubble->SetActive(isChosen && texts.Has(said));
    if (bubble->IsActiveSelf()) saidText->SetTerm(said);
    buff->SetActive(advantage != BuffName::None);
    if (advantage != BuffName::None) buffText->SetTerm(Format("Boosters/{0}/Description", advantage));

    button->SetActive(isChosen);
    button->SetSkin(isWorn ? "grey" : isHis ? "green" : "gold");
    buttonText->node->box.sprite = isHis ? "" : "pictures/icons/crystal";
    if (isHis) buttonText->SetTerm(isWorn ? "Wardrobe/Wardrobe/Button/Putedon" : "Wardrobe/Wardrobe/Button/Puton");
    else if (const WardrobeShopItem* lot = wardrobe.GetShopItem(chosen)) buttonText->SetText(Format("{0}", lot->price.GetCrystals()));
}

// The lobby

namespace {

/// A sleeve is caught in its door. Marked when something has come that nobody has tried on.
class WardrobeWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(newParts));
    }

private:
    Task<> Answer() override { return windows.ShowWindowCoroutine<WardrobeWindow>("lobby"); }
    bool HasNews() override {
        newParts->SetActive(wardrobe.NewWardrobePartCount() > 0);
        return false;   // nothing to take
    }
    Ref<Node> newParts;
    Wardrobe& wardrobe = Inject();
    WindowManager& windows = Inject();
};

class WardrobeWidgetPreloader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return wardrobe.IsFeatureActive() && wardrobe.IsUnlocked(); }
    Node& CreateInstance() override { return *Templates::MakeView<WardrobeWidget>(*node).node; }
    void OnEnable() override {
        Listen<&WardrobeWidgetPreloader::CheckWidgetLoad>(wardrobe.OnChanged);
        CheckWidgetLoad();
    }
    Wardrobe& wardrobe = Inject();
};

const bool wardrobeWidgetsAreKnown = (ComponentTypes::Add<WardrobeWidgetPreloader>(), true);
}

}
