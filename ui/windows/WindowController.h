#pragma once
#include "core/analytics/EventParameters.h"
#include "core/events/WindowEvents.h"
#include "core/kinds/WindowType.h"
#include "core/sound/AudioEvent.h"
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Unread.h"
#include <functional>
#include <optional>

namespace velmora {

class AnalyticsController;
class Button;
class WindowManager;

ENUM(StartAnimType, NoAnim, ScaleUp, FadeIn, FromLeft, FromRight, FromTop, FromDown, RotateScaleUp, EventStartShow);
ENUM(EndAnimType, NoAnim, ScaleDown, FadeOut, ToLeft, ToRight, ToTop, ToDown);
ENUM(HideActionType, Deactivate, Destroy, None);

/// What the one who closes a window adds to its "window_close" in the statistics.
class HideWindowArgs {
public:
    explicit HideWindowArgs(EventParameters hideParams) : HideParams(std::move(hideParams)) {}
    EventParameters HideParams;
};

/// The root of a window: how it comes, goes, and what the back key does. Every window derives from it.
///
///     class LoseWindow : public WindowController {
///     public:
///         void Setup(LoseReason reason);     // from ShowWindow<LoseWindow>("level", reason); may be a Task<>
///         void Describe(Fields& f) override;  // WindowController::Describe(f) first: the settings below can stand in the template
///     };
///
/// Setup comes first, while the window is still hidden; then OnCreate (once), OnEnable, OnStartShowWindow.
class WindowController : public Component, public Unread {
public:
    void Describe(Fields& f) override;

    // Settings
    std::string analyticsWindowName;   // empty: its class
    Ref<Button> HideButton;            // closes it; the back key's first choice
    StartAnimType StartAnim = StartAnimType::ScaleUp;
    EndAnimType EndAnim = EndAnimType::ScaleDown;
    HideActionType HideAction = HideActionType::Deactivate;
    AudioEvent ShowSounds = AudioEvent::WindowShow, HideSounds = AudioEvent::WindowHide;
    bool BackgroundHide = false;          // a tap beside it, or the back key, closes it
    bool isClosingByBackground = false;   // a tap on it that meets no button counts as one beside it
    bool WithBackground = true;           // what lies behind is dimmed
    bool displayOverWindow = false;       // the windows below stay visible
    bool PauseEnabled = false;            // the game's time stands still while it is open
    bool DisableHotelRender = false;      // covers the whole screen

    /// Its class.
    WindowType Kind() const { return WindowType(Type().name); }
    template <class T> bool Is() const { return Kind() == windowType<T>; }

    WindowState State() const { return state; }
    bool IsShown() const { return state == WindowState::Shown; }
    bool IsSuspended() const { return state == WindowState::Suspended; }
    bool IsInteractable() const { return state == WindowState::Appear || state == WindowState::Shown; }
    bool IsVisible() const;
    bool CanShow() const { return state == WindowState::Hidden || state == WindowState::Suspended; }
    bool CanHide() const { return state == WindowState::Shown; }

    /// How the manager opens it. Others ask the manager.
    virtual void Show(std::string source);
    /// False when it is open already; `force` opens it in any case, at once.
    bool Show(bool force);
    /// One that is still appearing closes as soon as it is shown, and hears no further press; `force` closes any at once.
    virtual void Hide(bool force = false);
    void Hide(const HideWindowArgs& args, bool force = false);
    /// Gracefully if it is shown, else at once.
    void ForceHide() { Hide(!IsShown()); }
    /// Ends it at once, with all windows on their way.
    void Kill();

    /// Steps back without being closed. It wakes when it is the top window again.
    void Suspend();
    void WakeUp();

    /// Below another window it fades away, and comes again.
    void SoftHide();
    void SoftShow();

    /// The second of two quick taps, of which the first has opened it, closes nothing.
    virtual void BackgroundClicked() {
        if (CanHide()) Hide();
    }
    /// What the back key does now; may be nothing. Without a cross it gives the only answer that costs nothing.
    virtual std::function<void()> CreateCommand();

protected:
    virtual void OnStartShowWindow() {}   // it begins to appear
    virtual void HandleWindowShown() {}   // the same, after all have heard of it

    /// The closing animation, for a window that plays it in its own way.
    Sequence GetHideSequence();

private:
    friend class WindowManager;

    void OnHideButton() { Hide(); }
    void ChangeState(WindowState next, bool force = false);
    void Announce(bool force);
    void TellOpen();
    void TellClose();
    Sequence GetShowSequence();
    Tween FadeTo(float& factor, float to, float seconds);

    Lazy<AnalyticsController> analytics = Inject();
    Lazy<WindowManager> windows = Inject();
    WindowState state = WindowState::Hidden;
    bool isStateInited = false;
    bool hidesWhenShown = false;
    int timesShown = 0;
    std::optional<std::string> showRequestSource;
    std::optional<HideWindowArgs> hideWindowArgs;
    float alpha = 1, softAlpha = 1;   // of its animation, and below others
    Tween running, softFade;
};

}
