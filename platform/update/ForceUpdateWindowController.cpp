/*
 * Runs the window that asks the player to update. Setup chooses the mode, and the mode decides
 * which ways out remain: in Mode::Soft the cancel button, BackgroundHide and a successful trip to
 * the store, in Mode::Hard none of these. OnEnable ties both buttons to their handlers, which
 * report the click as an event before they act on it.
 */
#include "platform/update/ForceUpdateWindowController.h"
#include "core/EventManager.h"
#include "core/events/SettingsEvents.h"
#include "engine/asset/Texts.h"
#include "engine/net/Browser.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<ForceUpdateWindowController> window;

void ForceUpdateWindowController::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(updateButton, cancelButton, label));
}

void ForceUpdateWindowController::Setup(Mode mode) {
    currentMode = mode;
    cancelButton->SetActive(mode == Mode::Soft);
    BackgroundHide = mode == Mode::Soft;
    label->SetTerm(mode == Mode::Soft ? "Windows/ForceUpdate/Soft" : "Windows/ForceUpdate/Hard");
}

void ForceUpdateWindowController::OnEnable() {
    Listen<&ForceUpdateWindowController::OnUpdateClick>(updateButton->OnClick);
    Listen<&ForceUpdateWindowController::OnCancelClick>(cancelButton->OnClick);
}

std::function<void()> ForceUpdateWindowController::CreateCommand() {
    // In the hard mode the caller still gets a function it can call, but one that does nothing in
    // place of the base window's command.
    if (currentMode == Mode::Hard) return [] {};
    return WindowController::CreateCommand();
}

void ForceUpdateWindowController::OnUpdateClick() {
    using enum ForceUpdateWindowController_ClickAction;
    EventManager::Fire(ForceUpdateEvents_ButtonClickEvent{this, Update});
    const std::string store = texts.Get("Links/Store");
    // A failed opening keeps the window up in either mode, because the label then has to show the
    // address.
    if (!OpenInBrowser(store)) {
        EventManager::Fire(ForceUpdateEvents_Error{"The store's page does not open"});
        label->SetTerm("Windows/ForceUpdate/Address", {{"ADDRESS", store}});   // he gets there on his own
    } else if (currentMode == Mode::Soft) Hide();
}

void ForceUpdateWindowController::OnCancelClick() {
    EventManager::Fire(ForceUpdateEvents_ButtonClickEvent{this, ForceUpdateWindowController_ClickAction::Cancel});
    Hide();
}

}
