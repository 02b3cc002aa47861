/*
 * Reads the age answer from a file and turns it into what advertisements are allowed.
 * UpdateStateRequest stores status and lower age, and Decide derives the state from these two
 * fields, so they must be set before it runs.
 */
#include "platform/consent/AgeGateProvider.h"
#include "core/Installer.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/record/Opt.h"

namespace velmora {

static const Installer ageGateInstaller("AgeGateInstaller", [](Container& c) { c.Single<AgeGateProvider>(); });

static constexpr int teenager = 13, adult = 18;

namespace {

struct AgeRange {
    PelkAgeRangeLegalStatus UserLegalStatus = PelkAgeRangeLegalStatus::Empty;
    Opt<int> AgeLower;
    void Describe(Fields& f) { f(FIELDS(UserLegalStatus, AgeLower)); }
};

}

void AgeGateProvider::UpdateStateRequest() {
    // Without a file these defaults stay, and the status Empty leads to Personalized.
    AgeRange answer;
    const std::optional<std::string> file = ReadWhole(Folders::Persistent() + "/age_range.json");
    if (file && !TryParse(*file, answer)) {
        // Status and age keep their earlier values here; just the advertisement state changes.
        adsState = AgeGateAdsStateEnum::Personalized;
        return;
    }
    status = answer.UserLegalStatus;
    ageLower = answer.AgeLower;
    adsState = Decide();
    Log::Info("[AgeGateProvider] Initialized state = {0}", adsState);
}

bool AgeGateProvider::IsTeenager() const {
    return status == PelkAgeRangeLegalStatus::Supervised && ageLower && *ageLower >= teenager && *ageLower < adult;
}

// Supervised at 12 or without an age gives Blocked, 13 to 17 NonPersonalized, 18 Personalized. A
// pending or denied approval blocks at any age.
AgeGateAdsStateEnum AgeGateProvider::Decide() const {
    using enum AgeGateAdsStateEnum;
    if (status == PelkAgeRangeLegalStatus::Verified || status == PelkAgeRangeLegalStatus::Empty) return Personalized;
    if (status != PelkAgeRangeLegalStatus::Supervised || !ageLower || *ageLower < teenager) return Blocked;
    return IsTeenager() ? NonPersonalized : Personalized;
}

}
