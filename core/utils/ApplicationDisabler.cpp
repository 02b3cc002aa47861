#include "core/utils/ApplicationDisabler.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"

namespace velmora {

static const Installer installer("ApplicationDisabler", [](Container& c) { c.Single<ApplicationDisabler>(); });

bool ApplicationDisabler::IsQuitting() { return EventManager::isQuitting; }
void ApplicationDisabler::MarkQuitting() { EventManager::isQuitting = true; }

void ApplicationDisabler::Quit() {
    if (IsQuitting()) return;
    MarkQuitting();
    Clock::SetScale(0);
    preferences.Save();
    EndScenes();
}

Task<> ApplicationDisabler::EndScenes() {
    for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
    co_await NextFrame();
    hasQuit = true;
}

}
