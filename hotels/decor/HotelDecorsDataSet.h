#pragma once
#include "engine/record/Enum.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What it is. Its look is assets/hotels/decor/NAME.json.
ENUM(DecorType, None, Airplane, AirshipChristmas);
/// Which reward of its hotel's levels it multiplies.
ENUM(DecorBonusType, Smiles, Likes, MatchByKeyColor, Feedback, Fuel);

struct DecorBonusModel {
    velmora::DecorBonusType DecorBonusType{};
    int Multiply = 1;
    void Describe(Fields& f);
};

/// Something over the roof of one hotel. Its id is also that of the item.
struct DecorModel {
    std::string Id;
    velmora::DecorType DecorType{};
    std::string HotelId, PriceId;
    DecorBonusModel BonusModel;
    void Describe(Fields& f);
};

class HotelDecorsDataSet : public ConfigDataSet {
public:
    std::vector<DecorModel> decors;
    std::vector<CashData> prices;

    const DecorModel* Find(std::string_view id) const;
    const DecorModel* GetHotelDecor(std::string_view hotel) const;   // the first, if several name it
    const CashData* GetDecorPrice(const DecorModel& decor) const;
    void Describe(Fields& f);
};

}
