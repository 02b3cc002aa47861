#pragma once
#include "core/SceneSingleton.h"
#include <optional>

namespace velmora {

class Animator;
class BoundedCamera;
class LobbyWindowStateDispatcher;
class WindowManager;

/// What lies behind the windows: a hotel that is covered whole is not drawn, and behind any window its people stand still.
class WindowBackgroundController : public Object {
public:
    WindowBackgroundController();

    void RegisterLobbyWindow(LobbyWindowStateDispatcher& screen);
    void UnregisterLobbyWindow(LobbyWindowStateDispatcher& screen);
    /// A window is open or on its way, and no level is played.
    bool NeedBackgroundPause() const;
    CallbackList<bool> BackgroundPauseChangedEvent;

private:
    struct Frozen {
        Ref<Animator> animator;
        float speed;
    };
    void OnLobbyEnabled();
    void UpdateBackgroundState();
    void UpdateBackgroundPause();
    bool IsCovered() const;

    WindowManager& windows = Inject();
    SceneSingleton<BoundedCamera> hotel;
    std::vector<Ref<LobbyWindowStateDispatcher>> showingLobbyWindows;
    std::optional<bool> isPaused;
    std::vector<Frozen> frozen;
};

}
