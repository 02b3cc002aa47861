#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/record/OrderedMap.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ObjectiveSkinController;
class ObjectivesController;
class ObjectivesWidgetView;
class Text;

/// Tells what the level wants before it begins, and goes by itself. A tap hurries it.
class ObjectivesWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    Task<> ShowObjectives();

    int LimitsCount() const;

    OrderedMap<ObjectiveType, std::string> scoreColors;
    Ref<Text> scoreLabel;
    Ref<Node> delimeter;   // above what must not happen
    Ref<ObjectivesWidgetView> objectivesWidget;
    ObjectivesController& objectives = Inject();
    ObjectiveSkinController& skins = Inject();
};

}
