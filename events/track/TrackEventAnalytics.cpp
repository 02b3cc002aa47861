/*
 * Reports the course of a track event to analytics and keeps a note in the event's saved data of
 * what was last told. Three signals of the event lead to one comparison of the noted id with the
 * current one; a difference closes the old event and opens the new one. Milestones are sent as
 * they come, and their count is noted for the verdict at the end.
 */
#include "events/track/TrackEventAnalytics.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "events/track/TrackEvent.h"
#include "messages/FloretData.h"

namespace velmora {

TrackEventAnalytics::TrackEventAnalytics(TrackEvent& event) : event(event) {
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnModelInitialized);
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnEventStarted);
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnEventEnded);
    Listen<&TrackEventAnalytics::OnProgressMilestoneChanged>(event.OnProgressMilestoneChanged);
}

void TrackEventAnalytics::CheckAndSendMissingEvents() {
    auto& told = event.Saved().analytics.OrNew();
    const std::string type = ToLower(event.FeatureName()), id = event.EventId();
    if (told.eventId == id) return;
    // The end is told from the note, since the event may already carry another id or none. With 3
    // of 5 milestones the result is lose, with 5 of 5 win.
    if (!told.eventId.empty())
        analytics.SendEvent("event_end", {{"id", told.eventId},
                                          {"type", type},
                                          {"amount", told.completedMilestones},
                                          {"result", told.completedMilestones < told.milestones ? "lose" : "win"},
                                          {"group", std::to_string(told.group)}});
    told = {};
    if (!id.empty()) {
        told.eventId = id;
        told.group = event.UserGroup();
        told.milestones = int(event.Milestones().size());
        analytics.SendEvent("event_start", {{"id", id}, {"type", type}, {"group", std::to_string(told.group)}});
    }
    StateChangedEvent::Fire();
}

void TrackEventAnalytics::OnProgressMilestoneChanged(int from, int) {
    const int completed = event.CompletedMilestoneIndex();
    // Both ends count: from 1 with a completed index of 2 sends 1 and 2. The index starts at 0, so
    // the note then keeps 3.
    for (int milestone = from; milestone <= completed; ++milestone)
        analytics.SendEvent("event_milestone", {{"milestone_id", milestone}, {"type", ToLower(event.FeatureName())}});
    event.Saved().analytics.OrNew().completedMilestones = completed + 1;
    StateChangedEvent::Fire();
}

}
