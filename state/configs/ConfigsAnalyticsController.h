#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"

namespace velmora {

class AnalyticsController;
class ConfigMetaExtended;
class IConfigProvider;
class IStateProvider;
class RemoteConfigsSettings;
struct ConfigApplied;
struct ConfigMeta;

/// Tells which variant of each data set the player has, and which tests he enters and leaves: when it changes, else once a day.
class ConfigsAnalyticsController : public Object {
public:
    ConfigsAnalyticsController();

private:
    void OnConfigApplied(const ConfigApplied& applied);
    void TellVersion(const ConfigMetaExtended& meta, const ConfigApplied& applied);
    void TellTest(std::string_view event, const ConfigMeta& test);

    IStateProvider& state = Inject();
    RemoteConfigsSettings& settings = Inject();
    Lazy<IConfigProvider> configs = Inject();
    AnalyticsController& analytics = Inject();
};

}
