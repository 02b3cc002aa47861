/*
 * Lets the player found a union or edit his own, with one window for both. Setup decides which it
 * is, loads the values and the choices and shows them; from then on each change runs through
 * Validate, which sets the warnings, isInputOk and the button. Save checks again and sends the
 * input through Send. The chosen icon and hotel live in currentAvatarId and minLevel, while names,
 * description and openness are read from their fields when needed.
 */
#include "people/unions/windows/CreateUnionWindow.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "messages/LocationState.h"
#include "people/names/AntimatFilter.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelLocationInfosProvider.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<CreateUnionWindow> createWindow;
template struct Components<UnionChoiceWidget>;

static constexpr int shortestName = 3;   // the server wants no less

// Something to choose

void UnionChoiceWidget::Describe(Fields& f) { f(FIELDS(icon, nameText, highlight)); }

void UnionChoiceWidget::OnCreate() {
    // A choice without a button on its node is only shown and can't be tapped.
    if (const Ref<Button> button = node->Get<Button>()) Listen<&UnionChoiceWidget::Tap>(button->OnClick);
}

void UnionChoiceWidget::Show(const std::string& picture, const std::string& nameTerm, int itsIndex, bool isChosen) {
    index = itsIndex;
    icon->SetSprite(picture);
    // Icons come with an empty term, and their text is left as it is.
    if (!nameTerm.empty()) nameText->SetTerm(nameTerm);
    highlight->SetActive(isChosen);
}

// The window

void CreateUnionWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(avatar, nameField, descriptionField, nameWarning, descriptionWarning, typeToggle, iconList, hotelList, iconItem, hotelItem,
             createButton, title, createButtonText, priceText));
}

void CreateUnionWindow::Setup(bool isEditing) {
    // Editing without a union falls back to founding one. Then the defaults apply: open to all,
    // with the lowest hotel level.
    isEditingCurrentUnion = isEditing && unions.Union();
    const Union shown = isEditingCurrentUnion ? *unions.Union() : Union{.open = true, .minLevel = LevelIdUtils::ToInt64({0, 0, 1})};
    icons = unions.GetAllIcons();
    hotelLevels.clear();
    // One entry for each location of each region, always with its level 1, so a union's minimum is
    // set by whole hotels. The place in this list is the index that ChooseHotel gets.
    for (auto [region, state] : progress[HotelsId::CoreHotelId]->Progress().regionsMap)
        for (int location = 0; location < int(state.locations.size()); ++location) hotelLevels.push_back({region, location, 1});

    currentAvatarId = shown.avatar;
    minLevel = LevelIdUtils::FromInt64(shown.minLevel);
    nameField->Refuse(NameHandlerHelper::UnionNameForbidden);
    nameField->SetText(shown.name);
    descriptionField->Refuse(NameHandlerHelper::UnionNameForbidden);
    // A description of nothing but blanks is shown as empty. IsChanged treats it the same way,
    // otherwise such a union would count as changed on opening.
    descriptionField->SetText(NameHandlerHelper::IsBlank(shown.description) ? "" : shown.description);
    typeToggle->SetOn(shown.open);

    title->SetTerm(isEditingCurrentUnion ? "Clans/ClanCreation/Title_Edit" : "Clans/ClanCreation/Title");
    // Editing costs nothing, so the price is hidden for it as for a free creation.
    const bool isFree = isEditingCurrentUnion || unions.IsCreationFree();
    createButtonText->SetTerm(isEditingCurrentUnion ? "Clans/Clan/Info_Edit"
                              : isFree              ? "Clans/ClanCreation/Button_Create_nopayment"
                                                    : "Clans/ClanCreation/Button_Create");
    priceText->SetActive(!isFree);
    priceText->SetText(Format("<sprite=pictures/icons/crystal>{0}", unions.GetCreationPrice().GetCrystals()));
    // Needs the lists and both current choices from above, and Validate needs the filled fields,
    // so these two come last.
    ShowChoices();
    Validate();
}

void CreateUnionWindow::OnEnable() {
    Listen<&CreateUnionWindow::Validate>(nameField->OnChange);
    Listen<&CreateUnionWindow::Validate>(descriptionField->OnChange);
    Listen<&CreateUnionWindow::Validate>(typeToggle->OnChange);
    Listen<&CreateUnionWindow::OnCreateButton>(createButton->OnClick);
    Run(ScrollToChosen());
}

Task<> CreateUnionWindow::ScrollToChosen() {
    co_await RealSeconds(0.1);
    // The position in icons is also the row in the list: the third icon scrolls to 2. If the
    // current one isn't among them, the list stays where it is.
    const auto icon = std::ranges::find(icons, currentAvatarId);
    if (icon != icons.end()) iconList->ScrollTo(int(icon - icons.begin()));
    const auto hotel = std::ranges::find_if(hotelLevels, [this](LevelId each) { return IsMinHotel(each); });
    if (hotel != hotelLevels.end()) hotelList->ScrollTo(int(hotel - hotelLevels.begin()));
}

void CreateUnionWindow::ShowChoices() {
    avatar->SetSprite(unions.GetIcon(currentAvatarId));
    // The row compares with currentAvatarId at the time it is filled, not with a copy. So
    // ChooseIcon has only to set the new id and refresh the list to move the highlight; the hotels
    // work alike with minLevel.
    iconList->Show<UnionChoiceWidget>(int(icons.size()), *iconItem, [this](UnionChoiceWidget& copy, int index) {
        const std::string& id = icons[std::size_t(index)];
        copy.Show(unions.GetIcon(id), "", index, id == currentAvatarId);
        Listen<&CreateUnionWindow::ChooseIcon>(copy.OnChoose);
    });
    const HotelLocationInfosProvider& known = *hotels[HotelsId::CoreHotelId];
    // The provider is held by reference, so it has to live as long as the list may fill rows.
    hotelList->Show<UnionChoiceWidget>(int(hotelLevels.size()), *hotelItem, [this, &known](UnionChoiceWidget& copy, int index) {
        const LevelId level = hotelLevels[std::size_t(index)];
        copy.Show("pictures/hotels/" + known.GetLocationName(level), known.GetLocationNameTermOrDefault(level), index, IsMinHotel(level));
        Listen<&CreateUnionWindow::ChooseHotel>(copy.OnChoose);
    });
}

void CreateUnionWindow::ChooseIcon(int index) {
    currentAvatarId = icons[std::size_t(index)];
    avatar->SetSprite(unions.GetIcon(currentAvatarId));
    iconList->Refresh();
    Validate();
}

void CreateUnionWindow::ChooseHotel(int index) {
    minLevel = hotelLevels[std::size_t(index)];
    hotelList->Refresh();
    Validate();
}

void CreateUnionWindow::ShowWarning(const Ref<Node>& warning, bool isShown) {
    // Validate runs at each typed letter. Without this check the fade would begin anew each time
    // and the warning would flicker.
    if (warning->IsActiveSelf() == isShown) return;
    warning->SetActive(isShown);
    warning->alpha = 0;
    Tween::Fade(warning, 1, 1).For(this).Play();
}

void CreateUnionWindow::Validate() {
    const std::string &name = nameField->GetText(), &description = descriptionField->GetText();
    const bool isNameRefused = filter.IsRude(name) || !NameHandlerHelper::HasOnlyAllowedSymbols(name);
    const bool isDescriptionRefused = filter.IsRude(description) || !NameHandlerHelper::HasOnlyAllowedSymbolsAndSpaces(description);
    ShowWarning(nameWarning, isNameRefused);
    // One warning at a time; that of the name goes first.
    ShowWarning(descriptionWarning, isDescriptionRefused && !isNameRefused);
    // A name that is too short, such as one of 2 letters, or a missing icon makes the input
    // incomplete but shows no warning. It is the grey button, and the hint in Save, that tell him.
    isInputOk = !isNameRefused && !isDescriptionRefused && nameField->Count() >= shortestName && !currentAvatarId.empty();
    createButton->SetSkin(isInputOk ? "green" : "grey");
    // When founding, the button can be pressed even while grey, so that Save can say what is
    // missing. When editing, it works only with valid input that differs from the union as it is.
    createButton->SetInteractable(!isEditingCurrentUnion || (isInputOk && IsChanged()));
}

bool CreateUnionWindow::IsChanged() const {
    const Union* now = unions.Union();
    // He may lose his union while the window is open; then there is nothing to compare with, and
    // the button stays off.
    if (!now) return false;
    const std::string before = NameHandlerHelper::IsBlank(now->description) ? "" : now->description;
    return now->name != nameField->GetText() || before != descriptionField->GetText() || now->avatar != currentAvatarId ||
           now->open != typeToggle->IsOn() || !IsMinHotel(LevelIdUtils::FromInt64(now->minLevel));
}

Task<bool> CreateUnionWindow::Send() {
    const std::string &name = nameField->GetText(), &description = descriptionField->GetText();
    if (isEditingCurrentUnion) co_return co_await unions.UpdateUnionAsync(typeToggle->IsOn(), name, description, currentAvatarId, minLevel);
    // Any outcome but Failed counts as sent, also one that has founded no union yet. Save tells
    // these apart.
    const auto founded = co_await unions.PayAndCreateUnion({.name = name,
                                                            .description = description,
                                                            .avatar = currentAvatarId,
                                                            .open = typeToggle->IsOn(),
                                                            .minLevel = LevelIdUtils::ToInt64(minLevel)});
    co_return founded != UnionController::Creation::Failed;
}

/// It stays open while he visits the bank.
Task<> CreateUnionWindow::Save() {
    // This comes before the other checks, because a grey button still leads here when founding.
    if (!isInputOk) co_return toasts.Invoke("Clans/ClanCreation/Missing", {}, 2.5f);
    if (!createButton->node->isInteractable || !press.IsOnline()) co_return;
    const bool isSent = co_await press.Ask(createButton->node, [this] { return Send(); });
    // Sent without failure and yet no member: the union isn't founded so far, and his input must
    // be kept. After an edit he is a member, so the window closes.
    const bool isAtTheBank = isSent && !unions.IsPlayerUnionMember();
    if (!isAtTheBank) Hide();
}

}
