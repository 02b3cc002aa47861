#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// One look of a room. The first costs nothing, and is what the player finds.
struct InteriorStateData {
    std::string id;
    int index = 0;
    CashData price;
    std::vector<std::string> requiredStateIds;   // of other rooms, which must have come so far
    void Describe(Fields& f) { f(FIELDS(id, index, price, requiredStateIds)); }
};

struct InteriorData {
    std::string id;
    std::vector<InteriorStateData> states;   // by their index
    void Describe(Fields& f) { f(FIELDS(id, states)); }
    void Check();
    const InteriorStateData* Find(std::string_view state) const;
};

/// A present for so many new looks.
struct DesignMilestoneData {
    int index = 0, upgradesCount = 0;
    CashData reward;
    void Describe(Fields& f) { f(FIELDS(index, upgradesCount, reward)); }
};

/// The rooms of a hotel that its guests' smiles make new.
struct HotelDesignInfo {
    std::string hotelId;
    std::vector<InteriorData> interiors;
    std::vector<DesignMilestoneData> milestones;   // by their count
    void Describe(Fields& f) { f(FIELDS(hotelId, interiors, milestones)); }
    void Check();
};

class HotelDesignDataSet : public ConfigDataSet {
public:
    std::vector<HotelDesignInfo> hotels;
    void Describe(Fields& f);
};

}
