/*
 * Passes the start, the steps and the end of a tutorial on to analytics as three events that carry
 * its id, and listens from its construction on, since the constructor subscribes all three
 * handlers.
 */
#include "core/analytics/TutorialAnalytics.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/TutorialEvents.h"

namespace velmora {

TutorialAnalytics::TutorialAnalytics() {
    Listen<&TutorialAnalytics::OnStart>();
    Listen<&TutorialAnalytics::OnStep>();
    Listen<&TutorialAnalytics::OnEnd>();
}

void TutorialAnalytics::OnStart(const TutorialStart& event) { analytics.SendEvent("tutorial_start", {{"tutor_id", event.Id}}); }
void TutorialAnalytics::OnStep(const TutorialStep& event) {
    analytics.SendEvent("tutorial", {{"tutor_id", event.Id}, {"tutor_step", event.Step}});
}
void TutorialAnalytics::OnEnd(const TutorialEnd& event) { analytics.SendEvent("tutorial_end", {{"tutor_id", event.Id}}); }

}
