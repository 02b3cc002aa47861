/*
 * Switches a goal's display between progress, met and failed. It needs an ObjectiveIcon on the
 * same node, while score and check may each be absent.
 */
#include "level/hud/ObjectiveToggle.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesAssetProvider.h"
#include "level/hud/ObjectiveIcon.h"

namespace velmora {

template struct Components<ObjectiveToggle>;

void ObjectiveToggle::Describe(Fields& f) { f(FIELDS(score, check)); }

void ObjectiveToggle::SetCompleted(bool isMet) {
    completed = isMet;
    const ObjectiveType type = node->Get<ObjectiveIcon>()->Type();
    // The same node serves both outcomes: a check when met, else the failed look of this type.
    if (check) check->SetActive(true), check->box.sprite = isMet ? "pictures/icons/check" : assets.GetSprite(type, ObjectiveLook::Failed);
    if (score) score->SetActive(!isMet);
}

void ObjectiveToggle::SetScore(int earned, int goal) {
    if (score) score->SetText(Format("{0}/{1}", earned, goal));
}

// Unlike SetCompleted(false), it shows no failure.
void ObjectiveToggle::Clear() {
    completed = false;
    if (check) check->SetActive(false);
    if (score) score->SetActive(true);
}

}
