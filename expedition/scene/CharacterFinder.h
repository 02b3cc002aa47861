#pragma once
#include "engine/object/Component.h"
#include "expedition/scene/IslandScene.h"

namespace velmora {

class Button;

/// When she is out of sight, this points to her from the edge of the screen. A press brings the camera back.
class CharacterFinder : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnLateUpdate() override;
    void MoveCameraToCharacter();

    Ref<Button> moveCameraToCharacter;
    Ref<Node> plate, arrow;   // the arrow turns to where she is
    IslandStage& stage = Inject();
};

}
