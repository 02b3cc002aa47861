/*
 * Runs the loading as a chain of coroutines that the constructor starts. It waits for the places
 * to be known, loads the data sets of the settings together, then the locations that their lists
 * name, and at last sets the ready flag and fires the event. LoadDataSet tries the places in the
 * order of the ConfigMetaList until one gives a data set, and makes a default one if none does.
 */
#include "state/configs/ConfigProvider.h"
#include "core/EventManager.h"
#include "core/events/ConfigEvents.h"
#include "engine/Log.h"
#include "engine/task/TaskGroup.h"
#include "state/configs/ConfigMetaList.h"
#include "state/configs/ContentDownloadController.h"
#include "state/configs/LocationInfosLoader.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/configs/RemoteConfigsSettings.h"

namespace velmora {

static constexpr double RemoteConfigsTimeout = 2;

// The task isn't awaited: AllConfigsReady tells when it has ended.
ConfigProvider::ConfigProvider() { LoadAllConfigs(); }

// A type that the settings don't list throws too, however late it is asked for.
const LoadedDataSet& ConfigProvider::GetActualDataSet(const DataSetType& type) const {
    if (const LoadedDataSet* ready = readyConfigs.Find(type)) return *ready;
    throw std::logic_error(Format("{0} is asked for before it has loaded", type.name));
}

Task<> ConfigProvider::LoadAllConfigs() {
    Log::Info("ConfigsProvider. Waiting for meta loading timeout. realtimeSinceStartup: {0}", Clock::RealNow());
    co_await Until([this, end = Clock::Now() + RemoteConfigsTimeout] { return metaList.IsComplete() || Clock::Now() >= end; });
    if (!metaList.IsComplete()) {
        Log::Info("ConfigsProvider. Meta loading timeout finished.");
        // A source that has begun to parse is waited for beyond the timeout; one that hasn't is
        // left behind.
        co_await metaList.WaitMetaParsing();
        Log::Info("ConfigsProvider. Meta parsing finished.");
    }

    Log::Info("ConfigsProvider. All metas ready. Starting to load all configs.");
    co_await content.PreloadAddressableRemoteConfigs();
    std::vector<AnyTask> loads;
    for (const auto& [type, data] : settings.ConfigDataSet()) loads.push_back(LoadDataSet(type));
    Log::Info("ConfigsProvider. All configs loading requested.");
    co_await AllOf(loads);

    Log::Info("ConfigsProvider. Main configs ready.");
    // Must follow AllOf, since GetActualDataSet throws for a type that hasn't loaded.
    co_await LoadAllLocation();
    Log::Info("ConfigsProvider. All configs ready. realtimeSinceStartup: {0}", Clock::RealNow());
    // Set before the event, so that its listeners find AllConfigsReady true.
    allConfigsReady = true;
    EventManager::Fire(EndDownloadRemoteConfigs{});
}

Task<> ConfigProvider::LoadDataSet(DataSetType type) {
    // A source that reports late adds to the places while one of them loads.
    for (std::size_t i = 0; i < metaList.MetaDict().Get(type).size(); ++i) {
        // The place is passed as a copy, because the vector may move its elements while the load
        // is suspended.
        LoadedDataSet loaded = co_await TryLoadConfig(type, metaList.MetaDict().Get(type)[i]);
        if (!loaded.dataSet) continue;
        readyConfigs[type] = loaded;
        co_return;
    }
    Log::Error("[FatalProblem]. Couldn't load any config for the '{0}'. Its defaults are used.", type.name);
    // The meta stays null, which tells defaults from a loaded data set.
    readyConfigs[type] = {type.make()};
}

Task<LoadedDataSet> ConfigProvider::TryLoadConfig(DataSetType type, ConfigMetaExtended meta) {
    std::string key(type.name);
    // A link of mere whitespace counts as empty. The empty result sends LoadDataSet to the next
    // place.
    if (meta.Link.find_first_not_of(" \t\r\n") == std::string::npos) {
        Log::Error("[ConfigProvider] Config '{0}' has empty link: {1}", type.name, ToJson(meta));
        EventManager::Fire(ConfigErrorTechEvent{key, meta, ConfigErrorCode::EmptyLink});
        co_return {};
    }
    LoadedConfig loaded = co_await content.LoadConfig(meta, type);
    if (loaded.dataSet) {
        EventManager::Fire(ConfigLoadedTechEvent{key, meta, int(Clock::RealNow() * 1000), loaded.fromCache});
        co_return {loaded.dataSet, std::make_shared<ConfigMetaExtended>(meta)};
    }
    EventManager::Fire(ConfigErrorTechEvent{key, meta, ConfigErrorCode::LoadFailed, loaded.errorMsg});
    Log::Warning("[PossibleProblem]. {0}. Can't load config by link:'{1}'. Will try to load config from next priority ConfigMeta.",
                 type.name, meta.Link);
    co_return {};
}

Task<> ConfigProvider::LoadAllLocation() {
    Log::Info("ConfigsProvider. Location configs loading started.");
    // The cast gives null for data sets that are no lists of locations. Lists load one after
    // another, and a later one with the same Id replaces the earlier.
    for (const auto& [type, data] : settings.ConfigDataSet())
        if (auto* list = dynamic_cast<LocationsListDataSetBase*>(GetActualDataSet(type).dataSet.get()))
            locationInfoDict[std::string(list->Id())] = co_await locations.LoadAllLocation(list->locationsMainDataList);
    Log::Info("ConfigsProvider. Location configs loading finished.");
}

}
