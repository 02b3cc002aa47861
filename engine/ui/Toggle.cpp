/*
 * Holds an on-off state and tells OnChange only when it really changes.
 */
#include "engine/ui/Toggle.h"
#include "engine/record/Fields.h"

namespace velmora {

void Toggle::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(isOn, on, off));
}

void Toggle::SetOn(bool nowOn) {
    if (std::exchange(isOn, nowOn) == nowOn) return;
    Show();
    OnChange(isOn);
}

void Toggle::Click() {
    if (!IsInteractable()) return;
    // Turned over first, so that those who hear the click already see the new state.
    SetOn(!isOn);
    Button::Click();
}

void Toggle::Show() {
    if (on) on->SetActive(isOn);
    if (off) off->SetActive(!isOn);
}

}
