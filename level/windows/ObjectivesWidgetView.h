#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ILevelConstraint;
class ObjectiveSkinController;
class ObjectivesController;
class Text;

/// What the level wants, in one row, with what has been reached of it when it is over.
class ObjectivesWidgetView : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView(bool withResults);
    /// Each goal flies to where the level counts it.
    void FlyToCounters();

private:
    void Fly(const Ref<Node>& goal, std::string_view counter);
    void ShowConstraint(const Ref<Node>& goal, const ILevelConstraint& constraint, bool withResults);
    void Show(const Ref<Node>& goal, bool isWanted);

    Ref<Node> score, grindLevel, noExpired, noTrash, noBanished;
    Ref<Text> scoreText;
    ObjectivesController& objectives = Inject();
    ObjectiveSkinController& skins = Inject();
};

}
