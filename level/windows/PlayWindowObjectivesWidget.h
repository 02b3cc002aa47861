#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ObjectiveIcon;
class ObjectiveSkinController;
class ObjectivesController;
class Text;
struct LevelInfo;

/// What the next level wants: its goal, and what must not happen.
class PlayWindowObjectivesWidget : public Component {
public:
    void Describe(Fields& f) override;
    void SetupObjectives(const LevelInfo& level);

private:
    Ref<ObjectiveIcon> scoreObj;
    Ref<Text> scoreText;
    Ref<Node> noExpired, noTrash, noBanished, grindLevel;
    ObjectivesController& objectives = Inject();
    ObjectiveSkinController& skins = Inject();
};

}
