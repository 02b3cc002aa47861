#pragma once
#include "engine/object/Component.h"
#include "engine/object/Container.h"

namespace velmora {

/// Gives a scene services of its own. It stands at the scene's root, and its constructor binds them:
/// `HotelServices() { container.Single<LevelController>(); }`
///
/// All that the scene is made of then gets them with Inject(). They end with the scene, and so do the tasks of its components.
/// What outlives the scene must not keep them: it takes a Ref.
class SceneServices : public Component {
protected:
    void OnDestroy() override;
    Container container{Container::Scene};
};

}
