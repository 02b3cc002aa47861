/*
 * Holds the configured faces as settings, merges in the entries of another data set by Name and
 * finds one by that same key.
 */
#include "people/profile/IconConfigDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<IconConfigDataSet> settings("IconProfileSettings");

void IconConfigDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(iconProfileMetaDatas));
}

// A data set for which the type check gives null changes nothing here.
void IconConfigDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    if (auto* variant = MergeUtils::CheckConfigType<IconConfigDataSet>(other))
        MergeUtils::MergeWithOverriding(iconProfileMetaDatas, variant->iconProfileMetaDatas, &IconProfileData::Name);
}

const IconProfileData* IconConfigDataSet::Find(std::string_view name) const {
    return FindBy(iconProfileMetaDatas, name, &IconProfileData::Name);
}

}
