/*
 * Decides in which windows around a level the widget of a track event appears, and which template
 * it takes there. The windows before a level and after a win need an open event with a milestone
 * to show; those around a loss need only an active one.
 */
#include "meta/track/TrackEventExternalWidget.h"
#include "meta/levels/LevelInPlay.h"
#include "meta/track/TrackEvent.h"

namespace velmora {

bool TrackEventExternalWidget::CheckCanBeShowed(WidgetPlace place) {
    const bool isGrowing = event.IsOpen() && event.ActualMilestoneIndex() >= 0;
    switch (place) {
        case WidgetPlace::PlayWindow: return isGrowing && level.IsNextIn(Hotels::NewestOfItsLine);
        case WidgetPlace::WinWindow: return isGrowing && level.IsIn(Hotels::NewestOfItsLine);   // it may have opened the next hotel
        case WidgetPlace::SecondChanceWindow:
        case WidgetPlace::SecondChanceTooltip:
        case WidgetPlace::LevelExitWindow:
        case WidgetPlace::RetryLevelWindow:
        case WidgetPlace::SuperHardLevelDeclineWindow: return event.IsActive() && level.IsNextIn(Hotels::NewestOfItsLine);
        default: return false;
    }
}

// A place other than the play and win windows gets the lose template, even one that
// CheckCanBeShowed refuses.
std::string TrackEventExternalWidget::GetTemplate(WidgetPlace place) {
    const std::string widgets = "widgets/" + std::string(event.FeatureName());
    if (place == WidgetPlace::PlayWindow) return widgets + "PlayWidget";
    return widgets + (place == WidgetPlace::WinWindow ? "WinWidget" : "LoseWidget");
}

}
