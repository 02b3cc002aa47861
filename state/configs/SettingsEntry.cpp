/*
 * Keeps the list of all settings entries, sorted by settings name as each one registers itself.
 */
#include "state/configs/SettingsEntry.h"
#include <algorithm>

namespace velmora {

static std::vector<const AnySettingsEntry*>& Entries() {
    // Made on first use, so it exists for static entries in whatever order their sources are
    // initialised.
    static std::vector<const AnySettingsEntry*> entries;
    return entries;
}

AnySettingsEntry::AnySettingsEntry(const DataSetType& type, std::string_view settingsName, void (*bind)(Container&))
    : type(type), settingsName(settingsName), bind(bind) {
    auto place = std::ranges::upper_bound(Entries(), settingsName, {}, &AnySettingsEntry::settingsName);
    Entries().insert(place, this);
}

const std::vector<const AnySettingsEntry*>& AnySettingsEntry::All() { return Entries(); }

}
