#include "meta/lessons/Lesson.h"
#include "core/EventManager.h"
#include "core/events/TutorialEvents.h"

namespace velmora {

TutorScreenArgs Pointing(Ref<Node> target, std::string term, TalkerPortrait who, Size hole) {
    TutorScreenArgs step;
    if (target) step.Targets = {{.target = target, .size = hole}};
    if (!term.empty()) step.TalkerDates = {{.Term = std::move(term), .Portrait = who, .ShowTapToContinue = !target}};
    step.Fade = true;
    return step;
}

Lesson::Lesson(std::string id) : id(std::move(id)) {
    EventManager::Fire(TutorialStart{this->id});
    if (screen) screen->Lock(true);
}

Lesson::~Lesson() {
    if (!screen) return;
    screen->HideTutor();
    screen->Lock(false);
}

void Lesson::BeginStep() { EventManager::Fire(TutorialStep{id, ++step}); }

Task<> Lesson::Step(TutorScreenArgs args) {
    BeginStep();
    return Say(std::move(args));
}

Task<> Lesson::Say(TutorScreenArgs args) {
    if (!screen) return {};
    return screen->PlayAsync(std::move(args));
}

void Lesson::LetPlayerAct(bool free) {
    if (screen) screen->Lock(!free);
}

void Lesson::End() {
    if (!std::exchange(hasEnded, true)) EventManager::Fire(TutorialEnd{id});
}

}
