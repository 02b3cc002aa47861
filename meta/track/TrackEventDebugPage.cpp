/*
 * Shows on a debug page each live event that is a TrackEvent, with its points and the state of its
 * presents, and offers buttons to earn points or take a present. The buttons call
 * HandleScoreEarned and Receive of the event instead of writing its saved data.
 */
#include "core/debug/DebugPage.h"
#include "meta/track/TrackEvent.h"

namespace velmora {

namespace {

/// How far the player is in each event that leads along a track, and the presents there. Its dates are on the page "Live events".
class TrackEventDebugPage : public DebugPage {
    void List(DebugRows& rows) override {
        bool hasAny = false;
        for (LiveEvent& event : events)
            if (auto* track = dynamic_cast<TrackEvent*>(&event)) Show(rows, *track), hasAny = true;
        if (!hasAny) rows.Text("There are none");
    }

    void Show(DebugRows& rows, TrackEvent& event) {
        if (!event.IsActive()) return void(rows.Text("<b>{0}</b> does not run", event.FeatureName()));
        // Makes the action of a button. The points are copied into it but the event is held by
        // reference, so the event must outlive the row.
        const auto earn = [&event](int points) { return [&event, points] { event.HandleScoreEarned(points, {"debug", "debug"}); }; };
        DebugRow& row = rows.Text("<b>{0}</b>: {1} points", event.FeatureName(), event.Score()).Button("+1", earn(1)).Button("+5", earn(5));
        // targetTotalScore counts from the start of the track: at 3 points with a target of 9 the
        // button earns 6. An index of -1 means that no milestone is in progress.
        if (const int next = event.ProgressMilestoneIndex(); next >= 0)
            row.Button("To the next chest", earn(event.Milestones()[next].targetTotalScore - event.Score()));
        for (int mark = 0; mark < int(event.Marks().size()); ++mark) {
            const TrackMark& each = event.Marks()[mark];
            if (each.reward.IsEmpty()) continue;
            const bool isAvailable = event.IsAvailableToReceive(mark);
            DebugRow& present = rows.Text("At {0}: {1}", each.target,
                                          event.IsReceived(mark) ? "taken"
                                          : isAvailable          ? "waits"
                                                                 : "not reached");
            if (isAvailable) present.Button("Take", [&event, mark] { event.Receive(mark); });
        }
    }

    All<LiveEvent> events = Inject();
};

const DebugPageEntry pointsOfEventsPage("Points of events", TypeOf<TrackEventDebugPage>());
}

}
