/*
 * Puts the consent question into a window whose button submits the choice and closes it.
 */
#include "platform/consent/DummyTCFConsentWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "platform/consent/TcfConsentChoice.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<DummyTCFConsentWindow> window;

void DummyTCFConsentWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(choice, submitButton));
}

void DummyTCFConsentWindow::OnEnable() {
    // Opens the toggles at once; submitting from the bare notice would count as yes to both.
    choice->ShowDetails();
    Listen<&DummyTCFConsentWindow::Submit>(submitButton->OnClick);
}

void DummyTCFConsentWindow::Submit() {
    choice->Submit();
    Hide();
}

}
