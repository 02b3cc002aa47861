/*
 * Reads the marathon's configs, refuses those that the model could not run, and turns one tier of
 * a setting into the marks of a track. The configs give purchases per milestone, while Marks gives
 * running totals. Check has to pass first, because Marks takes the last mark without asking
 * whether there is one.
 */
#include "events/marathon/ShoppingMarathonDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

void ShoppingMarathonMilestoneData::Describe(Fields& f) { f(FIELDS(Milestone, NumberOfPurchases, RewardId)); }
void ShoppingMarathonTierData::Describe(Fields& f) { f(FIELDS(tier, milestones)); }
void ShoppingMarathonSettingData::Describe(Fields& f) { f(FIELDS(SettingId, tiers)); }
void ShoppingMarathonTierSettings::Describe(Fields& f) { f(FIELDS(Tier, Filter)); }

void ShoppingMarathonDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(settings, tierSettings, rewards));
}

void ShoppingMarathonDataSet::Check() const {
    for (const ShoppingMarathonSettingData& setting : settings) {
        // The model uses a rule's place in tierSettings as the index into tiers, so each rule
        // needs a tier. Without rules it takes tier 0, so one must exist even then.
        if (setting.tiers.empty() || setting.tiers.size() < tierSettings.size())
            throw std::runtime_error(setting.SettingId + " lacks a tier");
        for (const ShoppingMarathonTierData& tier : setting.tiers) {
            if (tier.milestones.empty()) throw std::runtime_error("a tier of " + setting.SettingId + " has no milestones");
            for (const ShoppingMarathonMilestoneData& milestone : tier.milestones)
                if (milestone.NumberOfPurchases < 1) throw std::runtime_error("a milestone of " + setting.SettingId + " costs nothing");
        }
    }
}

CashData ShoppingMarathonDataSet::Reward(std::string_view id) const {
    const auto* found = FindBy(rewards, id, &CashData::CashId);
    // A reward that is not found is logged and left empty, and the milestone stays on the road.
    if (found) return *found;
    Log::Error("Reward data not found: {0};", id);
    return {};
}

std::vector<TrackMark> ShoppingMarathonDataSet::Marks(std::string_view settingId, int tier) const {
    const auto* setting = FindBy(settings, settingId, &ShoppingMarathonSettingData::SettingId);
    if (!setting) return Log::Error("Setting data not found: {0};", settingId), std::vector<TrackMark>();
    if (tier < 0 || tier >= int(setting->tiers.size())) return Log::Error("Invalid tier: {0};", tier), std::vector<TrackMark>();
    std::vector<TrackMark> marks;
    int purchases = 0;
    for (const ShoppingMarathonMilestoneData& milestone : setting->tiers[tier].milestones) {
        purchases += milestone.NumberOfPurchases;
        // Milestones of 2, 3 and 5 purchases become targets of 2, 5 and 10. The size is read
        // before the mark is added, so the first milestone is number 0.
        marks.push_back({purchases, milestone.RewardId.empty() ? CashData() : Reward(milestone.RewardId), int(marks.size())});
    }
    marks.back().reward.Add(Reward(FinalRewardId(settingId, tier)));
    return marks;
}

std::string ShoppingMarathonDataSet::FinalRewardId(std::string_view settingId, int tier) {
    // Setting "a" and tier 1 give "a_tier1_final_reward". The model also writes this name into the
    // save, so changing it would lose what was taken.
    return Format("{0}_tier{1}_final_reward", settingId, tier);
}

}
