#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A pet that there is. Its name is the text "Pets/Title/ID", its look the template assets/pets/ID.
struct PetData {
    std::string id;
    bool isAvailable = true;               // false: it is no longer offered, and stays with whoever has it
    LevelId fromLevel;                     // the core level from which it is offered
    float speed = 1;                       // how fast it runs
    std::string backgroundType = "card";   // the skin of its card
    int priority = 0;                      // the higher, the further in front
    bool forTutorial = false;              // may be the player's first one
    bool isDefaultForTutorial = false;

    void Describe(Fields& f);
};

/// What a pet costs.
struct PetShopItemData {
    std::string id;
    CashData price, reward;
    int discount = 0;   // in percent, as it is shown

    void Describe(Fields& f);
};

/// All pets, and those that are for sale, each under the pet's id.
struct PetsDataSet : ConfigDataSet {
    OrderedMap<std::string, PetData> Pets;
    OrderedMap<std::string, PetShopItemData> PetShop;

    void Describe(Fields& f);
    void Check();   // refuses a lot without its pet, and a pet that would stand still in a race
};

}
