#include "level/upgrades/ShowJournal.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/RecommendationController.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class HotelMapsWindow;

static const LobbyGenerator journalGenerator("ShowJournal", &LobbyGenerator::Service<ShowJournal>),
    byButton("ShowJournalByButton", &LobbyGenerator::Service<ShowJournalByButton>);

ShowJournal::ShowJournal() {
    Listen<Level_End, &ShowJournal::AskLater>();
    Listen<LoadingHotelComplete, &ShowJournal::AskLater>();
    Listen<&ShowJournal::OnWindowShow>();
    Listen<Level_Started, &ShowJournal::Cancel>();
    Listen<&ShowJournal::Cancel>(play.OnPlay);
}

void ShowJournal::OnWindowShow(const Window_Show& event) {
    if (event.Window->Is<HotelMapsWindow>()) AskLater();
}

/// Asked when its turn comes: by then the level has paid.
FocusActivity ShowJournal::TryGetActivity() {
    if (!IsRequired() || !recommendations.CanAffordRecommendedUpgrade()) return {};
    return RequirableActivityGenerator::TryGetActivity();
}

bool ShowJournal::CanRunningActivityNow() { return windows.IsFree() && RequirableActivityGenerator::CanRunningActivityNow(); }

Task<> ShowJournal::Activity() { return windows.ShowWindowCoroutine<JournalWindow>("lobby", std::string()); }

ShowJournalByButton::ShowJournalByButton() {
    PlayButtonWidgetControllerProvider& play = Inject();
    Listen<&ShowJournalByButton::Cancel>(play.OnPlay);
}

bool ShowJournalByButton::CanRunningActivityNow() { return windows.IsFree() && RequirableActivityGenerator::CanRunningActivityNow(); }
Task<> ShowJournalByButton::Activity() { return windows.ShowWindowCoroutine<JournalWindow>("button", std::string()); }

}
