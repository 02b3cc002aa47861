#pragma once
#include "core/analytics/TechAnalyticsSender.h"
#include "core/files/PersistentDataProvider.h"

namespace velmora {

class FirebaseRemoteConfigsSource;
class INetworkInfoProvider;
struct ConfigErrorTechEvent;
struct ConfigLoadedTechEvent;
struct ConfigSourceTechEvent;

struct ConfigsTechAnalyticsPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "ConfigsTechAnalytics";
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, SerializableParams> configsEventSerializableParamsDict;   // what was told last of each data set
    void Describe(Fields& f) { f(FIELDS(configsEventSerializableParamsDict)); }
};

/// Tells whether the data sets that remote settings name arrive, and when.
class ConfigsTechAnalyticsController : public Object {
public:
    ConfigsTechAnalyticsController();

private:
    void SendSourceTechEvent(const ConfigSourceTechEvent& event);
    void SendConfigLoadedTechEvent(const ConfigLoadedTechEvent& event);
    void SendConfigErrorTechEvent(const ConfigErrorTechEvent& event);
    Task<> TrySendConfigEvent(std::string dataSet, EventParameters parameters);

    TechAnalyticsSender& sender = Inject();
    PersistentDataProvider<ConfigsTechAnalyticsPersistentData>& saved = Inject();
    FirebaseRemoteConfigsSource& source = Inject();   // what comes from elsewhere is not told
    INetworkInfoProvider& network = Inject();
};

}
