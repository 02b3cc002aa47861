#pragma once
#include "core/analytics/EventParameters.h"

namespace velmora {

ENUM(AnalyticsAdapterType, None, RemoteAnalytics, SocialNetwork, Attribution, Pelk, EngineAnalytics, WindowsApp, AdMediation,
     ConversionTracking, GameServices);

/// One outside service that is told what happens in the game. It returns at once, and keeps its own failures to itself.
class IAnalyticsAdapter {
public:
    virtual ~IAnalyticsAdapter() = default;
    virtual AnalyticsAdapterType AdapterType() const = 0;
    /// The newest counts.
    virtual void SetUserId(std::string_view userId) {}
    /// Values may go as their texts.
    virtual void SendEvent(std::string_view name, const EventParameters& parameters) = 0;
    /// Numbers stay numbers, where the service knows them.
    virtual void SendTypedEvent(std::string_view name, const EventParameters& parameters) { SendEvent(name, parameters); }
    virtual void SetUserProperty(std::string_view name, std::string_view value) {}
};

}
