/*
 * Compares the occurrence that was reported last, kept in the record behind Told(), with the one
 * the event has now, and sends the end of the old and the start of the new when they differ.
 * Because the record is saved, an end that came while the game was closed is still sent at the
 * next initialization. Milestones go into the same record as they are completed, and the result of
 * the end is read from there.
 */
#include "meta/track/TrackEventAnalytics.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "meta/track/TrackEvent.h"

namespace velmora {

TrackEventAnalytics::TrackEventAnalytics(TrackEvent& event) : event(event) {
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnModelInitialized);
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnEventStarted);
    Listen<&TrackEventAnalytics::CheckAndSendMissingEvents>(event.OnEventEnded);
    Listen<&TrackEventAnalytics::OnProgressMilestoneChanged>(event.OnProgressMilestoneChanged);
}

/// One that rests, or whose content is not here, has not ended.
void TrackEventAnalytics::CheckAndSendMissingEvents() {
    const std::string type = ToLower(event.FeatureName()), id = event.EventId();
    // The object is const but its members are references, so the assignments below write into the
    // saved record.
    const TrackEventReport told = Told();
    if (told.eventId == id || event.Scheduler().IsFeaturePaused() || told.eventId == event.Scheduler().EventId()) return;
    if (!told.eventId.empty())
        analytics.SendEvent("event_end", {{"id", told.eventId},
                                          {"type", type},
                                          {"amount", told.completedMilestones},
                                          {"result", told.completedMilestones < told.milestones ? "lose" : "win"},
                                          {"group", std::to_string(told.group)}});
    // An empty id is stored too, so that an end is sent only once.
    told.eventId = id;
    told.completedMilestones = 0;
    told.milestones = int(event.Milestones().size());
    told.group = id.empty() ? 0 : Group();
    if (!id.empty()) analytics.SendEvent("event_start", {{"id", id}, {"type", type}, {"group", std::to_string(told.group)}});
    StateChangedEvent::Fire();
}

void TrackEventAnalytics::OnProgressMilestoneChanged(int from, int) {
    const int completed = event.CompletedMilestoneIndex();
    // With from 0 and completed 1, both 0 and 1 are sent; from -1 means none was in progress and
    // sends nothing.
    for (int milestone = from; from >= 0 && milestone <= completed; ++milestone)
        analytics.SendEvent("event_milestone", {{"milestone_id", milestone}, {"type", ToLower(event.FeatureName())}});
    Told().completedMilestones = completed + 1;
    StateChangedEvent::Fire();
}

}
