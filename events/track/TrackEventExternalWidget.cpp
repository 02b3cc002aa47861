/*
 * Decides in which windows around a level the track event shows its widget, and with which
 * template. The play and win windows ask for an open event, a milestone index of at least 0 and a
 * level that counts; the windows about a loss ask for an active event and the last location.
 */
#include "events/track/TrackEventExternalWidget.h"
#include "events/track/TrackEvent.h"
#include "state/progress/IProgressControllerFacade.h"

namespace velmora {

/// Won in the newest hotel, or in one whose levels begin anew since its next hotel waits.
bool TrackEventExternalWidget::IsLevelCounted() const {
    IProgressStrategy& current = progress.CurrentProgress();
    const LocationInfoRef location = current.CurrentLocation();
    // Without a location the current level is compared with Unknown, so that case gives an answer
    // too.
    return current.IsOnLastLocation() || current.CurrentLevelId() == (location ? location->FirstCycledLevel() : LevelId::Unknown);
}

/// Before a level that leads on to the next hotel it stays away.
static bool LeadsToNextHotel(IProgressStrategy& current) {
    const LocationInfoRef location = current.CurrentLocation();
    return current.CurrentLevelId() >= (location ? location->FirstCycledLevel() : LevelId::Unknown) && current.IsNextLocationReady();
}

bool TrackEventExternalWidget::CheckCanBeShowed(WidgetPlace place) {
    switch (place) {
        // Stricter than the win window: a level that counts there is still refused here when the
        // next hotel is ready.
        case WidgetPlace::PlayWindow:
            return event.IsOpen() && event.ActualMilestoneIndex() >= 0 && IsLevelCounted() &&
                   !LeadsToNextHotel(progress.CurrentProgress());
        case WidgetPlace::WinWindow: return event.IsOpen() && event.ActualMilestoneIndex() >= 0 && IsLevelCounted();
        case WidgetPlace::SecondChanceWindow:
        case WidgetPlace::SecondChanceTooltip:
        case WidgetPlace::LevelExitWindow:
        case WidgetPlace::RetryLevelWindow:
        case WidgetPlace::SuperHardLevelDeclineWindow: return event.IsActive() && progress.CurrentProgress().IsOnLastLocation();
        default: return false;
    }
}

std::string TrackEventExternalWidget::GetTemplate(WidgetPlace place) {
    const std::string widgets = "widgets/" + std::string(event.FeatureName());
    if (place == WidgetPlace::PlayWindow) return widgets + "PlayWidget";
    // Every place but the play and win windows gets the lose template, also those that
    // CheckCanBeShowed refuses.
    return widgets + (place == WidgetPlace::WinWindow ? "WinWidget" : "LoseWidget");
}

}
