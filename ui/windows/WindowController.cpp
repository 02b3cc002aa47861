/*
 * Moves a window through its states and plays its animations. ChangeState is the one place that
 * sets the state: it announces the change first and only then puts the node away. Listeners run
 * inside it and may change the state again, so Show and WakeUp look at the state once more
 * afterwards. Show and Hide start a sequence whose callback makes the last step, to Shown or
 * Hidden. The visible alpha is the product of two factors, one for opening and closing, one for
 * fading below other windows.
 */
#include "ui/windows/WindowController.h"
#include "core/EventManager.h"
#include "core/analytics/AnalyticsController.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchEventTrigger.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr float fadeIn = 0.25f, moveIn = 0.25f, turnIn = 0.25f, growIn = 0.34f;
static constexpr float fadeOutDelay = 0.136f, fadeOut = 0.125f, swell = 1.2f, swellTime = 0.068f, shrinkOut = 0.34f, moveFadeOut = 0.5f;
static constexpr float softFadeTime = 0.2f;
static constexpr float farAway = 3000;

void WindowController::Describe(Fields& f) {
    f(FIELDS(analyticsWindowName, HideButton, StartAnim, EndAnim, HideAction, ShowSounds, HideSounds));
    f(FIELDS(BackgroundHide, isClosingByBackground, WithBackground, displayOverWindow, PauseEnabled, DisableHotelRender));
}

bool WindowController::IsVisible() const { return node->alpha > 0.9f; }

void WindowController::Show(std::string source) {
    showRequestSource = std::move(source);
    if (Show(false)) HandleWindowShown();
}

bool WindowController::Show(bool force) {
    if (!force && !CanShow()) return false;
    if (HideButton) Listen<&WindowController::OnHideButton>(HideButton->OnClick);
    // The trigger stays on the node, so a reopened window doesn't listen twice.
    if (isClosingByBackground && !node->Get<TouchEventTrigger>())
        Listen<&WindowController::BackgroundClicked>(node->Add<TouchEventTrigger>().PointerClickEvent);
    ++timesShown;
    hidesWhenShown = false;
    ChangeState(WindowState::Appear, force);
    if (state != WindowState::Appear) return false;   // someone who heard of it closed it
    running.Complete();
    running = GetShowSequence();
    if (!force) {
        running.Play();
        return true;
    }
    running.Play().Complete();
    // Makes sure that a forced window is Shown on return, whether or not completing the sequence
    // ran its callback.
    if (state == WindowState::Appear) ChangeState(WindowState::Shown);
    return true;
}

void WindowController::Hide(bool force) {
    if (!force && state == WindowState::Appear) {
        hidesWhenShown = true;
        node->isInteractable = false;
        return;
    }
    if (!force && !CanHide()) return;
    ChangeState(WindowState::Disappear);
    running.Complete();
    if (force) return ChangeState(WindowState::Hidden);
    Sequence hide = GetHideSequence();
    // Hidden comes only with the end of the animation, so the node stays active and the manager's
    // Open waits until then.
    hide.Call([this] { ChangeState(WindowState::Hidden); });
    running = hide;
    running.Play();
}

void WindowController::Hide(const HideWindowArgs& args, bool force) {
    hideWindowArgs = args;
    Hide(force);
}

void WindowController::Kill() {
    windows->ForceKill();
    running.Kill();
    Hide(true);
}

void WindowController::Suspend() {
    ChangeState(WindowState::Suspended);
    running.Complete();
    running = GetHideSequence();
    running.Play();
}

void WindowController::WakeUp() {
    ChangeState(WindowState::Shown);
    // A listener may have closed it during the change; then the showing animation must not replace
    // the closing one.
    if (state != WindowState::Shown) return;
    running.Complete();
    running = GetShowSequence();
    running.Play();
}

void WindowController::SoftHide() { softFade.Replace(FadeTo(softAlpha, 0, softFadeTime)); }

void WindowController::SoftShow() {
    BeginReading();
    softFade.Replace(FadeTo(softAlpha, 1, softFadeTime).OnComplete([this] { EventManager::Fire(Window_SoftShown{this}); }));
}

// Tries the hide button, then BackgroundHide, then the single interactable button without costs.
// With two such buttons the choice would be ambiguous, so it returns nothing.
std::function<void()> WindowController::CreateCommand() {
    if (HideButton && HideButton->IsRunning() && HideButton->IsInteractable()) return [button = HideButton] { button->Click(); };
    if (BackgroundHide) return [this] { Hide(); };
    Ref<Button> answer;
    for (const Ref<Button>& button : node->FindAll<Button>(false)) {
        if (button->costs || !button->IsInteractable()) continue;
        if (answer) return {};
        answer = button;
    }
    if (!answer) return {};
    return [answer] { answer->Click(); };
}

static void ScrollBack(Node& node) {
    node.scroll = {};
    for (Node* child : node.Children()) ScrollBack(*child);
}

void WindowController::ChangeState(WindowState next, bool force) {
    // The first change gets through even when it leads to the starting state, Hidden; later
    // repeats are ignored.
    if (std::exchange(isStateInited, true) && state == next) return;
    state = next;
    Log::Guarded([&] { Announce(force); });
    // The base Hide is named outright, so an override of it isn't called for the postponed
    // closing.
    if (state == WindowState::Shown && std::exchange(hidesWhenShown, false)) return WindowController::Hide();
    if (state != WindowState::Hidden) return;   // only now, so that its own listeners have heard of it
    if (HideAction == HideActionType::Destroy) node->Destroy();
    if (HideAction != HideActionType::Deactivate) return;
    SetActive(false);
    ScrollBack(*node);   // it opens at its beginning again
}

void WindowController::Announce(bool force) {
    const WindowState announced = state;
    node->isInteractable = IsInteractable();
    switch (announced) {
        case WindowState::Hidden: EventManager::Fire(Window_Hide{this}); break;
        case WindowState::Appear:
            SetActive(true);
            OnStartShowWindow();
            if (ShowSounds != AudioEvent::Unknown) Sound::PlayAll(ShowSounds);
            Log::Guarded([this] { TellOpen(); });
            EventManager::Fire(Window_Appear{this});
            break;
        case WindowState::Shown: EventManager::Fire(Window_Show{this}); break;
        case WindowState::Disappear:
            if (HideSounds != AudioEvent::Unknown) Sound::PlayAll(HideSounds);
            Log::Guarded([this] { TellClose(); });
            EventManager::Fire(Window_Disappear{this, hideWindowArgs});
            break;
        case WindowState::Suspended: break;
    }
    // If a listener moved the state on, that change has already announced itself, and reporting
    // this older one now would leave listeners with the wrong last state.
    if (state == announced) EventManager::Fire(Window_StateChange{this, announced, force});
}

void WindowController::TellOpen() {
    if (!showRequestSource) return;
    const std::string_view name = analyticsWindowName.empty() ? ClassName(*this) : std::string_view(analyticsWindowName);
    analytics->SendEvent("window_open", {{"type", Kind().Name()}, {"name", name}, {"source", *showRequestSource}});
}

void WindowController::TellClose() {
    if (!showRequestSource) showRequestSource = "unknown";
    const std::string_view name = analyticsWindowName.empty() ? ClassName(*this) : std::string_view(analyticsWindowName);
    EventParameters parameters{{"type", Kind().Name()}, {"name", name}, {"source", *showRequestSource}};
    // The caller's values only fill gaps: the window's own "type", "name" and "source" are never
    // overwritten by hideWindowArgs.
    if (hideWindowArgs)
        for (auto& [key, value] : hideWindowArgs->HideParams)
            if (!parameters.Has(key)) parameters[key] = value;
    analytics->SendEvent("window_close", parameters);
}

// The tween moves one factor and the node gets the product: with alpha 0.5 and softAlpha 0.5 it
// stands at 0.25. So a window can open and fade below another at once without either overwriting
// the other.
Tween WindowController::FadeTo(float& factor, float to, float seconds) {
    return Tween::To(this, factor, to, seconds).OnUpdate([this] { node->alpha = alpha * softAlpha; });
}

static Vec2 DirectionOf(StartAnimType from) {
    switch (from) {
        case StartAnimType::FromRight: return {1, 0};
        case StartAnimType::FromTop: return {0, -1};
        case StartAnimType::FromDown: return {0, 1};
        default: return {-1, 0};
    }
}

Sequence WindowController::GetShowSequence() {
    Sequence show;
    float shownAt = moveIn;
    alpha = 1;   // its last end may have left it anywhere
    node->position = {};
    node->turn = 0;
    switch (StartAnim) {
        case StartAnimType::NoAnim:
            node->scale = {1, 1};
            shownAt = 0;
            break;
        case StartAnimType::ScaleUp:
            alpha = 0;
            // After ScaleDown the scale is 0 and growth starts there; a window at full size starts
            // from half.
            if (node->scale.x > 0.99f) node->scale = {0.5f, 0.5f};
            show.Append(FadeTo(alpha, 1, fadeIn)).Join(Tween::Scale(node, 1, growIn).Ease(Ease::OutBack));
            // It counts as shown when opaque, at 0.25 s, while the growth goes on to 0.34 s.
            shownAt = fadeIn;
            break;
        case StartAnimType::RotateScaleUp:
            node->scale = {};
            node->turn = -360;
            show.Append(Tween::Scale(node, 1, turnIn)).Join(Tween::To(&*node, node->turn, 0, turnIn));
            shownAt = turnIn;
            break;
        case StartAnimType::FadeIn:
            alpha = 0;
            node->scale = {1, 1};
            show.Append(FadeTo(alpha, 1, fadeIn));
            break;
        default:
            alpha = 0;
            node->scale = {1, 1};
            // FromRight starts at x 3000, FromTop at y -3000. FromLeft and EventStartShow both use
            // the default, x -3000.
            node->position = DirectionOf(StartAnim) * farAway;
            show.Append(FadeTo(alpha, 1, fadeIn));
            if (StartAnim == StartAnimType::EventStartShow) show.Insert(0.05f, Tween::Move(node, {}, 0.5f));
            else show.Insert(0, Tween::Move(node, {}, moveIn));
            if (StartAnim == StartAnimType::FromTop) shownAt /= 2;
    }
    // Set at once, so the first frame doesn't show the alpha left from before.
    node->alpha = alpha * softAlpha;
    show.Insert(shownAt, [this] {
        // WakeUp plays the same sequence in the state Shown, and a closing may have begun
        // meanwhile; neither may be changed here.
        if (state == WindowState::Appear) ChangeState(WindowState::Shown);
    });
    return show;
}

Sequence WindowController::GetHideSequence() {
    Sequence hide;
    switch (EndAnim) {
        case EndAnimType::NoAnim: break;
        case EndAnimType::ScaleDown:
            // The window swells to 1.2 until 0.068 s and then shrinks until 0.408 s, but the fade
            // from 0.136 to 0.261 s has hidden it before that.
            hide.Interval(fadeOutDelay).Append(FadeTo(alpha, 0, fadeOut));
            hide.Insert(0, Tween::Scale(node, swell, swellTime)).Insert(swellTime, Tween::Scale(node, 0, shrinkOut));
            break;
        case EndAnimType::FadeOut: hide.Interval(fadeOutDelay).Append(FadeTo(alpha, 0, 0.3f)); break;
        default:
            // In the order of EndAnimType from ToLeft on: ToTop is two further, so index 2, and
            // the window leaves towards y -3000. A new direction must keep both orders alike.
            static constexpr Vec2 directions[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
            node->scale = {1, 1};
            hide.Append(FadeTo(alpha, 0, moveFadeOut));
            hide.Insert(0, Tween::Move(node, directions[int(EndAnim) - int(EndAnimType::ToLeft)] * farAway, moveIn));
    }
    return hide;
}

}
