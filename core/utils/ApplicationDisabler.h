#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class Preferences;
class Scenes;

/// Ends the game once and in good order.
class ApplicationDisabler : public Object {
public:
    /// Time stands still, settings are written, scenes end. May be called again and again.
    void Quit();
    /// Raised once, while everything still works. What must be finished first is handed over here.
    CallbackList<> OnQuit;
    void FinishBeforeEnd(AnyTask work) { lastWork.push_back(std::move(work)); }
    /// From the first call on: nothing new begins and no event is fired.
    static bool IsQuitting();
    /// The frame loop may stop.
    bool HasQuit() const { return hasQuit; }

private:
    Task<> EndScenes();

    Preferences& preferences = Inject();
    Scenes& scenes = Inject();
    std::vector<AnyTask> lastWork;
    bool hasQuit = false;
};

}
