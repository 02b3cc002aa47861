/*
 * Teaches super-hard levels in three lessons: at the play button in the lobby, in the window
 * before the level, and at a ghost in the hotel. Each asks the save provider whether it was shown,
 * and the second also waits for the first to be marked. The lobby lesson goes on to start the
 * level, and the hotel lesson is set off by a ghost's arrival. All of them are coroutines that can
 * be cut short, so where the flag is set decides whether a lesson comes again.
 */
#include "level/superhard/SuperHardTutorials.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "level/ghosts/RoomGhost.h"
#include "level/orders/FrozenOrders.h"
#include "level/session/LevelController.h"
#include "level/stations/Interactable.h"
#include "level/superhard/SuperHardLevelSaveProvider.h"
#include "meta/lessons/Lesson.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"

namespace velmora {

// The name alone is enough, as it only serves to tell the lesson which window to point into.
class PlayWindow;

static const Installer hotelTutorial("SuperHardLevelHotelTutorial", [](Container& c) {
    c.Single<SuperHardLevelHotelTutorial>();
    // It works by listening from its constructor, so it has to exist before the first ghost comes.
    AtStart<SuperHardLevelHotelTutorial>(c);
});
static const Installer lobbyTutorial("SuperHardLevelLobbyTutorialActivity",
                                     [](Container& c) { c.Single<SuperHardLevelLobbyTutorialActivity>().As<LobbyStep>(); });
template struct Components<SuperHardLevelPlayWindowTutorial>;

/// What the hostess says to it: one of five lines.
static LessonStep Line(int number, std::vector<LessonPlace> at, LessonTap tap = LessonTap::Anywhere) {
    return {.says = "SuperHardLevel/SuperHardLevel/Tutorial/Hostes_" + std::to_string(number),
            .at = std::move(at),
            .stands = TalkerAnchor::Right,
            .tap = tap};
}

// In the lobby

bool SuperHardLevelLobbyTutorialActivity::IsWanted() const {
    return !saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId) && superHardLevelController.IsOnSuperHardLevel();
}

Task<> SuperHardLevelLobbyTutorialActivity::Show() {
    co_await Teach();
    // The flag tells whether the lesson was finished; if it was cut short, no level is started.
    if (starter && saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId)) co_await starter->LevelStartTask();
}

Task<> SuperHardLevelLobbyTutorialActivity::Teach() {
    Lesson lesson(SuperHardLevelSaveProvider::LobbyTutorialId);
    co_await Seconds(1);
    // The button may be gone after the second of waiting, so it is checked only now.
    if (!playButton.PlayButtonWidget) co_return;
    LessonStep step = Line(1, {{playButton.PlayButtonWidget->node, {3.7f, 1.7f}}}, LessonTap::OnIt);
    step.stands = TalkerAnchor::Center;
    // Leaves the flag unset, so the lesson is wanted again next time.
    if (!co_await lesson.Step(step)) co_return;
    saveProvider.SetShown(SuperHardLevelSaveProvider::LobbyTutorialId);
    lesson.End();
}

// Before the level

bool SuperHardLevelPlayWindowTutorial::CheckCanBeShowed() {
    return !saveProvider.IsShown(SuperHardLevelSaveProvider::PlayWindowTutorialId) &&
           saveProvider.IsShown(SuperHardLevelSaveProvider::LobbyTutorialId) && superHardLevelController.IsOnSuperHardLevel();
}

/// Once, also when his tap has cut it short.
Task<> SuperHardLevelPlayWindowTutorial::Play() {
    // True from the start, because a tap on the button may end the coroutine while it waits for
    // the step; AtEnd still runs then and marks the lesson. Only a step that returns false leaves
    // it unmarked. It must be declared before AtEnd, which refers to it while being destroyed.
    bool isSeen = true;
    AtEnd shown([this, &isSeen] {
        if (isSeen) saveProvider.SetShown(SuperHardLevelSaveProvider::PlayWindowTutorialId);
    });
    Lesson lesson(SuperHardLevelSaveProvider::PlayWindowTutorialId);
    LessonStep step = Line(2, {"superHardPlayButton"}, LessonTap::OnIt);
    step.window = windowType<PlayWindow>;
    step.isLast = true;
    isSeen = co_await lesson.Step(step);
    if (isSeen) lesson.End();
}

// In the level

SuperHardLevelHotelTutorial::SuperHardLevelHotelTutorial() {
    Listen<&SuperHardLevelHotelTutorial::OnGhostSpawned>();
    // One method serves both events, so the event is named here; the ghost's is taken from the
    // method's parameter.
    Listen<Level_End, &SuperHardLevelHotelTutorial::OnLevelEnd>();
    Listen<Level_Reset, &SuperHardLevelHotelTutorial::OnLevelEnd>();
}

void SuperHardLevelHotelTutorial::OnGhostSpawned(const Game_RoomGhostSpawned& e) {
    // Several ghosts may come while one lesson runs; only the first gets it.
    if (e.roomGhost && LevelController::IsPlayingToGame() && running.IsDone() &&
        !saveProvider.IsShown(SuperHardLevelSaveProvider::HotelTutorialId) && superHardLevelController.IsOnSuperHardLevel())
        running = Teach(e.roomGhost);
}

// The ghost may vanish during any wait, so it is checked again after each one.
Task<> SuperHardLevelHotelTutorial::Teach(Ref<RoomGhost> ghost) {
    co_await Until([this] { return !levelTutorials.IsAnyTutorialsInProgress() && !ScreenLock::IsAny(); });
    co_await Seconds(1);
    constexpr float belowTheScore = 120;
    // Waits until the ghost is low enough on the screen to be pointed at, or stands still; a
    // vanished ghost ends the wait as well.
    co_await Until([ghost] {
        return !ghost || !ghost->GhostSuite() || Layout::OnScreen(*ghost->node).y > belowTheScore || !ghost->Mover()->IsMoving();
    });
    if (!ghost || !ghost->GhostSuite()) co_return;
    const Ref<RoomGhostSuite> room = ghost->GhostSuite();
    Lesson lesson(SuperHardLevelSaveProvider::HotelTutorialId);
    // Lives as long as the lesson, so the guests' orders wait until the coroutine ends.
    FrozenOrders patient(SuperHardLevelSaveProvider::HotelTutorialId);
    if (!co_await lesson.Step(Line(3, {{ghost->node, {1.4f, 1.4f}}}))) co_return;
    auto isHere = [ghost] { return ghost && ghost->GhostSuite(); };
    // The room can be used only once it is active, and the next line points at it.
    co_await Until([=] { return !isHere() || room->Interactable()->IsActive(); });
    if (!isHere()) co_return;
    if (!co_await lesson.Step(Line(4, {{room->node, {1.7f, 1.7f}}, {"Drone", {1.3f, 1.5f}}}))) co_return;
    lesson.BeginStep();
    if (!isHere()) co_return;
    // Does the room's action for the player, then waits for the ghost to go.
    room->Interactable()->Get<Interactable>()->Invoke();
    co_await Until([=] { return !isHere(); });
    LessonStep last = Line(5, {});
    last.isDark = false;
    co_await lesson.Say(last);
    // Set only after the last words: a lesson broken off earlier starts anew with a later ghost.
    saveProvider.SetShown(SuperHardLevelSaveProvider::HotelTutorialId);
    lesson.End();
}

}
