/*
 * Lets the player type a name and judges it at each change and once more on saving. Setup fills in
 * the present name, OnEnable connects the field and the button, and both ways of finishing lead to
 * TrySaveNewUserName.
 */
#include "people/profile/EnterUserNameWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "people/names/AntimatFilter.h"
#include "people/names/NameHandlerHelper.h"
#include "people/profile/ProfileController.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<EnterUserNameWindow> nameWindow;

void EnterUserNameWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(saveButton, inputField, antimatTooltip));
}

void EnterUserNameWindow::Setup() {
    inputField->Refuse(NameHandlerHelper::UserNameForbidden);
    inputField->SetText(profile.UserName());
    // Sets the button and the tooltip for the name already there, without waiting for a first
    // change.
    ValidateInRealTime(profile.UserName());
}

void EnterUserNameWindow::OnEnable() {
    Listen<&EnterUserNameWindow::TrySaveNewUserName>(saveButton->OnClick);
    Listen<&EnterUserNameWindow::ValidateInRealTime>(inputField->OnChange);
    Listen<&EnterUserNameWindow::TrySaveNewUserName>(inputField->OnDone);
    inputField->Focus();
}

void EnterUserNameWindow::ValidateInRealTime(const std::string& name) {
    const bool isRude = filter.IsRude(name);
    antimatTooltip->SetActive(isRude);
    saveButton->SetInteractable(!isRude && !NameHandlerHelper::IsBlank(name));
}

void EnterUserNameWindow::TrySaveNewUserName() {
    const std::string name = inputField->GetText();
    // The field can be finished without the button, so a disabled button alone would not keep a
    // rude name out. The window stays open.
    if (filter.IsRude(name)) return saveButton->SetInteractable(false);
    // A blank name closes the window and leaves the old name as it was.
    if (!NameHandlerHelper::IsBlank(name)) profile.SetUserName(name, false);
    Hide();
}

}
