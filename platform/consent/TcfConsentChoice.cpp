/*
 * Links the two toggles about advertisements and hands the answer to the TcfConsentController.
 * Whether the preferences panel is open decides what Submit sends, so ShowDetails does more than
 * change the view.
 */
#include "platform/consent/TcfConsentChoice.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Toggle.h"
#include "platform/consent/TcfConsentController.h"

namespace velmora {

template struct Components<TcfConsentChoice>;

void TcfConsentChoice::Describe(Fields& f) { f(FIELDS(notice, preferences, detailsButton, goalCookiesView, goalPersonalizedAdsView)); }

void TcfConsentChoice::OnCreate() {
    Listen<&TcfConsentChoice::ShowDetails>(detailsButton->OnClick);
    Listen<&TcfConsentChoice::OnAdsSwitched>(goalCookiesView->OnChange);
    Listen<&TcfConsentChoice::OnPersonalizedSwitched>(goalPersonalizedAdsView->OnChange);
}

/// Without advertisements none can suit the player.
void TcfConsentChoice::OnAdsSwitched(const bool& on) {
    // Together with the handler below this rules out personalized advertisements without
    // advertisements. They don't chase each other: switching off triggers nothing in the other
    // one.
    if (!on) goalPersonalizedAdsView->SetOn(false);
}
void TcfConsentChoice::OnPersonalizedSwitched(const bool& on) {
    if (on) goalCookiesView->SetOn(true);
}

void TcfConsentChoice::ShowDetails() {
    // Shows the stored answers, so a player who comes back starts from what he chose before.
    goalCookiesView->SetOn(consent.HasGranted());
    goalPersonalizedAdsView->SetOn(consent.HasGrantedPersonalized());
    notice->SetActive(false);
    preferences->SetActive(true);
}

void TcfConsentChoice::Submit() {
    const bool hasChosen = preferences->IsActive();
    // With the panel closed both values are true; with it open the toggles count.
    consent.Answer(!hasChosen || goalCookiesView->IsOn(), !hasChosen || goalPersonalizedAdsView->IsOn());
}

}
