/*
 * Holds up its caller until the age gate no longer blocks. Retry closes nothing itself: it asks
 * the provider again, and the wait in Show notices the change.
 */
#include "platform/consent/AgeGateWindow.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"
#include "platform/consent/AgeGateProvider.h"

namespace velmora {

void AgeGateWindow::Describe(Fields& f) { f(FIELDS(message, retryButton)); }

void AgeGateWindow::OnEnable() {
    Listen<&AgeGateWindow::Retry>(retryButton->OnClick);
    Listen<&AgeGateWindow::Quit>(pointer.OnBackKey);
}

Task<> AgeGateWindow::Show() {
    ShowView();
    SetActive(true);
    co_await Until([this] { return !ageGate.IsBlocked(); });
    SetActive(false);
}

void AgeGateWindow::ShowView() { message->SetTerm("Windows/AgeGate/" + std::string(ToText(ageGate.UserLegalStatus()))); }

void AgeGateWindow::Retry() {
    ageGate.UpdateStateRequest();
    // The status may have changed although the player is still blocked, so the message is chosen
    // anew.
    ShowView();
}

void AgeGateWindow::Quit() { application.Quit(); }

}
