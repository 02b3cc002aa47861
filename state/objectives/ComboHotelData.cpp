/*
 * Finds the combo packs of a level through two pairs of parallel lists: phase and level lead to a
 * level record, and its pack ids lead to the packs, which are returned as copies.
 */
#include "state/objectives/ComboHotelData.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

/// The record that stands where its id stands in the other list.
template <class T> static const T* Find(const std::vector<std::string>& ids, const std::vector<T>& records, std::string_view id) {
    const auto place = std::size_t(std::ranges::find(ids, id) - ids.begin());
    // An unknown id gets the place ids.size(). The second test covers a list of records that is
    // shorter than its ids.
    return place < ids.size() && place < records.size() ? &records[place] : nullptr;
}

std::vector<ComboPack> ComboHotelData::GetComboPacks(std::string_view phase, int level) const {
    const ComboLevelData* found = Find(comboLevelsIds, comboLevels, Format("{0}_{1}", phase, level));
    if (!found) found = Find(comboLevelsIds, comboLevels, Format("{0}_{1}", DefaultKeyName, level));
    std::vector<ComboPack> packs;
    if (!found) return packs;
    for (const std::string& id : found->packIds) {
        const ComboPack* pack = Find(comboPackIds, comboPacks, id);
        // A pack without thresholds is logged and left out just like an unknown one.
        if (pack && !pack->thresholds.empty()) packs.push_back(*pack);
        else Log::Error("Level {0} has no such combo pack: {1}", level, id);
    }
    return packs;
}

}
