#pragma once
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What a pack of boosters costs.
struct BoosterInfo {
    CashData Price;
    int PackAmount = 0;
};

/// The packs of boosters that are sold, and which buffs never end.
class BoostersDataSet : public ConfigDataSet {
public:
    const OrderedMap<BoosterName, BoosterInfo>& Boosters() const { return boosters; }
    /// Whoever is given it has it for good.
    bool IsBuffInfinite(BuffName buff) const;

    void Describe(Fields& f);
    /// Refuses a pack of an unknown booster, a second one of the same, and one without a price.
    void Check();

private:
    struct SheetBoosterData {
        std::string Name, PriceId;
        int PackAmount = 0;
        void Describe(Fields& f) { f(FIELDS(Name, PriceId, PackAmount)); }
    };

    std::vector<SheetBoosterData> sheetBoostersDataList;
    std::vector<CashData> sheetBoostersPricesDataList;
    std::vector<BuffName> infiniteBuffsList;
    OrderedMap<BoosterName, BoosterInfo> boosters;
};

}
