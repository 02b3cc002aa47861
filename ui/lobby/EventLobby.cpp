/*
 * Takes the player between the hotel's lobby and those of events, as one task at a time. Go first
 * waits in MayLeave, then either travels to a hotel of the event's own or loads a lobby scene and
 * starts its menu. The progress strategy is switched before a hotel is loaded, since the loading
 * takes its hotel from there.
 */
#include "ui/lobby/EventLobby.h"
#include "core/EventManager.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/ScenesStaticData.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer eventLobbyInstaller("EventLobbyInstaller", [](Container& c) { c.Single<EventLobby>(); });

bool EventLobby::IsInside() const { return lobby && lobby->MenuType() != MainMenuType::Main; }

void EventLobby::Enter(MainMenuType wanted) {
    if (going.IsDone()) going = Go(wanted);
}

Task<bool> EventLobby::MayLeave() {
    auto isLevelBegun = [this] { return GameController::IsPlayingToGame() || (starter && starter->IsStarting()); };
    co_await Until([this, isLevelBegun] { return windows.IsFree() || isLevelBegun(); });
    // Checked again after the wait, during which the scene with its lobby may have gone or a level
    // may have begun.
    co_return lobby && !isLevelBegun();
}

Task<> EventLobby::Go(MainMenuType wanted) {
    if (!co_await MayLeave()) co_return;
    if (FindHotelBranch(ToText(wanted))) co_return co_await GoToHotelOf(std::string(ToText(wanted)));
    if (lobby->MenuType() == wanted) co_return;
    // Both are read before the switch below, because the choice between travelling and loading a
    // lobby needs the state from before it.
    const bool isHome = wanted == MainMenuType::Main, isInHotelOfEvent = progress->CurrentProgress().Branch().isOfEvent;
    // The namespace is needed: inside the class the plain name means the method.
    if (isHome) EventManager::Fire(velmora::ExitToCore());
    if (isHome ? isInHotelOfEvent : !progress->TargetBranchIsCore()) progress->SwitchProgressStrategy(HotelsId::CoreHotelId);
    // From there, and from an island, one has to travel.
    if (isHome && (isInHotelOfEvent || !game)) co_return co_await hotels->LoadCurrentHotel();
    co_await scenes.LoadScene(ScenesStaticData::LobbySceneName(wanted));
    co_await NextFrame();   // the lobby before it has gone
    if (game) game->StartMenu(true);
}

/// What it needs comes first, while the player watches. When it can't be had all the same, the start menu leads home.
Task<> EventLobby::GoToHotelOf(std::string event) {
    const LocationInfoRef house = (*progress)[event]->CurrentLocation();
    // A failed fetch ends here with the progress still untouched.
    if (house && !co_await hotels->Fetch<BundleLocSwitchPopup>(house->Name)) co_return;
    progress->SwitchProgressStrategy(event);
    try {
        co_await hotels->LoadCurrentHotel();
    } catch (const std::exception&) {
        // Without this the progress would stay with an event whose hotel never loaded.
        progress->SwitchProgressStrategy(HotelsId::CoreHotelId);
        throw;
    }
}

}
