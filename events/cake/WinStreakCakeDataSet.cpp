/*
 * Reads the cake's settings and refuses sets that the tier and point calculations could not work
 * with.
 */
#include "events/cake/WinStreakCakeDataSet.h"
#include "state/progress/HotelBranch.h"
#include <algorithm>
#include <stdexcept>
#include <utility>

namespace velmora {

void WinStreakCakeDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(eventDataList));
}

void WinStreakCakeDataSet::Check() const {
    for (const WinStreakCakeEventConfigData& cake : eventDataList) {
        if (cake.milestones.empty()) throw std::runtime_error("the cake " + cake.settingId + " has no tiers");
        int index = 0, points = 0;
        // Numbers must run 1, 2, 3 and targets must rise strictly from above 0. The exchange
        // yields the previous target while storing this one: with 10, 30, 30 the third test is 30
        // <= 30 and throws.
        for (const WinStreakCakeMilestoneConfigData& tier : cake.milestones)
            if (tier.index != ++index || tier.targetPoints <= std::exchange(points, tier.targetPoints))
                throw std::runtime_error("the tiers of " + cake.settingId + " do not rise");
        for (const HotelBranch& branch : HotelBranches())
            if (!branch.isOfEvent && !std::ranges::count(cake.pointSettings, branch.id, &WinStreakCakePointConfigData::branchId))
                throw std::runtime_error("the cake " + cake.settingId + " has no points for " + std::string(branch.id));
    }
}

}
