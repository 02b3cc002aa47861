#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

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

    Ref<Text> scoreLabel;
    Ref<ObjectivesWidgetView> objectivesWidget;
    ObjectivesController& objectives = Inject();
};

}
