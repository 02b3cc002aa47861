#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct GrandPrixPersistentDataBase : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::GrandPrix;
    static constexpr int LocalVersion = 1;
    bool isAnnouncementWindowShowed = false;
    bool isCutSceneWindowShowed = false;
    bool isShownRewardMania = false;
    void Describe(Fields& f) { f(FIELDS(isAnnouncementWindowShowed, isCutSceneWindowShowed, isShownRewardMania)); }
};

using GrandPrixPersistentDataProvider = PersistentDataProvider<GrandPrixPersistentDataBase>;

}
