/*
 * Opens windows, stacks them, dims what lies behind and keeps closed ones for reuse. Open takes a
 * kept window or builds one, awaits its setup, shows it and ends only when it is closed. Meanwhile
 * control comes through Window_StateChange: appearing puts a window at the end of the list,
 * disappearing takes it off and gives the next one its turn, hidden hands it to the cache unless
 * it is to be destroyed. The last living entry of the list is the current window, and a new one
 * there sets layers, fading and dimming anew.
 */
#include "ui/windows/WindowManager.h"
#include "core/EventManager.h"
#include "core/time/PauseController.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/TouchEventTrigger.h"
#include <algorithm>

namespace velmora {

static constexpr float dimTime = 0.1f;
static constexpr float dimStays = 0.42f;   // after the last window began to close: the next one often follows

static bool Holds(const std::vector<Ref<WindowController>>& list, const Ref<WindowController>& window) {
    return std::find(list.begin(), list.end(), window) != list.end();
}

/// A window that is being set up keeps the manager busy until this ends, however it ends.
struct WindowManager::SettingUp {
    SettingUp(WindowManager& manager, const Ref<WindowController>& window) : manager(manager), window(window) {
        manager.settingUp.push_back(window);
    }
    ~SettingUp() { std::erase(manager.settingUp, window); }
    WindowManager& manager;
    Ref<WindowController> window;
};

WindowManager::WindowManager() { Listen<&WindowManager::OnStateChange>(); }

// Only classes that can be set up without arguments are found here; others end in the error.
void WindowManager::ShowWindow(WindowType type, std::string source) {
    const AnyWindowClass* found = nullptr;
    for (const AnyWindowClass* one : AnyWindowClass::All())
        if (one->component.name == type.Name() && one->setup) found = one;
    if (!found) return Log::Error("[WindowManager] Window not found {0}", type.Name());
    ShowWindow(*found, std::move(source), found->setup);
}

static const AnyWindowClass* FindClass(const ComponentType& component) {
    for (const AnyWindowClass* one : AnyWindowClass::All())
        if (&one->component == &component) return one;
    return nullptr;
}

Task<> WindowManager::Open(Request request) {
    const std::string_view name = request.component->name;
    const bool isClosing = ApplicationDisabler::IsQuitting();
    Log::Info("[WindowManager] Show<Window>: {0} isClosing: {1}", name, isClosing);
    if (isClosing) co_return;

    Ref<WindowController> window = cache.TryPop(*request.component);
    if (!window) {
        const AnyWindowClass* known = FindClass(*request.component);
        if (!known) {
            Log::Info("[WindowManager] Unknown window type: {0}.", name);
            co_return;
        }
        window = Make(*known);
    }
    if (window) window->node->SetParent(Canvas());   // a kept one may come from the scene before
    if (!window || !co_await SetUp(window, std::move(request.setup))) {
        Log::Warning("[WindowManager] Was not able to load window. Type:'{0}'", name);
        co_return;
    }
    try {
        window->Show(std::move(request.source));
    } catch (const std::exception&) {
        Log::Exception();
        if (window) window->Hide(true);   // half a window may have no way out
    }
    if (!window) co_return;
    // Waits until the window is closed or destroyed. The count catches a close and reopening
    // between two checks: shown as number 1 and now at 2, it belongs to another request, and this
    // one ends.
    co_await Until(
        [window, shown = window->timesShown] { return !window || window->State() == WindowState::Hidden || window->timesShown != shown; });
    ForgetGone();
}

Task<> WindowManager::OpenAndWait(Request request) {
    const std::string_view name = request.component->name;
    Log::Info("[WindowManager] Window Coroutine Started. Type:'{0}'", name);
    co_await Open(std::move(request));
    Log::Info("[WindowManager] Window Coroutine Ended. Type:'{0}'", name);
}

Ref<WindowController> WindowManager::Make(const AnyWindowClass& windowClass) {
    try {
        auto& window = static_cast<WindowController&>(Templates::MakeView(windowClass.component, unseen));
        // Stays inactive through the setup; announcing Appear activates it.
        window.SetActive(false);
        return &window;
    } catch (const std::exception&) {
        Log::Exception();
        return {};
    }
}

// Window and setup come by value because the coroutine needs them after it is suspended. True only
// if the setup ended without an exception and ForceKill didn't empty settingUp meanwhile;
// otherwise the half-ready window is destroyed, not kept.
Task<bool> WindowManager::SetUp(Ref<WindowController> window, WindowSetup setup) {
    SettingUp mark(*this, window);
    bool isReady = false;
    try {
        co_await setup(*window);
        isReady = Holds(settingUp, window);   // else it was given up meanwhile
    } catch (const std::exception&) { Log::Exception(); }
    if (!window) co_return false;
    if (!isReady) window->node->Destroy();
    co_return isReady;
}

Task<> WindowManager::WaitWindowShownAsync(WindowType type) {
    co_await Until([this, type] { return IsWindowOpenedAndShown(type); });
}

bool WindowManager::IsWindowOpenedAndShown(WindowType type) const {
    // A shown window below another one doesn't count.
    Ref<WindowController> top = CurrentWindow();
    return top && top->Kind() == type && top->IsShown();
}

Ref<WindowController> WindowManager::CurrentWindow() const {
    // From the end, as the top is last; entries destroyed since then are skipped.
    for (std::size_t i = windows.size(); i-- > 0;)
        if (windows[i]) return windows[i];
    return {};
}

Ref<WindowController> WindowManager::TryGetOpenedWindow(WindowType type) const {
    for (const Ref<WindowController>& window : windows)
        if (window && window->Kind() == type) return window;
    return {};
}

Ref<WindowController> WindowManager::FindOpened(const ComponentType& component) const {
    for (const Ref<WindowController>& window : windows)
        if (window && &window->Type() == &component) return window;
    return {};
}

bool WindowManager::TryForceHideWindow(const ComponentType& component) {
    Ref<WindowController> window = FindOpened(component);
    if (window) window->ForceHide();
    return bool(window);
}

// An open window isn't closed here; it is only marked, and goes when it is closed. A kept one goes
// at once.
void WindowManager::DestroyWindow(const ComponentType& component) {
    if (Ref<WindowController> open = FindOpened(component)) open->HideAction = HideActionType::Destroy;
    if (Ref<WindowController> kept = cache.TryPop(component)) kept->node->Destroy();
}

// Open windows stay. Those in setup find themselves missing from the list when their setup ends,
// and are destroyed then.
void WindowManager::ForceKill() {
    Log::Info("[WindowManager] ForceKill");
    settingUp.clear();
}

void WindowManager::HideAllWindows() {
    ForceKill();
    ForgetGone();
    if (windows.empty()) return;
    // A copy, since closing a window changes the list. The lower ones go first: a window that
    // isn't on top just leaves the list, so none is woken or brought forward on the way.
    const std::vector<Ref<WindowController>> open = windows;
    for (std::size_t i = 0; i + 1 < open.size(); ++i)
        if (open[i]) open[i]->ForceHide();
    if (open.back()) open.back()->Hide();
}

void WindowManager::OnStateChange(const Window_StateChange& event) {
    if (event.State == WindowState::Appear) OnShow(event.Window);
    // Disappear usually takes it off the list. If a listener of Window_Disappear forces the end,
    // that state is not passed on, and Hidden arrives with the window still listed.
    if (event.State == WindowState::Disappear || (event.State == WindowState::Hidden && Holds(windows, event.Window))) OnHide(event.Window);
    if (event.State != WindowState::Hidden) return;
    // The pause lasts to the end of the closing animation, as OnHide doesn't lift it.
    pause.UnpauseBy(*event.Window);
    if (event.Window->HideAction != HideActionType::Destroy) cache.Push(event.Window);
}

void WindowManager::OnShow(const Ref<WindowController>& window) {
    // A window that is listed already moves to the top instead of standing there twice.
    std::erase(windows, window);
    windows.push_back(window);
    if (window->PauseEnabled) pause.PauseBy(*window);
    StopTaps(*window);
    EventManager::Fire(Window_ChangedEvent{window});
    SetupLayers(window);
}

/// What lies behind hears none, also where it isn't dimmed.
void WindowManager::StopTaps(WindowController& window) {
    // With a background, its dimmed node catches the taps. A trigger from an earlier showing or
    // from isClosingByBackground is left as it is, so nothing is listened to twice.
    if (window.WithBackground || window.node->Get<TouchEventTrigger>()) return;
    Listen<&WindowManager::TryToHideByBackgroundClick>(window.node->Add<TouchEventTrigger>().PointerClickEvent);
}

void WindowManager::OnHide(const Ref<WindowController>& window) {
    if (ForgetGone()) Log::Warning("[PossibleProblem] [WindowManager] prevWindow window is null {0}", ClassName(*window));
    if (!Holds(windows, window)) return;
    if (!(windows.back() == window)) {
        Log::Info("[WindowManager] Try to hide non-top window ({0} instead of {1}).", ClassName(*window), ClassName(*windows.back()));
        std::erase(windows, window);
        return;
    }
    windows.pop_back();
    OnTopLeft(window);
}

void WindowManager::OnTopLeft(const Ref<WindowController>& leaving) {
    EventManager::Fire(Window_ChangedEvent{CurrentWindow()});
    Ref<WindowController> top = CurrentWindow();
    if (!top) return Dim(false);
    SetupLayers(top);
    if (leaving) leaving->node->BringToFront();   // it plays its end above the others
    if (top->IsSuspended()) top->WakeUp();
    Log::Info("[WindowManager] {0} now is top window.", ClassName(*top));
}

static bool WantsBackground(const Ref<WindowController>& window) { return window && window->WithBackground; }

// Brings the background forward and then the top window, so the dimming lies directly below it.
// The other windows fade out unless the top has displayOverWindow; the top's setting decides for
// all below it, their own doesn't matter.
void WindowManager::SetupLayers(const Ref<WindowController>& top) {
    Dim(std::ranges::any_of(windows, WantsBackground));
    if (top->WithBackground) Background().BringToFront();
    for (const Ref<WindowController>& window : std::vector(windows)) {
        if (!window) continue;
        if (window == top || top->displayOverWindow) window->SoftShow();
        else window->SoftHide();
    }
    top->node->BringToFront();
    EventManager::Fire(Window_TopWindowChange{top});
}

/// Those that were destroyed while they were open. Whether there were any.
bool WindowManager::ForgetGone() {
    if (!std::erase_if(windows, [](const Ref<WindowController>& window) { return !window; })) return false;
    OnTopLeft({});
    return true;
}

/// Windows belong to the scene: its own node of this name, or one above all else that it shows.
Node& WindowManager::Canvas() {
    static constexpr const char* name = "UICanvas";
    if (canvas && canvas->IsActive()) return *canvas;
    canvas = {};
    for (Node* scene : scenes.Loaded())
        if (Ref<Node> own = scene->FindNode(name); own && own->IsActive()) canvas = own;
    if (canvas) return *canvas;
    Ref<Node> scene = scenes.Current();
    canvas = &(scene && scene->IsActive() ? *scene : scenes.Kept()).AddChild(name);
    canvas->box.flow = Flow::Stack;
    canvas->box.grow = 1;
    return *canvas;
}

Node& WindowManager::Background() {
    // A changed canvas gets a background of its own; it starts transparent and inactive, so Dim
    // can fade it in from 0.
    if (background && background->Parent() == &Canvas()) return *background;
    background = &Canvas().AddChild("WindowBackground");
    background->box.skin = "dim";
    background->box.radius = 0;
    background->box.grow = 1;
    background->alpha = 0;
    background->SetActive(false);
    Listen<&WindowManager::TryToHideByBackgroundClick>(background->Add<TouchEventTrigger>().PointerClickEvent);
    return *background;
}

void WindowManager::Dim(bool isDimmed) {
    if (!isDimmed && !background) return;   // it went with its scene
    Node& dim = isDimmed ? Background() : *background;
    // Nothing to do only if no change is running: during a fade-out the node is still active, and
    // a new window must be able to stop it.
    if (dim.IsActiveSelf() == isDimmed && !dimming.IsActive()) return;
    dim.SetActive(true);
    Sequence change;
    // Undimming ends after 0.42 + 0.1 = 0.52 s. A window that opens before then replaces the
    // sequence, and the dimming doesn't flicker.
    if (!isDimmed) change.Interval(dimStays);
    change.Append(Tween::Fade(&dim, isDimmed ? 1 : 0, dimTime));
    // Deactivated only after the fade, when it is invisible; while active it keeps catching taps.
    dimming.Replace(change.OnComplete([dim = background, isDimmed] { dim->SetActive(isDimmed); }));
}

/// The second of two quick taps, of which the first has opened it, means nothing.
void WindowManager::TryToHideByBackgroundClick() {
    Ref<WindowController> top = CurrentWindow();
    if (!top || !top->BackgroundHide || top->IsUnread()) return;
    // Fired even when nothing closes, for by default BackgroundClicked hides only a window that is
    // Shown.
    EventManager::Fire(Window_TryHideByBackground{top});
    top->BackgroundClicked();
}

}
