#pragma once
#include "state/configs/ConfigMeta.h"

namespace velmora {

/// A place for a data set that is known when the game is built.
struct SpreadsheetInfo {
    ConfigMeta configMeta;
    bool IsDefaultConfig = false;
    void Describe(Fields& f) { f(FIELDS(configMeta, IsDefaultConfig)); }
};

struct RemoteConfigData {
    std::string RemoteConfigKey;   // the remote setting that may name another place
    std::vector<SpreadsheetInfo> SpreadsheetInfo;
    void Describe(Fields& f) { f(FIELDS(RemoteConfigKey, SpreadsheetInfo)); }
};

/// Every data set that the game loads, and where it may lie. Those that the asset does not speak of lie where their entry says.
class RemoteConfigsSettings {
public:
    RemoteConfigsSettings();
    explicit RemoteConfigsSettings(std::string_view json);

    const OrderedMap<DataSetType, RemoteConfigData>& ConfigDataSet() const { return configDataSet; }
    const DataSetType* FindType(std::string_view name) const;
    /// By so much does one step of a place's own priority outweigh the order of the sources.
    int PriorityStep() const;

private:
    OrderedMap<DataSetType, RemoteConfigData> configDataSet;
};

}
