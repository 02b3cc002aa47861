/*
 * Keeps the picture in step with the objective type.
 */
#include "level/hud/ObjectiveIcon.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/goals/ObjectivesAssetProvider.h"

namespace velmora {

template struct Components<ObjectiveIcon>;

void ObjectiveIcon::Describe(Fields& f) { f(FIELDS(type)); }

void ObjectiveIcon::SetType(ObjectiveType newType) {
    type = newType;
    UpdateSprite();
}

void ObjectiveIcon::UpdateSprite() {
    // With None the sprite stays as it was, so a picture set elsewhere survives.
    if (type != ObjectiveType::None) SetSprite(assets.GetSprite(type));
}

}
