/*
 * Registers the pet settings, names the fields that are read, and checks the result, throwing on
 * an entry that can't be used.
 */
#include "people/pets/PetsDataSet.h"
#include "engine/Format.h"
#include "state/configs/SettingsEntry.h"
#include <stdexcept>

namespace velmora {

static const SettingsEntry<PetsDataSet> settings("PetsSettings");

void PetData::Describe(Fields& f) { f(FIELDS(isAvailable, fromLevel, speed, backgroundType, priority, forTutorial, isDefaultForTutorial)); }

void PetShopItemData::Describe(Fields& f) { f(FIELDS(price, reward, discount)); }

void PetsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(Pets, PetShop));
}

void PetsDataSet::Check() {
    for (auto& [id, pet] : Pets) {
        // The id isn't among the described fields; it comes from the map key.
        pet.id = id;
        if (pet.speed <= 0) throw std::runtime_error(Format("the pet {0} has no speed", id));
    }
    for (auto& [id, lot] : PetShop) {
        lot.id = id;
        if (!Pets.Has(id)) throw std::runtime_error(Format("{0} is for sale and no pet", id));
        // A lot for PetCat without a reward gives {PetCat, 1}, so buying it delivers the pet.
        if (lot.reward.IsEmpty()) lot.reward = CashData{{id, 1}};
    }
}

}
