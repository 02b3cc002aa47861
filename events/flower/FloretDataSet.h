#pragma once
#include "meta/rewards/RewardTrack.h"
#include "meta/schedule/LiveEventActivities.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

struct MilestoneRewardConfig {
    CashData reward;   // may be empty
    void Describe(Fields& f) { f(FIELDS(reward)); }
};

struct GrowthPointConfig {
    MilestoneRewardConfig reward;
    int targetTotalScore = 0;   // rises along the whole track
    void Describe(Fields& f) { f(FIELDS(reward, targetTotalScore)); }
};

struct MilestoneConfig {
    std::vector<GrowthPointConfig> growPoints;
    void Describe(Fields& f) { f(FIELDS(growPoints)); }
};

/// The track of those who win so many levels a day.
struct MilestonesGroupConfig {
    int winsRequirement = 0;
    std::vector<MilestoneConfig> milestones;
    void Describe(Fields& f) { f(FIELDS(winsRequirement, milestones)); }

    std::vector<TrackMark> Marks() const;
};

struct GroupsPack {
    std::string settingId;                       // as the schedule names it
    std::vector<MilestonesGroupConfig> groups;   // the more wins, the later
    void Describe(Fields& f) { f(FIELDS(settingId, groups)); }

    /// The last whose requirement is met, or else the first.
    const MilestonesGroupConfig& FindMilestoneGroup(int wins) const;
};

struct TrackModelConfig {
    std::vector<GroupsPack> groupsPacks;
    void Describe(Fields& f) { f(FIELDS(groupsPacks)); }
};

/// The tracks of the flower, and how it reminds of itself.
struct FloretDataSet : ConfigDataSet {
    TrackModelConfig modelConfig;
    SoonEndActivityConfig soonEndActivityConfig;

    const GroupsPack* FindGroupsConfig(std::string_view settingId) const;
    void Describe(Fields& f);
    void Check() const;   // refuses a pack, a group or a milestone with nothing in it, and targets that do not rise
};

}
