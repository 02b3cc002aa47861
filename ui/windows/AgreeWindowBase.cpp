/*
 * Listens to each agree button whenever the window is enabled, and hides the window on a click
 * unless a derived class overrides the answer.
 */
#include "ui/windows/AgreeWindowBase.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"

namespace velmora {

void AgreeWindowBase::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(agreeButtons));
}

void AgreeWindowBase::OnEnable() {
    for (const Ref<Button>& button : agreeButtons) Listen<&AgreeWindowBase::OnAgreeButtonClick>(button->OnClick);
}

void AgreeWindowBase::OnAgreeButtonClick() { Hide(); }

}
