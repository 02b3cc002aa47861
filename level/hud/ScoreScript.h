#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Component.h"

namespace velmora {

class BoostersController;
class IOrder;
class ScoreObjWidget;
class Text;

/// Something that an order has earned: it pops up where its guest stands. What the level wants flies on to the score.
class ScoreScript : public Component {
public:
    void Describe(Fields& f) override;
    ObjectiveType FabType() const { return type; }

    /// Keeps to that place until it is started.
    void RideOn(Ref<Node> place);
    void Init(ScoreObjWidget& bar, const IOrder& order);
    void StartAnimator();
    void ForceFadeOut();

    // Its animator says when.
    void StartMoving();
    void ScoreDoubling();

private:
    void ShowAmount(int shown);
    void ShowThanks(const IOrder& order);

    ObjectiveType type = ObjectiveType::None;
    Ref<Text> amountLabel, thanks;
    Ref<ScoreObjWidget> barScript;
    int amount = 0, factor = 1;   // coins may count several times
    Lazy<BoostersController> boosters = Inject();
    bool isObject = false;   // what the level wants
};

}
