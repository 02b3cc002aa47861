#pragma once
#include "core/analytics/EventParameters.h"

namespace velmora {

ENUM(AnalyticsAdapterType, None, RemoteAnalytics, SocialNetwork, Attribution, Pelk, EngineAnalytics, WindowsApp, AdMediation,
     ConversionTracking);

/// One outside service that is told what happens in the game. It returns at once, and keeps its own failures to itself.
class IAnalyticsAdapter {
public:
    virtual ~IAnalyticsAdapter() = default;
    virtual AnalyticsAdapterType AdapterType() const = 0;
    virtual void SendEvent(std::string_view name, const EventParameters& parameters) = 0;
    virtual void SetUserProperty(std::string_view name, std::string_view value) {}
};

}
