#pragma once
#include "engine/task/Task.h"
#include "state/configs/IConfigMetaSource.h"

namespace velmora {

class IRemoteSettingsProvider;

/// Places that remote settings name: the setting "Boosters" may hold {"Link": "https://…", "Priority": 2} for BoostersDataSet.
class FirebaseRemoteConfigsSource : public IConfigMetaSource {
public:
    FirebaseRemoteConfigsSource();

private:
    Task<> ApplyRemoteSettingsAsync();
    const DataSetType* GetConfigFromRemoteKey(std::string_view key) const;
    void OnEndDownloadRemoteConfigs();

    IRemoteSettingsProvider& remoteSettings = Inject();
    int initTimeStep = int(Clock::RealNow() * 1000);
    int readyTimeStep = -1;
};

}
