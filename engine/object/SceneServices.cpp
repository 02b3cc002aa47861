/*
 * Stops the tasks of the scene's components on destruction, while its container still exists.
 */
#include "engine/object/SceneServices.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<SceneServices>;

void SceneServices::OnDestroy() {
    for (const Ref<Component>& component : node->FindAll<Component>()) Tasks::StopAllOf(*component);
}

}
