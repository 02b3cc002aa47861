/*
 * Describes the luna park settings, checks that each road has milestones, pins and a main reward,
 * and finds a road by its settingId.
 */
#include "events/lunapark/LunaParkDataSet.h"
#include "core/utils/EnumerableExtensions.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

void LunaParkDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(eventSettings));
}

// Throws at the first broken rule, so later roads stay unchecked then. An empty eventSettings
// passes. A target of 0 is allowed, while -1 throws.
void LunaParkDataSet::Check() const {
    for (const LunaParkEventConfig& park : eventSettings) {
        if (park.milestones.empty()) throw std::runtime_error("Milestones count have to be greater than 0!");
        if (park.mainRewardFree.IsEmpty()) throw std::runtime_error("The road of " + park.settingId + " has no mainRewardFree");
        for (const LunaParkMilestoneConfig& milestone : park.milestones) {
            if (milestone.pins.empty()) throw std::runtime_error("Pins count have to be greater than 0!");
            for (const LunaParkPinConfig& pin : milestone.pins)
                if (pin.targetTotalScore < 0) throw std::runtime_error("targetTotalScore have to be greater or equals 0!");
        }
    }
}

const LunaParkEventConfig* LunaParkDataSet::FindSettings(std::string_view settingId) const {
    return FindBy(eventSettings, settingId, &LunaParkEventConfig::settingId);
}

}
