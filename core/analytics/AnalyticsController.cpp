#include "core/analytics/AnalyticsController.h"

namespace velmora {

void AnalyticsController::SendEvent(std::string_view name, EventParameters parameters) {
    for (IAnalyticsAdapter& adapter : adapters) adapter.SendEvent(name, parameters);
}

void AnalyticsController::SetUserProperty(std::string_view name, const EventValue& value) {
    std::string text = value.ToText();
    std::string& known = userProperties[std::string(name)];
    if (known == text) return;
    known = text;
    for (IAnalyticsAdapter& adapter : adapters) adapter.SetUserProperty(name, text);
}

}
