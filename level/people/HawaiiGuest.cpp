/*
 * Hangs a guest's wreath on the part of him whose place is "body", and lets the guest switch it on
 * or off through the WreathController found from his own node.
 */
#include "level/people/HawaiiGuest.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"
#include "ui/people/BodyPart.h"

namespace velmora {

static const bool hawaiiGuestAreKnown =
    (ComponentTypes::Add<WreathController, HawaiiGuest>(), Operations::Add<&HawaiiGuest::SetActiveWreath>(), true);

void WreathController::Describe(Fields& f) { f(FIELDS(Wreath)); }

void WreathController::OnStart() {
    // Should several parts match, the last one found keeps the wreath.
    for (const Ref<BodyPart>& part : node->FindAll<BodyPart>())
        if (part->place == "body") Wreath->SetParent(*part->node);
}

void HawaiiGuest::SetActiveWreath(bool isWorn) {
    if (const Ref<WreathController> wreath = node->Find<WreathController>()) wreath->SetActiveWreath(isWorn);
}

}
