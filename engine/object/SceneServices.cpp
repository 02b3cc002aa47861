#include "engine/object/SceneServices.h"

namespace velmora {

void SceneServices::OnDestroy() {
    for (const Ref<Component>& component : node->FindAll<Component>()) Tasks::StopAllOf(*component);
}

}
