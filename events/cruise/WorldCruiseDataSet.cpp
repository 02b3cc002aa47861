/*
 * Describes the cruise configuration, finds its entries by id and checks its rules. Lookups of
 * events and random rewards give null for an unknown id, while a reward is always a reference.
 * Check goes through every cruise and throws at the first breach; one set of present ids runs
 * through all of them. The code of the seas builds on these rules, above all on targets that never
 * fall and on blocks numbered by their place.
 */
#include "events/cruise/WorldCruiseDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "state/configs/SettingsEntry.h"
#include <algorithm>
#include <set>

namespace velmora {

static const SettingsEntry<WorldCruiseDataSet> entry("WorldCruiseSettings");

void WorldCruiseEventBlockData::Describe(Fields& f) {
    f(FIELDS(number, duration, rewards, maxScore, ticketId, ticketOfferId, ticketInApp, ticketRewardId, discountTicketOfferDelay,
             discountTicketOfferId, discountTicketInApp, discountTicketRewardId, pastTicketOfferId, pastTicketInApp, pastTicketRewardId,
             pastTicketRandomRewardId));
}

void WorldCruiseDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(modelConfig, launchConditions));
}

const WorldCruiseEventInfo* WorldCruiseModelConfig::FindEvent(std::string_view settingId) const {
    return FindBy(eventDatas, settingId, &WorldCruiseEventInfo::settingId);
}

const CashData& WorldCruiseModelConfig::GetReward(std::string_view id) const {
    // Static, because the answer is a reference that must outlive the call. Callers tell a missing
    // reward by IsEmpty().
    static const CashData none;
    const auto* found = FindBy(rewards, id, &CashData::CashId);
    if (found) return *found;
    Log::Error("Reward not found: {0};", id);
    return none;
}

// Null is no error here, unlike in GetReward: a present need not have anything drawn besides.
const RandomRewardConfig* WorldCruiseModelConfig::FindRandomReward(std::string_view id) const {
    return FindBy(randomRewards, id, &RandomRewardConfig::id);
}

// What the data must keep to

static void CheckBlock(const WorldCruiseModelConfig& config, const WorldCruiseEventBlockData& block, std::set<std::string>& ids) {
    auto refuse = [&](std::string_view why) { throw std::runtime_error(Format("block {0} of a cruise {1}", block.number, why)); };
    if (block.duration <= 0 || block.rewards.empty()) refuse("has no time or no presents");
    // Starting at 0 refuses negative targets. Equal ones pass, as they share a buoy: 10, 10, 20 is
    // fine, 20, 10 is not.
    int target = 0;
    for (const WorldCruiseBlockRewardData& present : block.rewards) {
        if (!ids.insert(present.id).second) refuse("has a second present " + present.id);
        if (present.targetScore < target) refuse("has targets that do not rise");
        target = present.targetScore;
        if (config.GetReward(present.rewardId).IsEmpty()) refuse("gives nothing as " + present.id);
    }
    // The loop leaves the highest target here. Were maxScore lower, the clamped score could never
    // reach the last present.
    if (target != block.maxScore) refuse("does not end at its last present");
    // Each of the three ways to buy must bring exactly one ticket.
    for (const std::string& ticket : {block.ticketRewardId, block.discountTicketRewardId, block.pastTicketRewardId})
        if (config.GetReward(ticket).GetItemAmount(block.ticketId) != 1) refuse("sells " + ticket + " without its ticket");
}

void WorldCruiseDataSet::Check() const {
    std::set<std::string> ids;
    for (const WorldCruiseEventInfo& cruise : modelConfig.eventDatas) {
        if (modelConfig.GetReward(cruise.rewardId).IsEmpty())
            throw std::runtime_error("all tickets of " + cruise.settingId + " together bring nothing");
        for (std::size_t i = 0; i < cruise.blocks.size(); ++i) {
            // Blocks are fetched by index but saved and shown by number, so the two must be the
            // same.
            if (cruise.blocks[i].number != int(i)) throw std::runtime_error("the blocks of " + cruise.settingId + " are not in order");
            CheckBlock(modelConfig, cruise.blocks[i], ids);
        }
    }
}

}
