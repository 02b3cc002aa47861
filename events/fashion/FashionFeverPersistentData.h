/*
 * Defines the small record that the tasks window's last choice and a cutscene flag are saved in.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct FashionFeverPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::FashionFeverLogic;
    static constexpr int LocalVersion = 1;
    std::string currentLocationName;   // the hotel last chosen in the tasks window
    bool isStartCutsceneCompleted = false;
    // A new field must be named here too, or Describe will pass it over.
    void Describe(Fields& f) { f(FIELDS(currentLocationName, isStartCutsceneCompleted)); }
};

using FashionFeverPersistentDataProvider = PersistentDataProvider<FashionFeverPersistentData>;

}
