/*
 * Opens the journal as a lobby step, either by itself when advice can be paid for or because a
 * button asked. Events only put the step in the queue; whether the first kind really opens is
 * decided by IsWanted at its turn.
 */
#include "level/upgrades/ShowJournal.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/RecommendationController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class HotelMapsWindow;

ShowJournal::ShowJournal() {
    Listen<Level_End, &ShowJournal::AskLater>();
    Listen<LoadingHotelComplete, &ShowJournal::AskLater>();
    Listen<&ShowJournal::OnWindowShow>();
    // A level that starts, or a press on play, takes the request back, so that the journal does
    // not come up when the player has moved on.
    Listen<Level_Started, &ShowJournal::Cancel>();
    Listen<&ShowJournal::Cancel>(play.OnPlay);
}

void ShowJournal::OnWindowShow(const Window_Show& event) {
    // The event tells of other windows too, so only the hotel map is let through.
    if (event.Window->Is<HotelMapsWindow>()) AskLater();
}

bool ShowJournal::IsWanted() const {
    return RequiredStep::IsWanted() && switchboard.IsFeatureAllowed("ShowJournalActivity") && recommendations.CanAffordRecommendedUpgrade();
}

Task<> ShowJournal::Activity() { return windows.ShowWindowCoroutine<JournalWindow>("lobby", std::string()); }

ShowJournalByButton::ShowJournalByButton() {
    PlayButtonWidgetControllerProvider& play = Inject();
    Listen<&ShowJournalByButton::Cancel>(play.OnPlay);
}

Task<> ShowJournalByButton::Activity() { return windows.ShowWindowCoroutine<JournalWindow>("button", std::string()); }

}
