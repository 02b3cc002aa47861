#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ObjectivesController;
class Text;
enum class ObjectiveType;

/// The picture of a kind of score, wherever one is shown.
std::string ObjectiveIconOf(ObjectiveType type);

/// What the level wants, in one row, with what has been reached of it when it is over.
class ObjectivesWidgetView : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateView(bool withResults);

private:
    void Show(const Ref<Node>& goal, bool isWanted, bool isMet, bool withResults);

    Ref<Node> score, grindLevel, noExpired, noTrash, noBanished;
    Ref<Text> scoreText;
    ObjectivesController& objectives = Inject();
};

}
