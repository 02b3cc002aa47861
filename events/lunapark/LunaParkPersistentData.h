/*
 * Keeps how far the milestone bar was last shown and whether the change of car was, apart from the
 * player's state; OnStarted resets it for each park.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct LunaParkPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "LunaPark";
    static constexpr int LocalVersion = 1;
    float milestoneBarLastShownPinNumber = 0;   // or between two
    bool isShowedAnimChangeCar = false;
    void Describe(Fields& f) { f(FIELDS(milestoneBarLastShownPinNumber, isShowedAnimChangeCar)); }
};

using LunaParkPersistentDataProvider = PersistentDataProvider<LunaParkPersistentData>;

}
