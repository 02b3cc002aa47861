/*
 * Decides when the contest window needs explaining and leads the player through the steps that a
 * subclass lists. IsDue wants the window in front, showing this contest and not an ended one, with
 * its tasks open to him. Show waits for the window to settle, picks the full or the short lesson
 * and plays it step by step.
 */
#include "tournaments/course/ContestTutor.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "meta/lessons/Lesson.h"
#include "tournaments/course/ContestWindow.h"
#include "tournaments/tasks/TournamentQuestController.h"

namespace velmora {

bool ContestTutor::IsUntold(bool isFirst) const {
    const ContestSave::Last saved = *Shown().Saved().last;
    if (isFirst) return !saved.hasTutorShown;
    return saved.hasTutorShown && !saved.hasTutorShownOnTournamentRestart && Shown().HasPlayedInLast30Days();
}

/// The few words are about the tasks: until he looks at them they wait.
bool ContestTutor::IsDue() const {
    const Ref<ContestWindow> window = windows.CurrentWindow<ContestWindow>();
    return window && &window->contest == &Shown() && !window->Over() && window->CanOpen(ContestTab::Task) &&
           (IsUntold(true) || (IsUntold(false) && window->IsOpen(ContestTab::Task)));
}

Task<> ContestTutor::Show() {
    const Ref<ContestWindow> window = windows.CurrentWindow<ContestWindow>();
    co_await Until([&] { return !window || !window->IsActive() || window->IsShown(); });
    // Asked again, because the window may have gone or turned to another tab during the wait.
    if (!window || !IsDue()) co_return;
    const bool isFirst = IsUntold(true);
    const bool canBeginTask = window->IsOpen(ContestTab::Task) && !window->tasks.GetActiveQuest() && !window->tasks.QuestsAreOver();
    Lesson lesson(std::string(Id()) + (isFirst ? "_main_window" : "_main_window_return"));
    int number = 0;
    for (const Step& step : Steps(isFirst)) {
        // Counted before the skip, so a step keeps its number: with the fourth left out, the third
        // is followed by 5.
        ++number;
        if (step.isPress && !canBeginTask) continue;
        LessonStep said{.says = Format("{0}/Tutorial/Step{1}", Terms(), step.text), .stands = TalkerAnchor::Center, .number = number};
        if (!step.at.empty()) {
            said.at = {step.at.c_str()};
            said.stands = step.stands;
        }
        said.tap = step.isPress ? LessonTap::OnIt : LessonTap::Anywhere;
        if (!co_await lesson.Step(said)) co_return;
    }
    const ContestSave::Last saved = *Shown().Saved().last;
    saved.hasTutorShown = saved.hasTutorShownOnTournamentRestart = true;   // the short one is for the next contest
    StateChangedEvent::Fire();
    lesson.End();
}

}
