/*
 * Tasks from which a level's behaviour tree builds its lessons: they show steps, lock the player
 * out, wait for the level or the tutor screen, and read or write what the player has already
 * learned. OnStart sets a task up, and OnUpdate answers Running until its condition holds; the
 * tasks that only ask a question answer Success or Failure at once. Lessons are remembered in the
 * player's state or by ObjectivesRewardController, so they outlast the tree. The constant at the
 * end makes the types known to TreeTasks.
 */
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/TutorialEvents.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/people/Guest.h"
#include "level/people/SceneObject.h"
#include "level/session/LevelController.h"
#include "level/tutorial/LevelTutorialController.h"
#include "messages/CommonKeysData.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

namespace {

/// Shows one step of a lesson until the player has done it:
/// {"Tutor": "Tutor/FirstJuice", "targets": [{"target": "juice-bar"}], "uniqueTutorialId": "first-level", "tutorEvent": 3}
/// A target with a "dragTo" has to be dragged there.
class Tutor : public TreeTask {
    struct Hole {
        SceneObject target, dragTo;
        Size holeSize{1, 1}, holePosition;
        void Describe(Fields& f) { f(FIELDS(target, dragTo, holeSize, holePosition)); }
    };

    void Describe(Fields& f) override {
        f(FIELDS(locale, targets, portrait, anchor, position, direction, interactionDelayMs));
        f(FIELDS(fadeImmediately, noFingers, fireTutorEvent, tutorEvent, uniqueTutorialId));
    }

    void OnStart() override {
        // The cast comes before the division, so fractions survive: 1500 ms become 1.5 s, where
        // whole numbers would give 1.
        TutorScreenArgs step{.Fade = fadeImmediately, .NoFingers = noFingers, .InteractionDelay = float(interactionDelayMs) / 1000};
        // A target that isn't found in the scene is left out, and the step goes on with the
        // others.
        for (const Hole& hole : targets)
            if (const Ref<Node> target = hole.target.Find()) {
                step.Targets.push_back({target, hole.holeSize, hole.holePosition});
                // Without a named dragTo, or with one that isn't found, the target is only pointed
                // at and no drag is asked for.
                if (const Ref<Node> end = hole.dragTo.IsNamed() ? hole.dragTo.Find() : nullptr)
                    step.Targets.back().HighlightParams = {.MoveEndPoint = end};
            }
        // Sent before it is known whether there is anything to show, so even an empty step is
        // reported. The id falls back to Own().name when uniqueTutorialId is empty.
        if (fireTutorEvent) EventManager::Fire(TutorialStep{uniqueTutorialId->empty() ? Own().name : *uniqueTutorialId, tutorEvent});
        // The portrait isn't None by default, so a step that should only point has to set None, or
        // a talker is added to it.
        if (portrait != TalkerPortrait::None)
            step.TalkerDates.push_back({*locale, portrait, anchor, position, direction, noFingers || step.Targets.empty()});
        // With neither targets nor a talker nothing is played, and OnUpdate then succeeds as soon
        // as no step is on the screen.
        if (screen && !(step.Targets.empty() && step.TalkerDates.empty())) screen->Play(std::move(step));
    }
    // A missing screen counts as done, so the tree doesn't hang where there is no tutor screen.
    TaskStatus OnUpdate() override { return screen && screen->IsShown() ? TaskStatus::Running : TaskStatus::Success; }
    void OnEnd() override {
        // OnUpdate succeeds only once the screen is hidden, so a step still visible here belongs
        // to a task that was ended early, and it would otherwise stay up.
        if (screen && screen->IsShown()) screen->HideTutor();
    }

    Var<std::string> locale, uniqueTutorialId;
    std::vector<Hole> targets;
    TalkerPortrait portrait = TalkerPortrait::Riruzo;
    TalkerAnchor anchor = TalkerAnchor::TopLeft;
    Size position;
    TalkerDirection direction = TalkerDirection::Right;
    int interactionDelayMs = 0, tutorEvent = -1;
    bool fadeImmediately = true, noFingers = false, fireTutorEvent = true;
    SceneSingleton<TutorScreen> screen;
};

/// What it locks is free again when its tree ends, at the latest.
class LockingTask : public TreeTask {
protected:
    // A second call replaces the task's own lock instead of adding one, so each task holds one at
    // most.
    void Lock() { lock.emplace(); }
    // The task that unlocks is usually not the one that locked, so the locks of all LockingTasks
    // in the tree are released, including one taken by WaitForLevelStart.
    void Unlock() {
        for (const Ref<LockingTask>& task : Tree().Tasks<LockingTask>()) task->lock.reset();
    }

private:
    void OnTreeEnd() override { lock.reset(); }
    std::optional<ScreenLock> lock;
};

/// {"TutorLock": true}: the player can do nothing until {"TutorLock": false}.
class TutorLock : public LockingTask {
    void Describe(Fields& f) override { f(FIELDS(enable, fireTutorEvent)); }
    TaskStatus OnUpdate() override {
        // A lock also reports the lesson's start and an unlock its end, unless fireTutorEvent is
        // off.
        if (fireTutorEvent && enable) EventManager::Fire(TutorialStart{Own().name});
        else if (fireTutorEvent) EventManager::Fire(TutorialEnd{Own().name});
        if (enable) Lock();
        else Unlock();
        return TaskStatus::Success;
    }
    bool enable = false, fireTutorEvent = true;
};

/// The guest waits as long as it takes, as soon as he waits for something.
class TutorFreezeOrder : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(guest, freeze)); }
    TaskStatus OnUpdate() override {
        // The variable may hold no node yet; that is treated like a guest without an order, and
        // the task keeps running.
        const Ref<Guest> who = *guest ? (*guest)->Get<Guest>() : Ref<Guest>();
        if (!who || !who->Order()) return TaskStatus::Running;
        who->Order()->Freeze(Own().name, *freeze);
        return TaskStatus::Success;
    }
    Var<Ref<Node>> guest;
    Var<bool> freeze{true};
};

// Succeeds once the level is being played. With tutorLockOnStart the lock is taken in the event's
// handler, without waiting for the tree's next update, and it stays until a later task unlocks or
// the tree ends.
class WaitForLevelStart : public LockingTask {
    void Describe(Fields& f) override { f(FIELDS(tutorLockOnStart)); }
    void OnStart() override {
        if (tutorLockOnStart) Listen<Level_Started, &WaitForLevelStart::OnLevelStarted>();
    }
    void OnLevelStarted() { Lock(); }
    TaskStatus OnUpdate() override { return LevelController::IsPlayingToGame() ? TaskStatus::Success : TaskStatus::Running; }
    bool tutorLockOnStart = false;
};

// Looks at the present state, so it succeeds at once when no level is being played.
// WaitForLevelEndEvent instead waits for the next Level_End, whatever the state is.
class WaitForLevelEnd : public TreeTask {
    TaskStatus OnUpdate() override { return LevelController::IsPlayingToGame() ? TaskStatus::Running : TaskStatus::Success; }
};

/// For an event that comes from now on.
template <class Event> class WaitForNext : public TreeTask {
    void OnStart() override {
        // The task may be started again, and an event left from its last run would then end the
        // new wait at once.
        hasCome = false;
        Listen<Event, &WaitForNext::OnEvent>();
    }
    void OnEvent() { hasCome = true; }
    TaskStatus OnUpdate() override { return hasCome ? TaskStatus::Success : TaskStatus::Running; }
    bool hasCome = false;
};
class WaitForLevelPrepareEvent : public WaitForNext<Level_Prepare> {};
class WaitForLevelEndEvent : public WaitForNext<Level_End> {};

/// Waits until a step is shown, or none.
class CheckTutorScreen : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(IsShown)); }
    // A missing screen counts as not shown: waiting for none succeeds, waiting for a step goes on.
    TaskStatus OnUpdate() override { return (screen && screen->IsShown()) == IsShown ? TaskStatus::Success : TaskStatus::Running; }
    bool IsShown = false;
    SceneSingleton<TutorScreen> screen;
};

/// The player knows from now on what such a goal is: {"UnlockObjective": "Smile"}.
class UnlockObjective : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(objectiveType)); }
    void OnStart() override { rewards->PassObjectiveTuror(objectiveType); }
    ObjectiveType objectiveType = ObjectiveType::Gold;
    Lazy<ObjectivesRewardController> rewards = Inject();
};

/// He knows it already.
class IsObjectiveTutorPassed : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(objectiveType)); }
    TaskStatus OnUpdate() override {
        // With lessons switched off every goal counts as known. Failure is no error here; it tells
        // the tree that the lesson is still due.
        const bool isKnown = !lessons->IsEnabled || rewards->IsObjectiveTutorPassed(objectiveType);
        return isKnown ? TaskStatus::Success : TaskStatus::Failure;
    }
    ObjectiveType objectiveType = ObjectiveType::Gold;
    Lazy<ObjectivesRewardController> rewards = Inject();
    Lazy<LevelTutorialController> lessons = Inject();
};

/// {"LessonLearned": "$lesson"}: the player has had it. {"LearnLesson": "$lesson"} remembers that.
class LessonLearned : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(lesson)); }
    TaskStatus OnUpdate() override {
        // A key that was never set gives null and counts as not learned, the same as a stored
        // false.
        const bool* known = stateProvider->State().commonKeys.OrNew().keys.Find(*lesson);
        return !lessons->IsEnabled || (known && *known) ? TaskStatus::Success : TaskStatus::Failure;
    }

protected:
    Var<std::string> lesson;
    Lazy<IStateProvider> stateProvider = Inject();
    Lazy<LevelTutorialController> lessons = Inject();
};
// Inherits the lesson field and its description, so it writes the very key that LessonLearned
// reads, and both take the same parameter in a tree.
class LearnLesson : public LessonLearned {
    TaskStatus OnUpdate() override {
        stateProvider->State().commonKeys.OrNew().keys.Set(*lesson, true);
        EventManager::Fire(StateChangedEvent());
        return TaskStatus::Success;
    }
};

class UnlockHotelChooser : public TreeTask {
    void OnStart() override {
        // This lesson has a flag of its own in the progress and isn't kept among the common keys,
        // so LessonLearned can't see it.
        stateProvider->State().progress.OrNew().hotelChooserTutorShown = true;
        EventManager::Fire(StateChangedEvent());
    }
    Lazy<IStateProvider> stateProvider = Inject();
};

// Initialised at program start for the sake of the Add call; the comma expression just supplies a
// value. A new task type has to be added to this list, while the shared bases LockingTask and
// WaitForNext stay out of it.
const bool lessonTasksAreKnown =
    (TreeTasks::Add<Tutor, TutorLock, TutorFreezeOrder, WaitForLevelStart, WaitForLevelEnd, WaitForLevelPrepareEvent, WaitForLevelEndEvent,
                    CheckTutorScreen, UnlockObjective, IsObjectiveTutorPassed, LessonLearned, LearnLesson, UnlockHotelChooser>(),
     true);
}

}
