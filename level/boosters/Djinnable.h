#pragma once
#include "core/SceneSingleton.h"
#include "core/relays/SceneCallbacks.h"

namespace velmora {

class DjinnController;

/// What the djinn can reach, and what then happens to it.
class Djinnable : public Component {
public:
    void Describe(Fields& f) override;
    SceneCallbacks onDjinn;
    Ref<Node> fx;   // shines on it now

    static const std::vector<Djinnable*>& All();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    SceneSingleton<DjinnController> djinn;
};

}
