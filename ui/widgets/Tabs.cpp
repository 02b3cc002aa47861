/*
 * Keeps the toggles and pages in step with one index. A press or a call goes through Open, which
 * stores the index, updates both lists and then tells the listeners.
 */
#include "ui/widgets/Tabs.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Toggle.h"

namespace velmora {

template struct Components<Tabs>;

void Tabs::Describe(Fields& f) { f(FIELDS(buttons, pages)); }

void Tabs::OnCreate() {
    for (const Ref<Toggle>& button : buttons) Listen<&Tabs::OnPressed>(button->OnClick);
    Show();
}

/// The pressed one is the only one that does not stand as it should.
void Tabs::OnPressed() {
    // The toggle has already flipped itself. With page 0 open, pressing button 2 finds it on and
    // opens 2. Pressing button 0 finds it off and opens 0 again.
    for (int tab = 0; tab < int(buttons.size()); ++tab)
        if (buttons[std::size_t(tab)]->IsOn() != (tab == opened)) return Open(tab);
}

void Tabs::Open(int tab) {
    opened = tab;
    Show();
    OnOpen(tab);
}

void Tabs::Restart(int tab) {
    // Off first, so that Show really switches the page on again.
    pages[std::size_t(tab)]->SetActive(false);
    Open(tab);
}

void Tabs::ShowButton(int tab, bool isShown) {
    buttons[std::size_t(tab)]->SetActive(isShown);
    if (!isShown && tab == opened) Open(0);
}

void Tabs::Show() {
    for (int tab = 0; tab < int(buttons.size()); ++tab) buttons[std::size_t(tab)]->SetOn(tab == opened);
    for (int tab = 0; tab < int(pages.size()); ++tab) pages[std::size_t(tab)]->SetActive(tab == opened);
}

}
