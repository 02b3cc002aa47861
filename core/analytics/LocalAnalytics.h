#pragma once
#include "core/analytics/IAnalyticsAdapter.h"

namespace velmora {

/// Stands for a service without a server: what it would hear is in the session's log, as all that is sent.
template <AnalyticsAdapterType type> class LocalAnalytics : public IAnalyticsAdapter {
public:
    AnalyticsAdapterType AdapterType() const override { return type; }
    void SendEvent(std::string_view, const EventParameters&) override {}
};

}
