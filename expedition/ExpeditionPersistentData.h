#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct ExpeditionPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "Expedition";
    static constexpr int LocalVersion = 1;
    int lastLevelEnergyAmount = 0;   // earned in the last hotel level
    bool wasLastLevelHard = false;
    int addEnergyAmount = 0;         // added since the lobby last showed it
    void Describe(Fields& f) { f(FIELDS(lastLevelEnergyAmount, wasLastLevelHard, addEnergyAmount)); }
};

class ExpeditionPersistentDataProvider : public PersistentDataProvider<ExpeditionPersistentData> {
public:
    /// The file follows with the next save.
    void Reset() { Data().lastLevelEnergyAmount = 0; }
};

}
