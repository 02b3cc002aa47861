/*
 * Offers places for data sets that are named in the remote settings. The constructor starts one
 * asynchronous pass: it fetches the keys, looks up the matching ones for each data set, adds the
 * first usable place and then reports the source as ready. When the downloads have ended, an event
 * tells how long this source took and whether it was ready by then.
 */
#include "state/configs/FirebaseRemoteConfigsSource.h"
#include "core/BuildConfigsSettings.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/events/ConfigEvents.h"
#include "engine/Log.h"
#include "state/configs/RemoteConfigsSettings.h"
#include <algorithm>

namespace velmora {

FirebaseRemoteConfigsSource::FirebaseRemoteConfigsSource() : IConfigMetaSource(MetaSourceType::Remote, "FirebaseRemoteSettings") {
    // The base class is constructed before remoteSettings is injected, so the priority is set
    // here. It must precede the first Add, which works it into the rank of each place.
    SetBasePriority(remoteSettings.SourceBasePriority());
    Listen<EndDownloadRemoteConfigs, &FirebaseRemoteConfigsSource::OnEndDownloadRemoteConfigs>();
    ApplyRemoteSettingsAsync();
}

Task<> FirebaseRemoteConfigsSource::ApplyRemoteSettingsAsync() {
    std::vector<std::string> keys = co_await remoteSettings.GetKeysAsync();
    SetParsing();
    // Stays -1 unless the provider was initialised successfully. The time is that of the keys'
    // arrival, not of SetReady.
    if (remoteSettings.InitStatus() == InitStatus::Success) readyTimeStep = int(Clock::RealNow() * 1000);
    Log::Info("FirebaseRemoteConfigsSource. GetKeysAsync complete. remoteSettingsProvider.InitStatus: {0} keysCount: {1}",
              remoteSettings.InitStatus(), keys.size());
    for (const auto& [type, data] : settings.ConfigDataSet()) {
        for (const std::string& key : FindKeys(keys, data.RemoteConfigKey)) {
            const std::string json = co_await remoteSettings.GetStringAsync(key);
            // A blank or unreadable setting does not end the search: the next, less exact key gets
            // its turn. The first that parses wins.
            if (json.find_first_not_of(" \t\r\n") == json.npos) continue;
            std::optional<ConfigMeta> meta = ParseJsonToConfigMeta(json, key + ". ");
            if (!meta) continue;
            Add(type, *meta);
            break;
        }
    }
    // Has to follow the last Add, since listeners take the set of places as complete. It is
    // reached without any matching key too.
    SetReady();
}

/// Those that speak of this data set, and the one that is most exactly for this build first.
std::vector<std::string> FirebaseRemoteConfigsSource::FindKeys(const std::vector<std::string>& keys, const std::string& name) const {
    // For version 1.2.3 and the name "Boosters" the order is Boosters_standalone_1_2_3,
    // Boosters_1_2_3, Boosters_standalone, Boosters. Letter case is ignored.
    std::string version = "_" + build.applicationVersion;
    std::ranges::replace(version, '.', '_');
    std::vector<std::string> found;
    if (name.empty()) return found;
    for (const std::string& variant : {name + "_standalone" + version, name + version, name + "_standalone", name})
        std::ranges::copy_if(keys, std::back_inserter(found),
                             [&](const std::string& key) { return key.size() == variant.size() && ToLower(key) == ToLower(variant); });
    return found;
}

void FirebaseRemoteConfigsSource::OnEndDownloadRemoteConfigs() {
    EventManager::Fire(ConfigSourceTechEvent{.SourceName = SourceName(),
                                             .InitTimeStep = initTimeStep,
                                             .ReadyTimeStep = readyTimeStep,
                                             .BeforeTimeout = SourceStatus() == ConfigMetaSourceStatus::Ready});
}

}
