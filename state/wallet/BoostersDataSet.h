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

/// What the journal sells for one press.
struct BoosterShopItemData {
    BoosterName booster{};
    CashData price, reward;
    void Describe(Fields& f) { f(FIELDS(booster, price, reward)); }
};

/// A booster that calls a guest, and how many of it the player gets when its level has come.
struct GuestBoosterData {
    BoosterName boosterName{};
    int defaultAmount = 0;
    void Describe(Fields& f) { f(FIELDS(boosterName, defaultAmount)); }
};

/// The packs of boosters that are sold, which buffs never end, and which each hotel has for itself.
class BoostersDataSet : public ConfigDataSet {
public:
    const OrderedMap<BoosterName, BoosterInfo>& Boosters() const { return boosters; }
    const std::vector<BoosterShopItemData>& BoosterShopItemList() const { return boosterShopItemList; }
    const std::vector<GuestBoosterData>& GuestBoosterDataList() const { return guestBoosterDataList; }
    /// Whoever is given it has it for good.
    bool IsBuffInfinite(BuffName buff) const;
    /// It runs only in the hotel that was given it.
    bool IsHotelBuff(BuffName buff) const;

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
    std::vector<BuffName> infiniteBuffsList, hotelBuffsList;
    std::vector<GuestBoosterData> guestBoosterDataList;
    std::vector<BoosterShopItemData> boosterShopItemList;
    OrderedMap<BoosterName, BoosterInfo> boosters;
};

}
