/*
 * Shows the stored CCPA choice whenever the toggle is enabled, and writes each later switch
 * straight back to the controller.
 */
#include "people/settings/CCPAPrivacyToggle.h"
#include "engine/ui/ComponentTypes.h"
#include "platform/consent/CCPAController.h"

namespace velmora {

template struct Components<CCPAPrivacyToggle>;

void CCPAPrivacyToggle::OnEnable() {
    SetOn(privacy.IsCCPAPrivacyEnabled());
    Listen<&CCPAPrivacyToggle::OnSwitched>(OnChange);
}

void CCPAPrivacyToggle::OnSwitched(const bool& on) { privacy.SetCCPAPrivacyEnabled(on); }

}
