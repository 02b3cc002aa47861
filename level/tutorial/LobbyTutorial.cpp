#include "level/tutorial/LobbyTutorial.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"

namespace velmora {

LobbyTutorial::LobbyTutorial(std::string id) : id(std::move(id)) {
    EventManager::Fire(TutorialStart{this->id});
    if (screen) screen->Lock(true);
}

LobbyTutorial::~LobbyTutorial() {
    if (!screen) return;
    screen->HideTutor();
    screen->Lock(false);
}

void LobbyTutorial::BeginStep() { EventManager::Fire(TutorialStep{id, ++step}); }

Task<> LobbyTutorial::Step(TutorScreenArgs args) {
    BeginStep();
    if (!screen) return {};
    return screen->PlayAsync(std::move(args));
}

void LobbyTutorial::End() {
    if (!std::exchange(hasEnded, true)) EventManager::Fire(TutorialEnd{id});
}

}
