#pragma once
#include "core/utils/EnumerableExtensions.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"
#include <algorithm>

namespace velmora {

/// What an island's announcement and the chest on the map promise.
struct ExpeditionMapEntry {
    std::string eventId;
    CashData announceReward, tooltipReward;
    std::string bonusHotel;   // which its keys open
    void Describe(Fields& f) { f(FIELDS(eventId, announceReward, tooltipReward, bonusHotel)); }
};

struct ExpeditionMapDataSet : ConfigDataSet {
    std::vector<ExpeditionMapEntry> dataList;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(dataList));
    }
    const ExpeditionMapEntry* Find(std::string_view eventId) const { return FindBy(dataList, eventId, &ExpeditionMapEntry::eventId); }
};

}
