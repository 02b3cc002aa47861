#include "state/configs/FirebaseRemoteConfigsSource.h"
#include "core/EventManager.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/events/ConfigEvents.h"
#include "engine/Log.h"
#include "state/configs/RemoteConfigsSettings.h"

namespace velmora {

FirebaseRemoteConfigsSource::FirebaseRemoteConfigsSource() : IConfigMetaSource(MetaSourceType::Remote, "FirebaseRemoteSettings") {
    SetBasePriority(remoteSettings.SourceBasePriority());
    Listen<EndDownloadRemoteConfigs, &FirebaseRemoteConfigsSource::OnEndDownloadRemoteConfigs>();
    ApplyRemoteSettingsAsync();
}

Task<> FirebaseRemoteConfigsSource::ApplyRemoteSettingsAsync() {
    std::vector<std::string> keys = co_await remoteSettings.GetKeysAsync();
    SetParsing();
    if (remoteSettings.InitStatus() == InitStatus::Success) readyTimeStep = int(Clock::RealNow() * 1000);
    Log::Info("FirebaseRemoteConfigsSource. GetKeysAsync complete. remoteSettingsProvider.InitStatus: {0} keysCount: {1}",
              remoteSettings.InitStatus(), keys.size());
    for (const std::string& key : keys) {
        const DataSetType* type = GetConfigFromRemoteKey(key);
        if (!type) continue;
        std::string json = co_await remoteSettings.GetStringAsync(key);
        if (json.find_first_not_of(" \t\r\n") == json.npos) continue;
        if (std::optional<ConfigMeta> meta = ParseJsonToConfigMeta(json, key + ". ")) Add(*type, *meta);
    }
    SetReady();
}

const DataSetType* FirebaseRemoteConfigsSource::GetConfigFromRemoteKey(std::string_view key) const {
    for (const auto& [type, data] : settings.ConfigDataSet())
        if (!key.empty() && ToLower(data.RemoteConfigKey) == ToLower(key)) return &type;
    return nullptr;
}

void FirebaseRemoteConfigsSource::OnEndDownloadRemoteConfigs() {
    EventManager::Fire(ConfigSourceTechEvent{.SourceName = SourceName(),
                                             .InitTimeStep = initTimeStep,
                                             .ReadyTimeStep = readyTimeStep,
                                             .BeforeTimeout = SourceStatus() == ConfigMetaSourceStatus::Ready});
}

}
