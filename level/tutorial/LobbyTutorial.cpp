/*
 * Frames a lobby lesson by the life of one object: the constructor reports the start and locks the
 * screen, the destructor hides the step and unlocks. In between, Step reports and shows a numbered
 * step, while Say shows one without reporting it. The end is reported only by End, so a lesson
 * dropped halfway sends no TutorialEnd.
 */
#include "level/tutorial/LobbyTutorial.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"

namespace velmora {

TutorScreenArgs Pointing(Ref<Node> target, std::string term, TalkerPortrait who, Size hole) {
    TutorScreenArgs step;
    if (target) step.Targets = {{.target = target, .size = hole}};
    // Without a target there is nothing to press, so the player is told to tap to continue.
    if (!term.empty()) step.TalkerDates = {{.Term = std::move(term), .Portrait = who, .ShowTapToContinue = !target}};
    step.Fade = true;
    return step;
}

LobbyTutorial::LobbyTutorial(std::string id) : id(std::move(id)) {
    // The parameter id has been moved from by now, so the member has to be named.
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
    return Say(std::move(args));
}

Task<> LobbyTutorial::Say(TutorScreenArgs args) {
    if (!screen) return {};
    return screen->PlayAsync(std::move(args));
}

void LobbyTutorial::LetPlayerAct(bool free) {
    if (screen) screen->Lock(!free);
}

void LobbyTutorial::End() {
    // The exchange lets only the first call report the end.
    if (!std::exchange(hasEnded, true)) EventManager::Fire(TutorialEnd{id});
}

}
