/*
 * Shows the rules with one of three texts and waits for the player, who can accept, open either
 * document in the browser, or quit with the back key. Accepting runs the stored callback but
 * doesn't hide the window, which is left to its owner.
 */
#include "ui/windows/AgreementWindow.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/net/Browser.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

namespace velmora {

void AgreementWindow::Describe(Fields& f) { f(FIELDS(text, termsButton, privacyButton, okButton)); }

void AgreementWindow::OnEnable() {
    Listen<&AgreementWindow::OnOkButton>(okButton->OnClick);
    Listen<&AgreementWindow::OnTermButtonClick>(termsButton->OnClick);
    Listen<&AgreementWindow::OnPrivacyButton>(privacyButton->OnClick);
    Listen<&AgreementWindow::Quit>(pointer.OnBackKey);
}

void AgreementWindow::Show(std::function<void()> onAccepted, bool asUpdate, std::int64_t updateUnixTime) {
    act = std::move(onAccepted);
    // A first agreement takes "Text", an update without a known date "Updated", and one with a
    // date "UpdatedOn", the date being passed in either way.
    const char* term = !asUpdate ? "Text" : updateUnixTime == 0 ? "Updated" : "UpdatedOn";
    text->SetTerm(std::string("Windows/Agreement/") + term,
                  {{"DATE", DateTime::FromUnixSeconds(updateUnixTime).ToText(texts.Get("Timer/Date"))}});
    // An earlier acceptance has switched the button off, so showing the window again has to switch
    // it on.
    okButton->SetInteractable(true);
    SetActive(true);
}

void AgreementWindow::OnOkButton() {
    okButton->SetInteractable(false);
    // The callback is taken out before it runs. It can't run twice, and a new one that it sets
    // through Show() isn't lost.
    if (act) std::exchange(act, {})();
}

void AgreementWindow::OnTermButtonClick() { OpenInBrowser(texts.Get("Links/Terms")); }
void AgreementWindow::OnPrivacyButton() { OpenInBrowser(texts.Get("Links/Privacy")); }
void AgreementWindow::Quit() { application.Quit(); }

}
