#pragma once
#include "engine/task/Task.h"
#include "state/configs/IConfigProvider.h"

namespace velmora {

class ConfigMetaList;
class ContentDownloadController;
class LocationInfosLoader;
class RemoteConfigsSettings;

/// Loads every data set from the best place that has it, then the hotels that these name. What can't be had anywhere
/// is logged and left at its defaults: the game begins all the same.
class ConfigProvider : public Object, public IConfigProvider {
public:
    ConfigProvider();
    const LoadedDataSet& GetActualDataSet(const DataSetType& type) const override;
    const OrderedMap<std::string, LocationInfos>& LocationInfoDict() const override { return locationInfoDict; }
    bool AllConfigsReady() const override { return allConfigsReady; }

private:
    Task<> LoadAllConfigs();
    Task<> LoadDataSet(DataSetType type);
    Task<LoadedDataSet> TryLoadConfig(DataSetType type, ConfigMetaExtended meta);
    Task<> LoadAllLocation();

    RemoteConfigsSettings& settings = Inject();
    ConfigMetaList& metaList = Inject();
    ContentDownloadController& content = Inject();
    LocationInfosLoader& locations = Inject();
    OrderedMap<DataSetType, LoadedDataSet> readyConfigs;
    OrderedMap<std::string, LocationInfos> locationInfoDict;
    bool allConfigsReady = false;
};

}
