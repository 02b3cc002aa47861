#pragma once
#include "core/analytics/IAnalyticsAdapter.h"

namespace velmora {

/// Without a server, what would be sent stands in the session's log.
class LocalAnalytics : public IAnalyticsAdapter {
public:
    AnalyticsAdapterType AdapterType() const override { return AnalyticsAdapterType::RemoteAnalytics; }
    void SendEvent(std::string_view name, const EventParameters& parameters) override;
};

}
