#pragma once
#include "state/configs/ConfigMeta.h"

namespace velmora {

class Assets;

/// A place for a data set that is known when the game is built.
struct SpreadsheetInfo {
    ConfigMeta configMeta;
    bool IsDefaultConfig = false;
    void Describe(Fields& f) { f(FIELDS(configMeta, IsDefaultConfig)); }
};

struct RemoteConfigData {
    std::string RemoteConfigKey;   // the remote setting that may name another place
    std::vector<velmora::SpreadsheetInfo> SpreadsheetInfo;
    void Describe(Fields& f) { f(FIELDS(RemoteConfigKey, SpreadsheetInfo)); }
};

/// Every data set that the game loads, and where it may lie. Those that the asset does not speak of lie where their entry says.
class RemoteConfigsSettings {
public:
    RemoteConfigsSettings();

    const OrderedMap<DataSetType, RemoteConfigData>& ConfigDataSet() const { return content.configDataSet; }
    const DataSetType* FindType(std::string_view name) const;
    /// One step of a place's own priority outweighs the order of the sources by so much.
    int PriorityStep() const;

private:
    struct Content {
        OrderedMap<DataSetType, RemoteConfigData> configDataSet;
        void Describe(Fields& f);
    };

    Assets& assets = Inject();
    Content content;
};

}
