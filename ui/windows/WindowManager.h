#pragma once
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowController.h"
#include "ui/windows/WindowsCache.h"

namespace velmora {

class PauseController;
class Scenes;

/// Opens every window, and knows which are open and in which order they lie.
class WindowManager : public Object {
public:
    WindowManager();

    /// `windows.ShowWindow<LoseWindow>("level", reason);` What follows the source goes to LoseWindow::Setup before it shows.
    template <class T, class... A> void ShowWindow(std::string source = "", A... a) {
        Open({&TypeOf<T>(), std::move(source), SetupOf<T>(a...)});
    }
    /// One that needs nothing from its caller.
    void ShowWindow(WindowType type, std::string source = "");
    void ShowWindow(const AnyWindowClass& window, std::string source, WindowSetup setup) {
        Open({&window.component, std::move(source), std::move(setup)});
    }
    /// Ends when the window has closed, or could not be opened.
    template <class T, class... A> Task<> ShowWindowCoroutine(std::string source = "", A... a) {
        return OpenAndWait({&TypeOf<T>(), std::move(source), SetupOf<T>(a...)});
    }

    /// The top one, or none.
    Ref<WindowController> CurrentWindow() const;
    /// The same, when it is of this class.
    template <class T> Ref<T> CurrentWindow() const {
        Ref<WindowController> top = CurrentWindow();
        return top ? dynamic_cast<T*>(&*top) : nullptr;
    }
    /// From the bottom to the top.
    const std::vector<Ref<WindowController>>& OpeningWindows() const { return windows; }
    /// Each of these takes a window's class, of which `class JournalWindow;` is enough, or a `WindowType` that data have named.
    template <class T> bool IsWindowOpened() const { return IsWindowOpened(windowType<T>); }
    template <class T> bool IsWindowOpenedAndShown() const { return IsWindowOpenedAndShown(windowType<T>); }   // on top, and at rest
    template <class T> Ref<WindowController> TryGetOpenedWindow() const { return TryGetOpenedWindow(windowType<T>); }
    template <class T> Task<> WaitWindowShownAsync() { return WaitWindowShownAsync(windowType<T>); }   // until it is on top, and at rest
    bool IsWindowOpened(WindowType type) const { return bool(TryGetOpenedWindow(type)); }
    bool IsWindowOpenedAndShown(WindowType type) const;
    Ref<WindowController> TryGetOpenedWindow(WindowType type) const;
    Task<> WaitWindowShownAsync(WindowType type);
    /// A window is open or on its way.
    bool IsBusy() const { return CurrentWindow() || HasWindowLoadingInCoroutine(); }
    bool IsFree() const { return !IsBusy(); }
    bool HasWindowLoadingInCoroutine() const { return !settingUp.empty(); }

    /// Closes them all and forgets those on their way. A top window that is just appearing stays.
    void HideAllWindows();
    /// Forgets those on their way.
    void ForceKill();
    /// Closes the lowest of this class. False when none is open.
    template <class T> bool TryForceHideWindow() { return TryForceHideWindow(TypeOf<T>()); }
    /// None of this class is kept to be opened again: an open one ends when it closes.
    template <class T> void DestroyWindow() { DestroyWindow(TypeOf<T>()); }
    /// As a tap beside the top window does.
    void TryToHideByBackgroundClick();

private:
    template <class T, class... A> static WindowSetup SetupOf(const A&... a) {
        return [a...](WindowController& window) { return SetUpWindow(static_cast<T&>(window), a...); };
    }
    struct Request {
        const ComponentType* component;
        std::string source;
        WindowSetup setup;
    };
    struct SettingUp;

    Task<> Open(Request request);
    Task<> OpenAndWait(Request request);
    Ref<WindowController> FindOpened(const ComponentType& component) const;
    bool TryForceHideWindow(const ComponentType& component);
    void DestroyWindow(const ComponentType& component);
    Task<bool> SetUp(Ref<WindowController> window, WindowSetup setup);
    Ref<WindowController> Make(const AnyWindowClass& windowClass);
    Node& Canvas();
    Node& Background();
    void Dim(bool isDimmed);

    void OnStateChange(const Window_StateChange& event);
    void OnShow(const Ref<WindowController>& window);
    void StopTaps(WindowController& window);
    void OnHide(const Ref<WindowController>& window);
    void OnTopLeft(const Ref<WindowController>& leaving);
    void SetupLayers(const Ref<WindowController>& top);
    bool ForgetGone();

    Scenes& scenes = Inject();
    PauseController& pause = Inject();
    WindowsCache cache;
    Ref<Node> canvas, background;
    Tween dimming;
    Node unseen{"Windows to come"};                 // a window is made here, so that its setup comes before all its hooks
    std::vector<Ref<WindowController>> windows;     // the last one is on top
    std::vector<Ref<WindowController>> settingUp;   // made, but not shown yet
};

}
