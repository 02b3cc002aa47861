/*
 * Shows a person as long as a certain thing is within reach and has at least a certain look. It
 * checks on being enabled and after each change of the house.
 */
#include "headquarters/house/HouseVisitor.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "headquarters/Headquarters.h"
#include "ui/people/Person.h"

namespace velmora {

template struct Components<HouseVisitor>;

void HouseVisitor::Describe(Fields& f) { f(FIELDS(thing, looks, person)); }

void HouseVisitor::OnEnable() {
    Listen<&HouseVisitor::Refresh>(house.OnChanged);
    Refresh();
}

void HouseVisitor::Refresh() {
    const DecorStateData* wanted = house.data.FindState(thing);
    const DecorData* decor = house.data.FindDecor(thing);
    // A later look keeps him here too.
    const bool isHere = wanted && decor && house.IsReachable(*decor) && house.Now(*decor).index >= wanted->index;
    // He is dressed only when he appears, so he doesn't change before the player's eyes at
    // midnight.
    if (isHere && !person->IsActiveSelf()) {
        TimeController& time = Inject();
        const std::int64_t day = time.DateTimeNowUtc().UnixSeconds() / 86400;
        // Days are counted in UTC: with three looks, day 20000 gives look 2. The list must not be
        // empty.
        person->Get<Person>()->SetLook({looks[std::size_t(day) % looks.size()]});
    }
    person->SetActive(isHere);
}

}
