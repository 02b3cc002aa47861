#include "level/superhard/SuperHardTutorials.h"
#include "core/Installer.h"
#include "core/StateController.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/ghosts/RoomGhost.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/stations/Interactable.h"
#include "level/superhard/SuperHardLevelSaveProvider.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowController.h"

namespace velmora {

/// Makes what listens to levels from the start on.
struct SuperHardLevelResolver : StateControllerBase {
    SuperHardLevelHotelTutorial& hotelTutorial = Inject();
};

static const Installer hotelTutorial("SuperHardLevelHotelTutorial", [](Container& c) {
    c.Single<SuperHardLevelHotelTutorial>();
    c.Single<SuperHardLevelResolver>().As<IStateControllerInterface>();
});
static const Installer lobbyTutorial("SuperHardLevelLobbyTutorialActivity",
                                     [](Container& c) { c.Single<SuperHardLevelLobbyTutorialActivity>().As<IActivity>(); });
static const bool isKnown = (ComponentTypes::Add<SuperHardLevelPlayWindowTutorial>(), true);

/// What the hostess says to it: one of five lines.
static TutorScreenArgs Line(int number, std::vector<HoleTarget> targets, TalkerAnchor anchor = TalkerAnchor::Right) {
    const bool isMiddle = anchor == TalkerAnchor::Center;
    return {.Targets = std::move(targets),
            .TalkerDates = {{.Term = "SuperHardLevel/SuperHardLevel/Tutorial/Hostes_" + std::to_string(number),
                             .Portrait = TalkerPortrait::Riruzo,
                             .Anchor = anchor,
                             .Direction = isMiddle ? TalkerDirection::Right : TalkerDirection::Left,
                             .ShowTapToContinue = number != 4}},
            .Fade = number != 5,
            .NoFingers = number > 2};
}

// In the lobby

void SuperHardLevelLobbyTutorialActivity::OnEnabledActivity() {
    Listen<&SuperHardLevelLobbyTutorialActivity::UpdateShowStateActivity>(superHardLevelController.Changed);
    ActivityBase::OnEnabledActivity();
}

void SuperHardLevelLobbyTutorialActivity::OnDisabledActivity() {
    Ignore<&SuperHardLevelLobbyTutorialActivity::UpdateShowStateActivity>(superHardLevelController.Changed);
    ActivityBase::OnDisabledActivity();
}

bool SuperHardLevelLobbyTutorialActivity::CanImmediateRun() {
    return ActivityBase::CanImmediateRun() && !saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId) &&
           superHardLevelController.IsOnSuperHardLevel();
}

Task<> SuperHardLevelLobbyTutorialActivity::RunActivity() {
    co_await Teach();
    if (starter && saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId)) co_await starter->LevelStartTask();
}

Task<> SuperHardLevelLobbyTutorialActivity::Teach() {
    Lesson lesson(SuperHardLevelSaveProvider::LobbyTutorialId);
    co_await Seconds(1);
    if (!playButton.PlayButtonWidget) co_return;
    co_await lesson.Step(Line(1, {{.target = playButton.PlayButtonWidget->node, .size = {3.4f, 1.3f}}}, TalkerAnchor::Center));
    saveProvider.SetShown(SuperHardLevelSaveProvider::LobbyTutorialId);
    lesson.End();
}

// Before the level

bool SuperHardLevelPlayWindowTutorial::CheckCanBeShowed() {
    return !saveProvider.IsShown(SuperHardLevelSaveProvider::PlayWindowTutorialId) &&
           saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId) && superHardLevelController.IsOnSuperHardLevel();
}

/// Once, also when it was cut short.
Task<> SuperHardLevelPlayWindowTutorial::Play() {
    AtEnd shown([this] { saveProvider.SetShown(SuperHardLevelSaveProvider::PlayWindowTutorialId); });
    Lesson lesson(SuperHardLevelSaveProvider::PlayWindowTutorialId);
    const Ref<WindowController> window = node->FindAbove<WindowController>();
    co_await Until([window] { return !window || window->IsShown(); });
    if (!window) co_return;
    TutorScreenArgs step = Line(2, {{.target = node->FindNode("superHardPlayButton"), .size = {2.7f, 1.1f}}});
    step.OnActionCompleted = [&lesson](Ref<Node>) { lesson.End(); };   // the window closes with that tap
    co_await lesson.Step(std::move(step));
    lesson.End();
}

// In the level

SuperHardLevelHotelTutorial::SuperHardLevelHotelTutorial() {
    Listen<&SuperHardLevelHotelTutorial::OnGhostSpawned>();
    Listen<Level_End, &SuperHardLevelHotelTutorial::OnLevelEnd>();
    Listen<Level_Reset, &SuperHardLevelHotelTutorial::OnLevelEnd>();
}

void SuperHardLevelHotelTutorial::OnGhostSpawned(const Game_RoomGhostSpawned& e) {
    if (e.roomGhost && LevelController::IsPlayingToGame() && running.IsDone() &&
        !saveProvider.IsShown(SuperHardLevelSaveProvider::HotelTutorialId) && superHardLevelController.IsOnSuperHardLevel())
        running = Teach(e.roomGhost);
}

/// Guests wait patiently while the player can do nothing for them.
static void FreezeOrders(bool freeze) {
    for (Guest* guest : Guest::EnabledGuests())
        if (guest->Order()) guest->Order()->Freeze(SuperHardLevelSaveProvider::HotelTutorialId, freeze);
}

Task<> SuperHardLevelHotelTutorial::Teach(Ref<RoomGhost> ghost) {
    co_await Until([this] { return !levelTutorials.IsAnyTutorialsInProgress() && !(screen && screen->LockEnabled()); });
    co_await Seconds(1);
    constexpr float belowTheScore = 120;
    co_await Until([ghost] {
        return !ghost || !ghost->GhostSuite() || Layout::OnScreen(*ghost->node).y > belowTheScore || !ghost->Mover()->IsMoving();
    });
    if (!ghost || !ghost->GhostSuite()) co_return;
    const Ref<RoomGhostSuite> room = ghost->GhostSuite();
    Lesson lesson(SuperHardLevelSaveProvider::HotelTutorialId);
    FreezeOrders(true);
    AtEnd thawed([] { FreezeOrders(false); });
    co_await lesson.Step(Line(3, {{.target = ghost->node, .size = {1.4f, 1.4f}}}));
    auto isHere = [ghost] { return ghost && ghost->GhostSuite(); };
    co_await Until([=] { return !isHere() || room->Interactable()->IsActive(); });
    if (!isHere()) co_return;
    std::vector<HoleTarget> both{{.target = room->node, .size = {1.7f, 1.7f}}};
    if (const std::vector<Ref<Node>> hunter = Waypoint::GetAll("Drone"); !hunter.empty())
        both.push_back({.target = hunter.front(), .size = {1.3f, 1.5f}});
    co_await lesson.Step(Line(4, std::move(both)));
    lesson.BeginStep();
    if (!isHere()) co_return;
    room->Interactable()->Get<Interactable>()->Invoke();
    co_await Until([=] { return !isHere(); });
    if (screen) co_await screen->PlayAsync(Line(5, {}));
    saveProvider.SetShown(SuperHardLevelSaveProvider::HotelTutorialId);
    lesson.End();
}

}
