/*
 * Decides whether the player has to accept the policy, by comparing the version in the game's
 * asset with the one kept in the preferences. The question also fills `version`, which
 * ReportAccepted stores, so it must have finished before an acceptance is reported.
 */
#include "app/local/LocalAgreement.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Assets.h"
#include "engine/file/Preferences.h"
#include "platform/consent/PolicyServer.h"

namespace velmora {

static constexpr std::string_view acceptedKey = "AcceptedAgreement";

namespace {

struct AgreementConfig {
    std::string version = "1";
    std::int64_t date = 0;
    void Describe(Fields& f) { f(FIELDS(version, date)); }
};

}

Task<Agreement> LocalAgreement::ShouldShowAgreementAsync() {
    AgreementConfig policy;
    // Without the asset the policy keeps its defaults, version "1" and date 0.
    if (AssetRef file = co_await assets.Load("Configs/Agreement")) TryParse(*file, policy);
    version = policy.version;
    std::string accepted = preferences.GetText(acceptedKey);
    if (accepted == version && server.IsOutdated()) co_return Agreement{AgreementReason::PublisherUpdate, policy.date};
    if (accepted == version) co_return Agreement{AgreementReason::None, policy.date};
    // Nothing stored gives Initial; "1" stored against a policy of "2" gives VersionUpdate.
    co_return Agreement{accepted.empty() ? AgreementReason::Initial : AgreementReason::VersionUpdate, policy.date};
}

void LocalAgreement::ReportAccepted(bool withAdvertising) {
    preferences.SetText(acceptedKey, version);
    server.Decide(true);
}

void LocalAgreement::RejectPolicy() {
    preferences.Delete(acceptedKey);
    server.Decide(false);
}

bool LocalAgreement::IsAccepted() const { return preferences.Has(acceptedKey); }

}
