/*
 * Turns a setting id and a player's wins into one reward track. FindGroupsConfig picks the pack,
 * FindMilestoneGroup picks the group in it, and Marks flattens that group into targets with their
 * rewards. The group search relies on the rising order and the non-empty packs that Check demands.
 */
#include "events/flower/FloretDataSet.h"
#include "engine/Log.h"
#include <algorithm>
#include <climits>

namespace velmora {

std::vector<TrackMark> MilestonesGroupConfig::Marks() const {
    std::vector<TrackMark> marks;
    // The points of one milestone share its index i, so a mark still tells which milestone it came
    // from.
    for (int i = 0; i < int(milestones.size()); ++i)
        for (const GrowthPointConfig& point : milestones[i].growPoints) marks.push_back({point.targetTotalScore, point.reward.reward, i});
    return marks;
}

const MilestonesGroupConfig& GroupsPack::FindMilestoneGroup(int wins) const {
    const MilestonesGroupConfig* found = &groups.at(0);
    for (const MilestonesGroupConfig& group : groups) {
        // With requirements 0, 5 and 10, 7 wins keep the 5 and stop at the 10. In an unsorted pack
        // this would stop too early.
        if (group.winsRequirement > wins) break;
        found = &group;
    }
    return *found;
}

const GroupsPack* FloretDataSet::FindGroupsConfig(std::string_view settingId) const {
    auto found = std::ranges::find(modelConfig.groupsPacks, settingId, &GroupsPack::settingId);
    // Points into modelConfig, so it holds only while that list is left as it is.
    if (found != modelConfig.groupsPacks.end()) return &*found;
    Log::Error("groupsPack not found, settingId={0};", settingId);
    return nullptr;
}

void FloretDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(modelConfig, soonEndActivityConfig));
}

void FloretDataSet::Check() const {
    for (const GroupsPack& pack : modelConfig.groupsPacks) {
        if (pack.groups.empty()) throw std::runtime_error("Groups pack has to have at least 1 group!");
        int wins = INT_MIN;
        for (const MilestonesGroupConfig& group : pack.groups) {
            // exchange stores the new requirement and returns the one before, so equal neighbours
            // are refused too.
            if (group.winsRequirement <= std::exchange(wins, group.winsRequirement))
                throw std::runtime_error("the groups of " + pack.settingId + " do not rise");
            if (group.milestones.empty()) throw std::runtime_error("There have to be at least one milestone in a group!");
            // Begins anew for each group, whose first target must therefore be at least 1.
            int score = 0;
            for (const MilestoneConfig& milestone : group.milestones) {
                if (milestone.growPoints.empty()) throw std::runtime_error("There have to be at least one point in a milestone!");
                for (const GrowthPointConfig& point : milestone.growPoints)
                    if (point.targetTotalScore <= std::exchange(score, point.targetTotalScore))
                        throw std::runtime_error("the targets of " + pack.settingId + " do not rise");
            }
        }
    }
}

}
