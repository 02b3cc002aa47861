/*
 * Turns JSON text into a data set. Text with a filled "Groups" list goes through ReadVariant, for
 * the nameless variant and for the group's, and the second is merged into the first; other text is
 * read directly as the data set. When neither variant can be had, an exception tells so.
 */
#include "state/configs/ConfigDataSet.h"
#include "engine/Log.h"
#include "engine/record/Json.h"

namespace velmora {

ConfigVersion ConfigDataSet::Version() const {
    velmora::ConfigVersion version;
    // The result is dropped: text that is no date leaves the version at its default.
    version.LoadFromString(configVersion);
    return version;
}

/// The variant that the pack holds for a group; nothing when there is none that can be read.
static DataSetRef ReadVariant(Json pack, const DataSetType& type, std::string_view group, UnknownFields unknown) {
    for (Json variant : pack) {
        // Names are compared exactly, and the first match decides: a second "B" is not looked at,
        // even if the first can't be read.
        if (variant["Group"].GetText() != group) continue;
        try {
            JsonDocument document(std::string(variant["DataSetJson"].GetText()));
            return type.fromJson(document.Root(), unknown);
        } catch (const std::exception& error) {
            Log::Error("The variant \"{0}\" of {1} can't be read: {2}", group, type.name, error.what());
            return nullptr;
        }
    }
    return nullptr;
}

DataSetRef ParseJsonToDataSet(std::string json, const DataSetType& type, std::string_view group, bool isFromServer, UnknownFields unknown) {
    JsonDocument document(std::move(json));
    Json pack = document.Root()["Groups"];
    if (!pack.IsList() || pack.begin() == pack.end()) {
        if (isFromServer && !type.isMeantBy(document.Root())) throw std::runtime_error("it has none of the fields");
        return type.fromJson(document.Root(), unknown);
    }

    DataSetRef common = ReadVariant(pack, type, "", unknown), special = group.empty() ? nullptr : ReadVariant(pack, type, group, unknown);
    if (common && special) common->MergeWithOverriding(*special);
    // An unreadable variant counts as a missing one, so the other still serves alone.
    if (!common && !special) throw std::runtime_error(Format("there is no variant for the group \"{0}\"", group));
    return common ? common : special;
}

}
