#pragma once
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// When holidays are: their names and years.
struct HolidaysScheduleSet : ScheduleDataSet {};

ENUM(HolidayUpgradeType, None, Options, Removable, Additive, Dialogue, Essential);
ENUM(HolidayUpgradeActionType, None, Trash, Plus, Fire, Roller);

/// Something that the player does for the holiday's hall. A dialogue is one too: it is played when its turn has come, and costs nothing.
class HolidayRoomUpgrade {
public:
    std::string UpgradeId;
    std::vector<std::string> Lockers;    // which must be done before
    std::vector<std::string> Variants;   // of which he chooses
    std::string CurrencyId;
    int CurrencyPrice = 0;
    HolidayUpgradeType UpgradeType{};
    std::string DefaultVariant;   // what stands there before
    HolidayUpgradeActionType ActionType{};
    int UpgradePoints = 0;

    void Describe(Fields& f);
};

/// A present for so many points.
struct UpgradeRoomReward {
    int UpgradePoints = 0;
    std::string RewardIdBase;
    void Describe(Fields& f) { f(FIELDS(UpgradePoints, RewardIdBase)); }
};

/// A currency of the holiday, which is an item of that name.
struct HolidayCurrencyData {
    std::string Name;
    int DefaultAmount = 0;   // to begin with
    void Describe(Fields& f) { f(FIELDS(Name, DefaultAmount)); }
};

/// A holiday: what levels bring, what the player does with it, and what he gets for that. Its dates stand in the game's year.
class Holiday {
public:
    std::string HolidayId;   // the settingId of its dates; its texts begin with it
    std::string SceneName;   // its hall
    std::string EventEndRewardId;
    int MinLevelReward = 0, MaxLevelReward = 0;   // toys in a level
    int MinLevelRewardHard = 0, MaxLevelRewardHard = 0;
    std::vector<HolidayCurrencyData> currenciesList;
    std::vector<HolidayRoomUpgrade> upgradesList;
    std::vector<UpgradeRoomReward> upgradeRoomRewards;   // by their points
    std::vector<CashData> rewards;

    const HolidayRoomUpgrade* GetRoomUpgrade(std::string_view id) const;
    const CashData* GetReward(std::string_view cashId) const;
    void Describe(Fields& f);
    /// Refuses what could never be bought, or paid.
    void Check();
};

class HolidaysDataSet : public ConfigDataSet {
public:
    std::vector<Holiday> holidaysData;
    const Holiday* GetHolidayData(std::string_view id) const;
    void MergeWithOverriding(const ConfigDataSet& other) override;
    void Describe(Fields& f);
};

}
