#pragma once
#include "state/configs/ConfigDataSet.h"

namespace velmora {

/// A look of the loading screen, assets/loading/SKIN.json, and the scenes that have it; all others when it names none.
struct LoadingScreenSkinConfigData {
    std::string skinId;
    std::vector<std::string> scenes;
    void Describe(Fields& f) { f(FIELDS(skinId, scenes)); }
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
