/*
 * Starts the lessons that are available when a level starts, all side by side, and stops them when
 * it ends or is reset. The running tasks are held in one list, which is the only handle for
 * stopping them.
 */
#include "level/tutorial/LevelTutorialController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer levelTutorialControllerInstaller("LevelTutorialController", [](Container& c) {
    c.Single<LevelTutorialController>().As<IStateControllerInterface>();
});

LevelTutorialController::LevelTutorialController() {
    Listen<Level_Started, &LevelTutorialController::OnLevelStarted>();
    Listen<Level_End, &LevelTutorialController::OnLevelEnd>();
    Listen<Level_Reset, &LevelTutorialController::OnLevelEnd>();
}

bool LevelTutorialController::IsAnyTutorialsInProgress() const {
    for (const ILevelTutorial& tutorial : tutorials)
        if (tutorial.InProgress()) return true;
    return false;
}

void LevelTutorialController::OnLevelStarted() {
    // Clears what is left of an earlier start, so that a second Level_Started can't leave the same
    // lesson running twice.
    OnLevelEnd();
    if (!IsEnabled) return;
    for (ILevelTutorial& tutorial : tutorials)
        if (tutorial.IsAvailable()) playing.push_back(tutorial.Play());
}

void LevelTutorialController::OnLevelEnd() {
    // The list is emptied before the first Stop, so anything that runs because of it already finds
    // no lessons playing.
    for (Task<>& each : std::exchange(playing, {})) each.Stop();
}

}
