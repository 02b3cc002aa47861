#pragma once
#include "meta/rewards/RandomRewardProvider.h"
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

ENUM(WorldCruiseBlockRewardType, None, Free, Paid, Ads);

/// A present of a block. Ads are for ticket holders, or cost one.
struct WorldCruiseBlockRewardData {
    std::string id;        // no two presents of the file share one
    int targetScore = 0;   // the block's score that reaches it
    int milestone = 0;     // the number of its buoy, from 0
    WorldCruiseBlockRewardType blockRewardType{};
    std::string rewardId;
    std::string randomRewardId;   // what is drawn besides; empty: nothing
    void Describe(Fields& f) { f(FIELDS(id, targetScore, milestone, blockRewardType, rewardId, randomRewardId)); }
};

/// A leg of the cruise: a sea with a road of buoys, and a ticket that is sold in three ways.
struct WorldCruiseEventBlockData {
    int number = 0;              // its place in the cruise, from 0
    std::int64_t duration = 0;   // seconds
    std::vector<WorldCruiseBlockRewardData> rewards;
    int maxScore = 0;
    std::string ticketId;                                        // an item
    std::string ticketOfferId, ticketRewardId;                   // while it sails
    std::string discountTicketOfferId, discountTicketRewardId;   // so many seconds later
    std::string pastTicketOfferId, pastTicketRewardId;           // when it is over
    std::string pastTicketRandomRewardId;
    CashData ticketInApp, discountTicketInApp, pastTicketInApp;   // their prices
    std::int64_t discountTicketOfferDelay = 0;
    void Describe(Fields& f);
};

struct WorldCruiseEventInfo {
    std::string settingId;   // as the schedule names it
    std::vector<WorldCruiseEventBlockData> blocks;
    std::string rewardId;   // for all tickets together
    void Describe(Fields& f) { f(FIELDS(settingId, blocks, rewardId)); }
};

struct WorldCruiseModelConfig {
    std::vector<RandomRewardConfig> randomRewards;
    std::vector<WorldCruiseEventInfo> eventDatas;
    std::vector<CashData> rewards;   // by their CashId

    const WorldCruiseEventInfo* FindEvent(std::string_view settingId) const;
    const CashData& GetReward(std::string_view id) const;   // empty and an error in the log for one that is not there
    const RandomRewardConfig* FindRandomReward(std::string_view id) const;
    void Describe(Fields& f) { f(FIELDS(randomRewards, eventDatas, rewards)); }
};

struct WorldCruiseDataSet : ConfigDataSet {
    WorldCruiseModelConfig modelConfig;
    ConditionContainers launchConditions;   // for a new cruise
    void Describe(Fields& f);
    /// Refuses what would sell a ticket that opens nothing, or lead past a present.
    void Check() const;
};

}
