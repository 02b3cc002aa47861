#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/ui/PointerTarget.h"
#include "meta/lessons/Talker.h"
#include <functional>
#include <optional>

namespace velmora {

class PauseController;
class Scenes;
class TutorHighlightView;
class WindowManager;

/// The target is to be dragged from here to there, not tapped. Without an end it only takes part.
struct HighlightParams {
    Ref<Node> MoveStartPoint;   // none: the target itself
    Ref<Node> MoveEndPoint;
};

/// Something that the player shall look at, tap or drag.
struct HoleTarget {
    Ref<Node> target;
    Size size{1, 1};   // of the hole: 1 is a station's, 0 as large as the target
    Vec2 offset;
    std::optional<velmora::HighlightParams> HighlightParams;
};

/// One step of a lesson.
struct TutorScreenArgs {
    std::vector<HoleTarget> Targets;
    std::vector<TalkerData> TalkerDates;   // as many as there are talkers at most
    bool Fade = false;                     // all but the targets is dark at once, and not only after a tap beside them
    bool NoFingers = false;                // no target has to be tapped: a tap anywhere ends the step
    bool ForceHideOnTap = false;           // the same, though fingers point at them
    bool ShowOutline = true;
    bool LockCameraInput = true;
    bool ReactToTap = true;   // the tapped target ends the step
    bool BackButtonAllowed = true;
    std::function<void()> BackButtonOverrideCommand;
    std::function<void(Ref<Node>)> OnActionCompleted;
    float InteractionDelay = 0;   // seconds before taps beside the targets count
};

/// Explains the game: it speaks, points at things and stops the game's time while it does.
///
///     co_await tutor->PlayAsync({.Targets = {{station}}, .TalkerDates = {{.Term = "Tutor/FirstJuice"}}});
class TutorScreen : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void Play(TutorScreenArgs args);
    /// Until the step is over and out of sight.
    Task<> PlayAsync(TutorScreenArgs args);
    void HideTutor();
    bool IsShown() const;
    CallbackList<> OnHideTutorAction;

    /// The first ScreenLock has come, or the last has gone.
    void OnLockChange();

    /// A tap beside the targets.
    void Click() override;
    /// What the back key does while it is shown.
    std::function<void()> BackCommand();
    /// Another window lies above it.
    bool GivesWay() const;
    void OnActionCompleted(Ref<Node> target);
    /// Nobody talks while something is dragged.
    void OnDragStarted();

protected:
    void OnDisable() override;

private:
    void BringIntoView(const std::vector<HoleTarget>& holes) const;
    void OnUpdate() override;
    void OnDraw(Canvas& canvas) override;
    Rect SetHighlight(const HoleTarget& hole);
    void LockCamera(bool locked);
    std::vector<Ref<TutorHighlightView>> Holes() const;

    std::vector<Ref<Talker>> talkers;
    Ref<ObjectPool> pool;
    Ref<Node> holesLayer;
    TutorScreenArgs step;
    bool hideOnTap = false, fadeOnTap = false, fade = false, reactToTap = false;
    float darkness = 0;
    double tapsCountFrom = 0;   // real time
    Scenes& scenes = Inject();
    PauseController& pause = Inject();
    WindowManager& windows = Inject();
};

}
