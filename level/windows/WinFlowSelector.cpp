/*
 * Decides whether a won level leads straight to the next one or to the lobby. Events keep two
 * pieces of state, the wins since the last lobby visit and the wish to go there. The query weighs
 * them against progress, locks and owed rewards and changes nothing itself.
 */
#include "level/windows/WinFlowSelector.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/WalletEvents.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "level/windows/PlayWindow.h"
#include "meta/rewards/OwedRewards.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer winFlowSelectorInstaller("WinFlowSelector", [](Container& c) { c.Single<WinFlowSelector>(); });

static constexpr int MostWinsWithoutLobby = 3;

WinFlowSelector::WinFlowSelector() {
    Listen<Game_MainMenuControllerEnabled, &WinFlowSelector::OnLobby>();
    Listen<PresentReached, &WinFlowSelector::LeadToLobby>();
    Listen<&WinFlowSelector::OnLevelEnd>();
}

// A loss adds nothing but does not clear the count either. That is left to the lobby.
void WinFlowSelector::OnLevelEnd(const Level_End& event) { wins += event.Win; }

WinDestination WinFlowSelector::GetDestinationAfterWin() const {
    const bool isLobbyDue = wins >= MostWinsWithoutLobby || IsStoryOver() || IsLessonDue() || isLobbyWanted || OwedRewards::Find();
    return IsFastLevelActive() && !isLobbyDue ? WinDestination::NextLevel : WinDestination::MainMenu;
}

bool WinFlowSelector::IsFastLevelActive() const { return ftue.IsEnabled() && !playWindow.IsLocked() && !locks.IsLocked("FastLevel"); }

/// The next hotel waits on the map.
bool WinFlowSelector::IsStoryOver() const {
    ProgressStrategy& now = progress.CurrentProgress();
    const LocationInfoRef hotel = now.CurrentLocation();
    // The level number has run one past the hotel's last: if that is 39, being at 40 means the
    // story is told.
    return now.Id() == HotelsId::CoreHotelId && hotel && now.CurrentLevelId().level == hotel->lastProgressLevel.level + 1;
}

bool WinFlowSelector::IsLessonDue() const {
    // Progress is expected to stand at the coming level already. If no info is found for it, the
    // lobby is the way out.
    const LevelInfo* next = locations.LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId());
    return !next || !next->MenuTutor.empty() || !next->MenuTutorOnce.empty();
}

}
