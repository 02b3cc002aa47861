#pragma once
#include "meta/rewards/RewardTrack.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ConfigFilter.h"

namespace velmora {

struct ShoppingMarathonMilestoneData {
    int Milestone = 0;
    int NumberOfPurchases = 0;   // since the milestone before
    std::string RewardId;
    void Describe(Fields& f);
};

struct ShoppingMarathonTierData {
    int tier = 0;
    std::vector<ShoppingMarathonMilestoneData> milestones;
    void Describe(Fields& f);
};

struct ShoppingMarathonSettingData {
    std::string SettingId;   // as the schedule names it
    std::vector<ShoppingMarathonTierData> tiers;
    void Describe(Fields& f);
};

/// Whom a tier is for. Rule and tier belong together by their place in the list.
struct ShoppingMarathonTierSettings {
    int Tier = 0;
    ConfigFilter Filter;
    void Describe(Fields& f);
};

/// How far the courier has to run, and what waits beside the road.
struct ShoppingMarathonDataSet : ConfigDataSet {
    std::vector<ShoppingMarathonSettingData> settings;
    std::vector<ShoppingMarathonTierSettings> tierSettings;
    std::vector<CashData> rewards;   // by CashId

    /// The last mark has the final reward, beside that of its milestone.
    std::vector<TrackMark> Marks(std::string_view settingId, int tier) const;
    static std::string FinalRewardId(std::string_view settingId, int tier);
    void Describe(Fields& f);
    void Check() const;   // refuses a rule without a tier, a tier without milestones, and one that costs no purchase

private:
    CashData Reward(std::string_view id) const;
};

}
