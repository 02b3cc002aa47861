/*
 * Builds the table of data sets and the places where their content may lie. The registered entries
 * give the defaults, and an optional asset is then read over them, so the entries must all be
 * registered before this is constructed.
 */
#include "state/configs/RemoteConfigsSettings.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Assets.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static constexpr const char* SettingsAsset = "Configs/RemoteConfigsSettings";

/// "Boosters" for "BoostersSettings".
static std::string RemoteKeyOf(std::string_view settingsName) {
    // 8 is the length of "Settings"; a name without that ending is its own key.
    if (settingsName.ends_with("Settings")) settingsName.remove_suffix(8);
    return std::string(settingsName);
}

RemoteConfigsSettings::RemoteConfigsSettings() {
    for (const AnySettingsEntry* entry : AnySettingsEntry::All()) {
        SpreadsheetInfo inGame{{.Link = "Configs/" + std::string(entry->type.name), .Priority = 1}, true};
        content.configDataSet[entry->type] = {RemoteKeyOf(entry->settingsName), {inGame}};
    }
    if (!assets.Has(SettingsAsset)) return;
    if (AssetRef file = assets.LoadNow(SettingsAsset)) TryParse(*file, content);
}

void RemoteConfigsSettings::Content::Describe(Fields& f) {
    for (const AnySettingsEntry* entry : AnySettingsEntry::All()) f(entry->settingsName, configDataSet[entry->type]);
}

// The pointer leads into the table and is good for as long as this object lives.
const DataSetType* RemoteConfigsSettings::FindType(std::string_view name) const {
    for (const auto& [type, data] : content.configDataSet)
        if (type.name == name) return &type;
    return nullptr;
}

// Four data sets give a step of 10, thirty give 30.
int RemoteConfigsSettings::PriorityStep() const { return std::max(content.configDataSet.Count(), 10); }

}
