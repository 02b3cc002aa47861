/*
 * Offers the places named in the settings: the default ones for a source of type Default, the
 * others for any other type.
 */
#include "state/configs/SpreadSheetConfigsSource.h"
#include "state/configs/RemoteConfigsSettings.h"

namespace velmora {

SpreadSheetConfigsSource::SpreadSheetConfigsSource(MetaSourceType type, std::string name, int basePriority)
    : IConfigMetaSource(type, std::move(name), basePriority) {
    for (const auto& [dataSet, data] : settings.ConfigDataSet())
        for (const SpreadsheetInfo& info : data.SpreadsheetInfo)
            if (info.IsDefaultConfig == (type == MetaSourceType::Default)) Add(dataSet, info.configMeta);
    // Nothing has to be loaded first.
    SetReady();
}

}
