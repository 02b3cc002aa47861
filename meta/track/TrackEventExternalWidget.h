#pragma once
#include "engine/object/Inject.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class LevelInPlay;
class TrackEvent;

/// Puts a TrackEvent into the windows around a level: widgets/FloretPlayWidget, FloretWinWidget and FloretLoseWidget of an event "Floret".
class TrackEventExternalWidget : public Object, public IExternalWidget {
public:
    explicit TrackEventExternalWidget(TrackEvent& event) : event(event) {}
    std::string_view WidgetType() const override { return event.FeatureName(); }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    TrackEvent& event;
    LevelInPlay& level = Inject();
};

}
