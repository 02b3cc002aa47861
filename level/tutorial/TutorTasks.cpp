/*
 * Supplies the steps from which behaviour trees build tutorials: locking and unlocking the game,
 * reporting progress, moving the camera, scrolling, and handling windows, the back key, boosters
 * and upgrades. Each task reads its settings through Describe and answers with a TaskStatus; those
 * that take time prepare in OnStart and return Running from OnUpdate. EnableTutor and
 * AddBackButtonControllerBlocker hold something beyond their own update and give it back in
 * OnTreeEnd, so a tree that stops halfway leaves no lock behind. CameraTo does the camera's work
 * for an animator state instead of a tree.
 */
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/TutorialEvents.h"
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/time/Clock.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Curve.h"
#include "level/upgrades/IsUpgradeReceived.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorSaveBlockerator.h"
#include "state/wallet/BoostersController.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/lobby/IStageUI.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// Begins a lesson: the player can do nothing, nothing is saved and nothing pops up until DisableTutor, or the tree's end. Fails
/// while something else is going on.
class EnableTutor : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(uniqueTutorialId, checkWindows, checkActivities)); }
    // False once the lesson is released, since an empty lobby marks a task that holds nothing.
    bool IsOf(const std::string& id) const { return lobby && *uniqueTutorialId == id; }
    // Called by DisableTutor and again at the tree's end; the test of lobby turns the second call
    // into nothing, so the save blocker is cleared once for each start.
    void Release() {
        if (!lobby) return;
        lobby.reset();
        saves->ClearBlocker(heldId);
        screen.reset();
    }

private:
    TaskStatus OnUpdate() override {
        // Tested before anything is taken, so a failed start has nothing to undo. Either check can
        // be switched off in the tree's data.
        if ((checkWindows && windows->IsBusy()) || (checkActivities && activities->IsActivityRunning())) return TaskStatus::Failure;
        if (uniqueTutorialId->empty()) throw std::runtime_error("a lesson needs an id");
        lobby.emplace(*uniqueTutorialId);
        // The id is copied because uniqueTutorialId is a tree variable and may hold something else
        // by the time Release has to clear this blocker.
        saves->AddBlocker(heldId = *uniqueTutorialId);
        screen.emplace();
        EventManager::Fire(TutorialStart{*uniqueTutorialId});
        return TaskStatus::Success;
    }
    void OnTreeEnd() override { Release(); }

    Var<std::string> uniqueTutorialId;
    bool checkWindows = true, checkActivities = true;
    std::optional<ActivityBlocker> lobby;
    std::optional<ScreenLock> screen;
    std::string heldId;
    Lazy<TutorSaveBlockerator> saves = Inject();
    Lazy<WindowManager> windows = Inject();
    Lazy<ActivitiesController> activities = Inject();
};

// Ends a lesson by looking through its own tree for EnableTutor tasks that hold this id. The locks
// are gone before TutorialEnd is fired, so its listeners find the game released. The event is
// fired and the task succeeds even if no task held the id.
class DisableTutor : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(uniqueTutorialId)); }
    TaskStatus OnUpdate() override {
        for (const Ref<EnableTutor>& lesson : Tree().Tasks<EnableTutor>())
            if (lesson->IsOf(*uniqueTutorialId)) lesson->Release();
        EventManager::Fire(TutorialEnd{*uniqueTutorialId});
        return TaskStatus::Success;
    }
    Var<std::string> uniqueTutorialId;
};

/// Tells how far the player has come: {"StepTutor": "first-juice", "step": 2}.
class StepTutor : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(uniqueTutorialId, step)); }
    TaskStatus OnUpdate() override {
        EventManager::Fire(TutorialStep{*uniqueTutorialId, step});
        return TaskStatus::Success;
    }
    Var<std::string> uniqueTutorialId;
    int step = 1;
};

/// Moves the camera until it shows this part of the hotel.
class SetCamera : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(bounds, time)); }
    void OnStart() override {
        if (!camera) throw std::runtime_error("there is no camera");
        // The way is measured from where the camera stands now, so the task can begin from any
        // view.
        from = camera->CameraBounds();
        start = Clock::Now();
    }
    TaskStatus OnUpdate() override {
        // The part of the time that has passed, at most 1. A time of zero or less gives 1 at once,
        // which makes the camera jump and the task succeed in its first update.
        const float way = *time > 0 ? std::min(1.f, float(Clock::Now() - start) / *time) : 1;
        // Eases in and out: the speed is zero at both ends. After 0.5 of 2 seconds way is 0.25 and
        // share is 0.0625 * 2.5 = 0.15625, so an x going from 100 to 300 stands at 131.25.
        const float share = way * way * (3 - 2 * way);
        auto between = [share](float a, float b) { return a + (b - a) * share; };
        camera->SetBounds({between(from.x, bounds.x), between(from.y, bounds.y), between(from.w, bounds.w), between(from.h, bounds.h)});
        return way < 1 ? TaskStatus::Running : TaskStatus::Success;
    }
    Rect bounds, from;
    Var<float> time{1};
    double start = 0;
    SceneSingleton<BoundedCamera> camera;
};

/// Moves the camera to this part of the hotel while a state lasts.
struct CameraTo : StateHook {
    void Describe(Fields& f) override { f(FIELDS(bounds, curve)); }
    void OnEnter(Animator&) override { from = camera ? camera->CameraBounds() : Rect(); }
    // Normalized time may run past 1 when a state lasts longer than its clip, so it is capped
    // before the curve is asked.
    void OnUpdate(Animator& animator) override { Show(curve(std::min(1.f, animator.NormalizedTime()))); }
    // Leaves the camera at bounds even if the state is cut short or the curve does not end at 1,
    // as the curve is not used here.
    void OnExit(Animator&) override { Show(1); }
    void Show(float share) {
        auto between = [share](float a, float b) { return a + (b - a) * share; };
        if (camera)
            camera->SetBounds({between(from.x, bounds.x), between(from.y, bounds.y), between(from.w, bounds.w), between(from.h, bounds.h)});
    }
    Rect bounds, from;
    Curve curve;
    SceneSingleton<BoundedCamera> camera;
};

/// Scrolls a list until one of the things in it stands in its middle: {"CenterOnChild": "$list", "child": "$card"}, or the first with
/// "childIndex": 0; -1 is the last.
class CenterOnChild : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(scrollRect, child, childIndex, duration, ease)); }
    void OnStart() override {
        const Ref<Node> wanted = Wanted();
        // OnStart can not return a status, so a missing list or child is remembered here and
        // becomes a Failure in OnUpdate.
        isFound = bool(wanted);
        if (!isFound) return;
        if (duration > 0) scrolling = ScrollHelper::CentredOnChildByTime(**scrollRect, *wanted, duration, ScrollHelper::middle, ease);
        else ScrollHelper::CentredOnChild(**scrollRect, *wanted);
    }
    // A given child wins over childIndex. Negative indices count from the end: with five children
    // -1 becomes 4, while -6 becomes -1 and finds nothing, as does 5. An empty list finds nothing
    // for any index.
    Ref<Node> Wanted() const {
        if (!*scrollRect || *child) return *scrollRect ? *child : Ref<Node>();
        const std::vector<Node*>& all = (*scrollRect)->Children();
        const int index = *childIndex < 0 ? int(all.size()) + *childIndex : *childIndex;
        return index >= 0 && index < int(all.size()) ? all[std::size_t(index)] : Ref<Node>();
    }
    TaskStatus OnUpdate() override {
        if (!isFound) return TaskStatus::Failure;
        // Without a duration no tween is stored, so the task succeeds in its first update.
        return scrolling.IsActive() ? TaskStatus::Running : TaskStatus::Success;
    }
    Var<Ref<Node>> scrollRect, child;
    Var<int> childIndex;
    float duration = 0;
    Ease ease = Ease::Linear;
    Tween scrolling;
    bool isFound = false;
};

/// Closes one window after the other.
class HideAllWindows : public TreeTask {
    TaskStatus OnUpdate() override {
        // One request for each update, to whatever window is on top then. The task keeps running
        // until the manager is no longer busy, so windows opened meanwhile are closed as well.
        if (Ref<WindowController> top = windows->CurrentWindow()) top->Hide();
        return windows->IsBusy() ? TaskStatus::Running : TaskStatus::Success;
    }
    Lazy<WindowManager> windows = Inject();
};

// A question, not a wait: it answers in the same update, and the tree must repeat it if it wants
// to wait.
class IsWindowManagerFree : public TreeTask {
    TaskStatus OnUpdate() override { return windows->IsFree() ? TaskStatus::Success : TaskStatus::Failure; }
    Lazy<WindowManager> windows = Inject();
};

// Writes the result even when it fails: with no window open the variable becomes empty, so that no
// later task works on the node of an earlier window.
class GetCurrentWindow : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(result)); }
    TaskStatus OnUpdate() override {
        const Ref<WindowController> top = windows->CurrentWindow();
        *result = top ? top->node : Ref<Node>();
        return top ? TaskStatus::Success : TaskStatus::Failure;
    }
    Var<Ref<Node>> result;
    Lazy<WindowManager> windows = Inject();
};

/// The back key does nothing until the one of the same id is removed, or the tree ends.
class AddBackButtonControllerBlocker : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(uniqueBlockerId)); }
    TaskStatus OnUpdate() override {
        backButton->AddBlocker(*uniqueBlockerId);
        isAdded = true;
        return TaskStatus::Success;
    }
    void OnTreeEnd() override {
        // Clearing the flag in the same step allows one removal for each time the task has run,
        // and none in a tree that ended before reaching it.
        if (std::exchange(isAdded, false)) backButton->RemoveBlocker(*uniqueBlockerId);
    }
    Var<std::string> uniqueBlockerId;
    Lazy<BackButtonController> backButton = Inject();
    bool isAdded = false;
};

// Works by id alone, so it can lift a blocker that was added elsewhere. It does not reset the flag
// of AddBackButtonControllerBlocker, which therefore asks for the same removal again when its tree
// ends.
class RemoveBackButtonControllerBlocker : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(uniqueBlockerId)); }
    TaskStatus OnUpdate() override {
        backButton->RemoveBlocker(*uniqueBlockerId);
        return TaskStatus::Success;
    }
    Var<std::string> uniqueBlockerId;
    Lazy<BackButtonController> backButton = Inject();
};

// Succeeds without doing anything in a scene that has no stage UI, so the same tree can run there
// too.
class ToggleStageUI : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(showUI, instantAnimation)); }
    TaskStatus OnUpdate() override {
        if (stage && showUI) stage->Show(instantAnimation);
        else if (stage) stage->Hide(instantAnimation, true);
        return TaskStatus::Success;
    }
    bool showUI = true, instantAnimation = false;
    SceneSingleton<IStageUI> stage;
};

/// Switches a booster on for the coming level, or off: {"SetBoosterActive": "Rocket"}. Fails when the player has none.
class SetBoosterActive : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(booster, value)); }
    TaskStatus OnUpdate() override {
        // Only switching on can fail; switching off succeeds whatever the booster's state was.
        if (value) return boosters->ActivateBooster(booster) ? TaskStatus::Success : TaskStatus::Failure;
        boosters->DeactivateBooster(booster);
        return TaskStatus::Success;
    }
    BoosterName booster{};
    bool value = true;
    Lazy<BoostersController> boosters = Inject();
};

/// -1 for what the player has not got.
class GetUpgradeTier : public TreeTask {
    void Describe(Fields& f) override { f(FIELDS(upgradeKey, result)); }
    TaskStatus OnUpdate() override {
        *result = upgrades->GetTier(upgradeKey);
        // Success here says only that the tier was read. A tree that depends on the upgrade has to
        // compare the result itself.
        return TaskStatus::Success;
    }
    std::string upgradeKey;
    Var<int> result{-1};
    Lazy<IUpgradeTiers> upgrades = Inject();
};

// The comma expression runs both registrations while static objects are initialised; the constant
// exists only to make that happen. A new task or hook must be added here to be found by trees or
// animators. IsUpgradeReceived is defined in its own header and registered along with these.
const bool tutorTasksAreKnown = (StateHooks::Add<CameraTo>(),
                                 TreeTasks::Add<CenterOnChild, EnableTutor, DisableTutor, StepTutor, SetCamera, HideAllWindows,
                                                IsWindowManagerFree, GetCurrentWindow, SetBoosterActive, AddBackButtonControllerBlocker,
                                                RemoveBackButtonControllerBlocker, ToggleStageUI, GetUpgradeTier, IsUpgradeReceived>(),
                                 true);
}

}
