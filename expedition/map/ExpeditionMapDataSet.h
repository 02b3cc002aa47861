#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"
#include <algorithm>

namespace velmora {

struct ExpeditionMapGeneralData {
    bool needClearEventsQueueAfterEnable = false;   // with the map all islands begin anew
    void Describe(Fields& f) { f(FIELDS(needClearEventsQueueAfterEnable)); }
};

/// What an island's announcement and the chest on the map promise.
struct ExpeditionMapEntry {
    std::string eventId;
    CashData announceReward, tooltipReward;
    std::string bonusHotel;   // which its keys open
    void Describe(Fields& f) { f(FIELDS(eventId, announceReward, tooltipReward, bonusHotel)); }
};

struct ExpeditionMapDataSet : ConfigDataSet {
    ExpeditionMapGeneralData generalData;
    std::vector<ExpeditionMapEntry> dataList;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(generalData, dataList));
    }
    const ExpeditionMapEntry* Find(std::string_view eventId) const {
        const auto found = std::ranges::find(dataList, eventId, &ExpeditionMapEntry::eventId);
        return found == dataList.end() ? nullptr : &*found;
    }
};

}
