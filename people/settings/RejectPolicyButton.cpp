/*
 * Withdraws the agreement on a click and then redraws from IsAccepted: while it holds, the button
 * can be pressed and `policies` shows; once it is gone, the button rests and `rejected` shows
 * instead.
 */
#include "people/settings/RejectPolicyButton.h"
#include "core/settings/IAgreement.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<RejectPolicyButton>;

void RejectPolicyButton::Describe(Fields& f) {
    Button::Describe(f);
    f(FIELDS(policies, rejected));
}

void RejectPolicyButton::OnCreate() { Listen<&RejectPolicyButton::Reject>(OnClick); }

void RejectPolicyButton::Reject() {
    agreement.RejectPolicy();
    Refresh();
}

void RejectPolicyButton::Refresh() {
    SetInteractable(agreement.IsAccepted());
    policies->SetActive(agreement.IsAccepted());
    rejected->SetActive(!agreement.IsAccepted());
}

}
