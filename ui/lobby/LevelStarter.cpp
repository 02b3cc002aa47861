/*
 * Carries a press on Play through to a running level. The press is only a flag at first; a lobby
 * step turns it into a start when its turn comes, while a watch logs the reason if the flag still
 * stands after two seconds. A start then checks lives, asks the questions and hands over to
 * GameController, and a retry enters the same path without the flag.
 */
#include "ui/lobby/LevelStarter.h"
#include "core/events/SceneEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/ui/ComponentTypes.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/LivesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/lobby/LivesWidget.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr const char* BlockerId = "LevelStarter.LevelStartTask";
static constexpr double patience = 2;   // seconds

template struct Components<LevelStarter>;

static constexpr const char* StepId = "LevelStarter";
struct PressOnPlay : LobbyStep {
    std::string ActivityId() const override { return StepId; }
    bool MayBegin() const override { return !windows.HasWindowLoadingInCoroutine(); }
    bool IsWanted() const override { return starter && starter->IsPressed(); }
    bool IsCalledFor() const override { return true; }
    Task<> Show() override { return starter->LevelStartTask(); }
    SceneSingleton<LevelStarter> starter;
};
static const LobbySteps<PressOnPlay> steps;

void LevelStarter::OnEnable() { Listen<UnloadingHotelBegin, &LevelStarter::Forget>(); }

/// The press was meant for the hotel that is being left. One that has begun may be what leads to another hotel.
void LevelStarter::Forget() {
    if (!isRunning) startFromMenu = false;
}

void LevelStarter::StartFromMenu() {
    startFromMenu = true;
    // Further presses while a watch runs share it, so the log gets one warning and not one for
    // each tap.
    if (watching.IsDone()) watching = WatchStart();
}

Task<> LevelStarter::WatchStart() {
    co_await RealSeconds(patience);
    if (!startFromMenu) co_return;
    std::string reason = isRunning ? "a window is still being loaded" : lobby ? lobby->WhyNotShown(StepId) : "there is no lobby";
    Log::Warning("Play has led nowhere for {0} seconds: {1}", patience, reason);
}

// A call during a start begins nothing, and its isRetryLevel has no effect.
Task<> LevelStarter::LevelStartTask(bool isRetryLevel) {
    if (isRunning) {
        Log::Warning("A level is being started already");
        return starting;
    }
    return starting = Start(isRetryLevel);
}

Task<> LevelStarter::Start(bool isRetryLevel) {
    isRunning = true;
    // Runs on each way out, an exception included; otherwise one failed start would refuse all
    // later ones.
    AtEnd ended([this] { isRunning = false; });
    co_await Until([this] { return !windows.HasWindowLoadingInCoroutine(); });
    // Cleared before the lives window can open, so that a player who reads it for more than two
    // seconds is not logged as stuck.
    startFromMenu = false;
    if (!co_await CanStart()) {
        Log::Info("The level does not start: no life is left");
        // Comes before the offer below, which a hidden lobby would refuse.
        if (isRetryLevel) game->StartMenu();   // the level that was played is over
        if (donated) donated->TryShowOnLevelStart();
        if (lobby) lobby->LivesWidget()->Remind();
        co_return;
    }
    ActivityBlocker blocker(BlockerId);
    for (ILevelStartQuestion& question : questions)
        if (!co_await question.Ask()) {
            if (isRetryLevel) game->StartMenu();
            co_return;
        }
    game->StartLevel(false, isRetryLevel);
}

void LevelStarter::RetryLevel() {
    game->ResetLevel();
    superHardLevel->OnLevelReset();
    LevelStartTask(true);
}

Task<bool> LevelStarter::CanStart() {
    if (IOwnLives* own = IOwnLives::Here()) {
        if (!own->CanStartLevel()) co_await windows.ShowWindowCoroutine<AdditionalWindow>("lobby");
        co_return own->CanStartLevel();
    }
    // With donated lives at hand no window opens: the answer is still no at zero lives, and Start
    // then offers them. After the window the count is read again, as a life may have been bought.
    if (lives.Lives() < 1 && !(donated && donated->HasSome())) co_await windows.ShowWindowCoroutine<AdditionalWindow>("lobby");
    co_return lives.Lives() > 0;
}

}
