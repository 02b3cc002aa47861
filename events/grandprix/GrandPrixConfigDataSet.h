#pragma once
#include "messages/BuffName.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "tournaments/local/PersonalRewards.h"

namespace velmora {

/// The numbers of the Grand Prix: tickets, presents, and what its boosters are worth.
struct GrandPrixConfigDataSet : ConfigDataSet {
    std::vector<int> ticketsCooldownSeconds;   // until the next one, by how many there are; the last counts for all beyond
    int rewardManiaLevelStart = 0;
    int rewardManiaCooldownSeconds = 0, rewardManiaDurationSeconds = 0;
    int announcementTimeSpanSeconds = 0;   // before it begins
    int restoreTicketsCount = 0;           // no more than that come back,
    int ticketsIncreaseBuffValue = 0;      // and so many more with each of the two buffs
    std::vector<PersonalRewardsPack> winsRewardsPackVariants;
    PersonalRewardsPack tutorWinsRewardPack;
    LevelId minLevel, maxLevel;
    int overtimeBoosterPowerSeconds = 0, overtimeInfiniteBuffPowerSeconds = 0;
    std::vector<BuffName> buffsListToReset;   // last only as long as the race
    int ticketPriceInCrystals = 0, ticketsAmountForCrystals = 0;

    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
    PersonalRewardManiaConfig Mania() const;
};

}
