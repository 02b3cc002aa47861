#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct LunaParkPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::LunaPark;
    static constexpr int LocalVersion = 1;
    float milestoneBarLastShownPinNumber = 0;   // or between two
    bool isShowedAnimChangeCar = false;
    void Describe(Fields& f) { f(FIELDS(milestoneBarLastShownPinNumber, isShowedAnimChangeCar)); }
};

using LunaParkPersistentDataProvider = PersistentDataProvider<LunaParkPersistentData>;

}
