/*
 * Turns the name of the player's campaign into a short tag and tells analytics and listeners about
 * it. The constructor, a new name and the test switch lead into ParseAttributionCampaign, which
 * starts a coroutine that waits for the remote settings. The coroutine looks for a configured
 * pattern in the name, lets the remote overrides replace the tag found, and then publishes the
 * result. campaignName is the shared state that tells a waiting coroutine whether its name still
 * counts.
 */
#include "shop/ads/PlayerAttributionInfo.h"
#include "core/IGameServiceController.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "shop/ads/AdInfoDataSet.h"
#include "state/configs/ApplicationConfig.h"
#include <regex>

namespace velmora {

static const Installer adsInstaller("AdsInstaller", [](Container& c) {
    c.Single<AdvertisingPersistentDataProvider>();
    c.Single<PlayerAttributionInfo>();
});

static constexpr const char* CampaignNameTemplate = "velmora_test_TCPI";
static constexpr double RemoteSettingsTimeoutSeconds = 15;

static std::string_view Trim(std::string_view text) {
    // Text of blanks alone finds no first character and gives an empty view; " B2 " has first 1
    // and last 2, so two characters remain.
    const std::size_t first = text.find_first_not_of(" \t\n"), last = text.find_last_not_of(" \t\n");
    return first == text.npos ? std::string_view() : text.substr(first, last - first + 1);
}

// For tag "B2" and "A1 > X9; B2 > Y7" the first record doesn't match and the second gives "Y7".
// The first match wins and its result isn't looked up again; a record without exactly one arrow is
// skipped.
std::string GetCurrentAdsCampaignTag(std::string tag, std::string_view overrides) {
    while (!overrides.empty()) {
        const std::string_view record = overrides.substr(0, overrides.find(';'));
        // The last record may have no semicolon after it, so its size plus one would reach past
        // the end without the min.
        overrides.remove_prefix(std::min(overrides.size(), record.size() + 1));
        const std::size_t arrow = record.find('>');
        if (arrow == record.npos || record.find('>', arrow + 1) != record.npos) continue;
        if (Trim(record.substr(0, arrow)) == tag) return std::string(Trim(record.substr(arrow + 1)));
    }
    return tag;
}

/// The first of the list that stands anywhere in the name.
static std::string FindTag(const std::vector<std::string>& tags, const std::string& name) {
    // The try stands inside the loop, so a broken pattern is logged and the next ones still get
    // their turn.
    for (const std::string& tag : tags) try {
            if (std::regex_search(name, std::regex(tag))) return tag;
        } catch (const std::regex_error&) { Log::Error("[PlayerAttributionInfo] {0} is no pattern for a campaign", tag); }
    return "";
}

PlayerAttributionInfo::PlayerAttributionInfo() { ParseAttributionCampaign(platform.Attribution("campaign")); }

const std::vector<std::string>& PlayerAttributionInfo::CampaignsTags() const { return config.DataSet().availableCampaignsTags; }

void PlayerAttributionInfo::ParseAttributionCampaign(std::string name) {
    campaignName = name.empty() && AutoTagEnabled() ? CampaignNameTemplate : std::move(name);
    Task<> parsing = ParseCampaignTagAsync(campaignName);
    if (ready.IsDone()) ready = parsing;
}

Task<> PlayerAttributionInfo::ParseCampaignTagAsync(std::string name) {
    struct {
        std::string OverridedTag;
        void Describe(Fields& f) { f(FIELDS(OverridedTag)); }
    } ads;
    Task<std::string> setting = remoteSettings.GetStringAsync("Ads");
    // After a timeout OverridedTag stays empty, and the tag found in the name is used unreplaced.
    if (co_await InTime(setting, RemoteSettingsTimeoutSeconds)) TryParse(co_await setting, ads);
    else Log::Warning("[PlayerAttributionInfo] Remote settings timed out after {0}s.", RemoteSettingsTimeoutSeconds);
    if (name != campaignName) co_return;   // another has come meanwhile

    overridedTag = ads.OverridedTag;
    const std::string tag = GetCurrentAdsCampaignTag(name.empty() ? "" : FindTag(CampaignsTags(), name), overridedTag);
    // Compared before the old tag is overwritten; analytics gets the tag each time, listeners only
    // when it differs.
    const bool isNew = tag != currentCampaignTag;
    currentCampaignTag = tag;
    analytics.SetUserProperty("custom_company_tag", tag);
    if (isNew) OnCampaignTagChanged();
}

void PlayerAttributionInfo::SetAutoTagEnabled(bool isOn) {
    // Saved first, because the parsing below reads the switch to decide whether an empty name
    // becomes the test campaign.
    saved.Set(&AdvertisingPersistentDataBase::autoTagTcpiEnabled, isOn);
    ParseAttributionCampaign(platform.Attribution("campaign"));
}

std::string PlayerAttributionInfo::GetDebugInfo() {
    return Format("AutoTagEnabled : {0} \nCampaignName : {1} \nCurrentCampaignTag : {2} \nOverridedTag : {3} \n", AutoTagEnabled(),
                  campaignName, currentCampaignTag, overridedTag);
}

}
