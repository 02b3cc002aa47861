#pragma once
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "meta/rewards/ChestItems.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

/// What a code from outside stands for. Amounts are numbers, or "cnt": as many as came with the code.
struct BonusesData {
    std::string Code;     // with the object's id: "blogger/0"
    std::string Window;   // gifts of one name show together
    std::string Title, Body;
    bool FirstLaunch = false;
    LevelId LockedUntilLevelId;
    std::string SetNotLessLevel;   // who has not come so far yet is brought there
    std::string Coin;
    int CoinRegion = -1;   // whose coins, when no level names the hotel
    std::string Crystal;
    std::string WardrobeReward;
    std::string OfferId;   // what this offer gives comes with it
    OrderedMap<BoosterName, std::string> boosters, tokens;
    OrderedMap<BuffName, std::string> buffs;   // in minutes

    void Describe(Fields& f);
};

struct BonusesDataSet : ConfigDataSet {
    std::vector<BonusesData> data;
    OrderedMap<std::string, ChestItemConfig> chestItemDatas;   // for codes such as "I=WelcomeChest"

    const BonusesData* GetBonusesData(std::string_view code) const;
    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
};

}
