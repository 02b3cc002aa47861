#pragma once
#include "core/analytics/IAnalyticsAdapter.h"
#include "engine/object/Inject.h"
#include <fstream>

namespace velmora {

/// What the services have heard in this run: analytics.txt beside the saves, for developers.
class AnalyticsJournal {
public:
    AnalyticsJournal();
    void Write(AnalyticsAdapterType service, std::string_view name, const EventParameters& parameters);

private:
    std::ofstream file;
};

struct AnalyticsService;

/// Stands for a service without a server, and takes what that one would take.
class AnyLocalAnalytics : public IAnalyticsAdapter {
public:
    explicit AnyLocalAnalytics(AnalyticsAdapterType type);
    AnalyticsAdapterType AdapterType() const override { return type; }
    void SetUserId(std::string_view id) override;
    void SendEvent(std::string_view name, const EventParameters& parameters) override;
    void SendTypedEvent(std::string_view name, const EventParameters& parameters) override;
    void SetUserProperty(std::string_view name, std::string_view value) override;

private:
    void Send(std::string_view name, const EventParameters& parameters, bool keepsNumbers);

    const AnalyticsAdapterType type;
    const AnalyticsService& service;
    EventParameters profile{{"entity", "user"}, {"id", "unknown"}};
    AnalyticsJournal& journal = Inject();
};

template <AnalyticsAdapterType which> struct LocalAnalytics : AnyLocalAnalytics {
    LocalAnalytics() : AnyLocalAnalytics(which) {}
};

}
