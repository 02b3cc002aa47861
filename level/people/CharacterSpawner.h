#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "state/objectives/CharacterConfigSettings.h"
#include "ui/people/PersonLook.h"

namespace velmora {

class Person;

/// How the staff of all hotels look: a file of assets/characters/.
struct CharactersSettings {
    static constexpr std::string_view folder = "characters";
    void Describe(Fields& f) { f(FIELDS(Assets)); }

    OrderedMap<ServantRole, DataFile<PersonLook>> Assets;
};

/// Dresses one of the staff for his role.
class CharacterSpawner : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(role, person)); }

protected:
    void OnEnable() override;

private:
    ServantRole role = ServantRole::Bellboy;
    Ref<Person> person;
    DataFile<CharactersSettings> settings{"servant_characters_local"};
};

}
