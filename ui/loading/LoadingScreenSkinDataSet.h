#pragma once
#include "state/conditions/ConditionData.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// A look of the loading screen, assets/loading/SKIN.json, the scenes that have it, or all others when it names none,
/// and when they have it.
struct LoadingScreenSkinConfigData {
    std::string skinId;
    std::vector<std::string> scenes;
    ConditionContainers activateConditions;
    void Describe(Fields& f) { f(FIELDS(skinId, scenes, activateConditions)); }
};

/// The first skin that fits is taken.
struct LoadingScreenSkinDataSet : ConfigDataSet {
    std::vector<LoadingScreenSkinConfigData> skinDataList;

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(skinDataList));
    }
};

}
