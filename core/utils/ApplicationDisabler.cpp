/*
 * Ends the game in a fixed order: listeners, the quitting flag, the halt of time, the preferences,
 * then the scenes. EndScenes waits a frame and then for the work in lastWork before it sets
 * hasQuit.
 */
#include "core/utils/ApplicationDisabler.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include <algorithm>

namespace velmora {

static const Installer applicationDisablerInstaller("ApplicationDisabler", [](Container& c) { c.Single<ApplicationDisabler>(); });

bool ApplicationDisabler::IsQuitting() { return EventManager::isQuitting; }

void ApplicationDisabler::Quit() {
    if (IsQuitting()) return;
    // Comes before the flag, so listeners can still fire events.
    OnQuit();
    EventManager::isQuitting = true;
    Clock::SetScale(0);
    preferences.Save();
    EndScenes();
}

Task<> ApplicationDisabler::EndScenes() {
    // Goes through a copy, as unloading may change the list of loaded scenes.
    for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
    co_await NextFrame();
    co_await Until([this] { return std::ranges::all_of(lastWork, [](const AnyTask& work) { return work.IsDone(); }); });
    hasQuit = true;
}

}
