#pragma once
#include "engine/task/Task.h"
#include "state/configs/IConfigMetaSource.h"

namespace velmora {

class IRemoteSettingsProvider;
struct BuildConfigsSettings;

/// Places that remote settings name: the setting "Boosters" may hold {"Link": "https://…", "Priority": 2} for BoostersDataSet.
class FirebaseRemoteConfigsSource : public IConfigMetaSource {
public:
    FirebaseRemoteConfigsSource();

private:
    Task<> ApplyRemoteSettingsAsync();
    std::vector<std::string> FindKeys(const std::vector<std::string>& keys, const std::string& name) const;
    void OnEndDownloadRemoteConfigs();

    BuildConfigsSettings& build = Inject();
    IRemoteSettingsProvider& remoteSettings = Inject();
    int initTimeStep = int(Clock::RealNow() * 1000);
    int readyTimeStep = -1;
};

}
