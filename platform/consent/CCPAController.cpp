/*
 * Says whether the right not to have data shared applies on this device, and keeps the player's
 * choice in the preferences.
 */
#include "platform/consent/CCPAController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/events/SettingsEvents.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "platform/consent/AgeGateProvider.h"

namespace velmora {

static const Installer ccpaControllerInstaller("CCPAController", [](Container& c) { c.Single<CCPAController>(); });

static constexpr std::string_view notSharingKey = "CCPA_NotSharing";

// In the US a supervised player from 13 to 17 is not offered the choice.
bool CCPAController::IsCCPAAvailable() const { return DeviceCountry() == "US" && ageGate.IsEnable(EnableByAgeGateEnum::CCPA); }
bool CCPAController::IsCCPAPrivacyEnabled() const { return preferences.GetInt(notSharingKey); }

void CCPAController::SetCCPAPrivacyEnabled(bool notSharing) {
    preferences.SetInt(notSharingKey, notSharing);
    preferences.Save();
    // Fired after the choice is stored, so a listener that asks IsCCPAPrivacyEnabled gets the new
    // answer.
    EventManager::Fire(CCPAPrefrencesChanged{notSharing});
}

}
