#pragma once
#include "core/analytics/AnalyticsController.h"
#include "meta/schedule/LiveEvent.h"

namespace velmora {

/// Reports when an event begins, and how it has ended for the player. Each kind adds what else it tells.
class EventReports : public Object {
public:
    struct Result {
        int amount = 0;
        std::string result;
    };
    /// `type`: what the reports call it.
    EventReports(LiveEvent& event, std::string type) : type(std::move(type)), event(event) {
        Listen<&EventReports::OnEventStarted>(event.OnEventStarted);
        Listen<&EventReports::OnEventEnded>(event.OnBeforeEventEnded);
    }

protected:
    virtual Result Ended() const = 0;
    void OnEventEnded() {
        const Result end = Ended();
        analytics.SendEvent("event_end", {{"id", event.EventId()}, {"type", type}, {"amount", end.amount}, {"result", end.result}});
    }

    const std::string type;
    AnalyticsController& analytics = Inject();

private:
    void OnEventStarted() { analytics.SendEvent("event_start", {{"id", event.EventId()}, {"type", type}}); }

    LiveEvent& event;
};

}
