/*
 * Runs one lesson in two steps that are called from two places: the first in the hotel, the second
 * in the win window. Between them lesson stays open, and isAwaitingWinWindow tells the second call
 * that the first step was seen. Only the end of the second step or Skip stores that the tutorial
 * was shown, so a run that breaks off stores nothing. Abort, which Level_Reset calls too, clears
 * both members.
 */
#include "level/early/EarlyLevelCompletionTutorialController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/windows/WinWindowObjectivesTooltip.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"
#include "meta/lessons/TutorialSkip.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

static const Installer earlyLevelCompletionTutorialControllerInstaller("EarlyLevelCompletionTutorialController", [](Container& c) {
    c.Single<EarlyLevelCompletionTutorialController>();
});

EarlyLevelCompletionTutorialController::EarlyLevelCompletionTutorialController() {
    Listen<Level_Reset, &EarlyLevelCompletionTutorialController::Abort>();
}

bool EarlyLevelCompletionTutorialController::IsTutorialShown() const {
    const auto& common = state.State().commonKeys;
    const bool* isShown = common ? common->keys.Find(std::string(TutorialId)) : nullptr;
    // A missing map or key counts as not shown.
    return isShown && *isShown;
}

Task<> EarlyLevelCompletionTutorialController::TryPlayBeforeWinWindow() {
    // The waypoint is looked up only if the tutorial has not been shown yet and the screen is
    // there and not in use. Without a node to point at, no lesson starts.
    const Ref<Node> score = IsTutorialShown() || !screen || screen->IsShown() ? Ref<Node>() : Waypoint::Get("score-obj-widget");
    if (!score) co_return;
    Log::Info("[EarlyLevelCompletionTutorialController] Start Tutorial");
    lesson.emplace(std::string(TutorialId));
    const bool isSeen = co_await lesson->Step({.says = "Tutorials/FtueTutorials/FastLevelEnd/Tutorial/Hostess/Step1",
                                               .at = {{score, {3.6f, 0.6f}}},
                                               .stands = TalkerAnchor::Center,
                                               .tap = LessonTap::Anywhere});
    // Abort may have run during the wait, on Level_Reset for example, so lesson is asked again. On
    // success it stays open for the win window.
    isAwaitingWinWindow = isSeen && lesson.has_value();
    if (!isAwaitingWinWindow) Abort();
}

Task<> EarlyLevelCompletionTutorialController::TryPlayInWinWindowAsync(Ref<WinWindowObjectivesTooltip> coins) {
    if (!isAwaitingWinWindow) co_return;
    // Armed after the check above, it lets go of the lesson on every way out from here.
    AtEnd over([this] { Abort(); });
    const Ref<Node> shown = co_await coins->ShowForTutorial();
    if (!lesson || !shown) co_return;
    const bool isSeen = co_await lesson->Step({.says = "Tutorials/FtueTutorials/FastLevelEnd/Tutorial/Hostess/Step3",
                                               .at = {shown},
                                               .stands = TalkerAnchor::BottomRight,
                                               .tap = LessonTap::Anywhere});
    if (coins) coins->HideTutorial();
    // Leaving here stores nothing, so IsTutorialShown stays false.
    if (!isSeen || !lesson) co_return;
    SetTutorialShown();
    lesson->End();
}

void EarlyLevelCompletionTutorialController::SetTutorialShown() {
    Log::Info("[EarlyLevelCompletionTutorialController] Tutorial is completed");
    state.State().commonKeys.OrNew().keys.Set(std::string(TutorialId), true);
    StateChangedEvent::Fire();
}

void EarlyLevelCompletionTutorialController::Skip() {
    // Stored before Abort, because its log line asks IsTutorialShown to tell finished from
    // aborted.
    if (!IsTutorialShown()) SetTutorialShown();
    Abort();
}

void EarlyLevelCompletionTutorialController::Abort() {
    if (lesson) Log::Info("[EarlyLevelCompletionTutorialController] {0}", IsTutorialShown() ? "Finish Tutorial" : "Tutorial is aborted");
    isAwaitingWinWindow = false;
    lesson.reset();
}

static bool SkipEarlyCompletion() {
    EarlyLevelCompletionTutorialController& lesson = Inject();
    lesson.Skip();
    return true;
}
static const TutorialSkip skipEarlyCompletion("EarlyLevelCompletion", {.level = &LevelAt<0, 0, 0>, .skip = &SkipEarlyCompletion});

}
