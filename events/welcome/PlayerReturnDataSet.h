#pragma once
#include "messages/ReturnedPlayerType.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// How a kind of player is welcomed. "Ghost" is for whoever stayed away much longer than his kind does.
struct SheetReturnedPlayerData {
    std::string Name;         // a ReturnedPlayerType
    int MissingTime = 1;      // days after which he is missed
    std::string MinLevelId;   // he is one from here on
    std::string BaseRewardId, MainRewardId;

    LevelId FirstLevel() const { return LevelId::TryLoadFromString(MinLevelId); }
    void Describe(Fields& f) { f(FIELDS(Name, MissingTime, MinLevelId, BaseRewardId, MainRewardId)); }
};

struct SheetMainPlayerReturnData {
    int AdditionalMissingTime = 0;   // days more, each time after the first
    void Describe(Fields& f) { f(FIELDS(AdditionalMissingTime)); }
};

/// When somebody counts as away, and what he gets when he comes back.
struct PlayerReturnDataSet : ConfigDataSet {
    SheetMainPlayerReturnData mainData;
    std::vector<SheetReturnedPlayerData> players;
    std::vector<CashData> rewardsList;

    void Describe(Fields& f);
    void Check() const;
    const SheetReturnedPlayerData* Find(ReturnedPlayerType type) const;
    CashData FindReward(const std::string& id) const;
};

}
