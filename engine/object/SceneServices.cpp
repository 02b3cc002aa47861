#include "engine/object/SceneServices.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<SceneServices>(), true);

void SceneServices::OnDestroy() {
    for (const Ref<Component>& component : node->FindAll<Component>()) Tasks::StopAllOf(*component);
}

}
