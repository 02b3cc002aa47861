/*
 * Decides whether the player must be asked about advertisements, keeps his answer, and says what
 * follows from it. Initialize brings the remote settings, Answer stores the choice in the
 * preferences, and the questions in between combine the two. Updated is called after either has
 * changed.
 */
#include "platform/consent/TcfConsentController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/DeviceInfo.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "platform/consent/AgeGateProvider.h"
#include <algorithm>

namespace velmora {

static const Installer tcfInstaller("TcfInstaller", [](Container& c) { c.Single<TcfConsentController>(); });

// The answers lie on the device under these names; with other names they would no longer be found,
// and the player would be asked again.
static constexpr std::string_view remoteKey = "TCFConsent", answeredKey = "DummyTCFConsentController_HasAcceptedAgreementAtLeasOnce",
                                  grantedKey = "DummyTCFConsentController_ConsentGranted",
                                  personalizedKey = "DummyTCFConsentController_IsPersonalizedAdsAllowed";

/// The European Economic Area, the United Kingdom and Switzerland.
static constexpr std::string_view countriesWithTheRule[] = {"AT", "BE", "BG", "CH", "CY", "CZ", "DE", "DK", "EE", "ES", "FI",
                                                            "FR", "GB", "GR", "HR", "HU", "IE", "IS", "IT", "LI", "LT", "LU",
                                                            "LV", "MT", "NL", "NO", "PL", "PT", "RO", "SE", "SI", "SK"};

void TcfConsentRemoteData::Describe(Fields& f) { f(FIELDS(Enabled, EnableNonPersonalizedADS)); }

Task<> TcfConsentController::Initialize() {
    if (isReady) co_return;
    TcfConsentRemoteData said;
    // Parsed into a local first, so an unreadable setting leaves remoteData as it was.
    if (TryParse(co_await remoteSettings.GetStringAsync(std::string(remoteKey)), said)) remoteData = said;
    // The switchboard has the last word: a feature it forbids loses whatever the remote setting
    // said.
    if (!switchboard.IsFeatureAllowed(remoteKey)) remoteData = {};
    // Set before Updated, so whoever is called by it already finds the controller ready.
    isReady = true;
    Updated();
}

bool TcfConsentController::IsConsentRequired() const {
    // All three must hold: a supervised player of 15 in Germany is not asked, nor is a grown-up in
    // the US.
    return remoteData.Enabled && ageGate.IsEnable(EnableByAgeGateEnum::TCF) && std::ranges::count(countriesWithTheRule, DeviceCountry());
}

// Looks at whether he has answered, not at what he said, so a no isn't asked about again.
bool TcfConsentController::MustAsk() const { return IsConsentRequired() && !preferences.GetInt(answeredKey); }
bool TcfConsentController::HasGranted() const { return preferences.GetInt(grantedKey); }
bool TcfConsentController::HasGrantedPersonalized() const { return preferences.GetInt(personalizedKey); }

// Where no consent is required a stored no has no effect; where it is required, advertisements
// wait for a yes.
bool TcfConsentController::IsAdsAllowed() const { return !IsConsentRequired() || HasGranted(); }
bool TcfConsentController::IsPersonalizedAdsAllowed() const {
    return !IsConsentRequired() || HasGrantedPersonalized() || remoteData.EnableNonPersonalizedADS;
}

void TcfConsentController::Answer(bool ads, bool personalized) {
    preferences.SetInt(grantedKey, ads);
    preferences.SetInt(personalizedKey, personalized);
    // Set for a no as well, and saved in one go with the answer it belongs to.
    preferences.SetInt(answeredKey, true);
    preferences.Save();
    Updated();
}

}
