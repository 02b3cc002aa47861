/*
 * Each time it is enabled, dresses the person by role; with no look for it, he stays as he was.
 */
#include "level/people/CharacterSpawner.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/people/Person.h"

namespace velmora {

template struct Components<CharacterSpawner>;

void CharacterSpawner::OnEnable() {
    const DataFile<PersonLook>* look = settings ? settings->Assets.Find(role) : nullptr;
    if (look) person->SetLook(*look);
    else Log::Error("Servant is null. Role {0}", ToText(role));
}

}
