#include "ui/scenes/CommonStarter.h"
#include "engine/Format.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Input.h"
#include "state/GameState.h"

namespace velmora {

static constexpr double longestLook = 5;   // seconds between two frames

void CommonStarter::OnCreate() {
    RefuseSecond();
    Listen<&CommonStarter::OnFocusChanged>(input.OnFocusChanged);
    Listen<&CommonStarter::OnPauseChanged>(input.OnPauseChanged);
    GameState::TryCreate();
    OnFocusChanged(input.HasFocus);   // between two scenes nobody hears of it
    OnPauseChanged(input.IsMinimised);
}

/// Throws, so that nothing of a derived class begins either.
void CommonStarter::RefuseSecond() {
    for (const Ref<CommonStarter>& other : scenes.Stage().FindAll<CommonStarter>(false)) {
        if (!other->isFirst || other->Type().name != Type().name) continue;
        SetEnabled(false);
        throw std::runtime_error(Format("CommonStarter({0}) already created!", Type().name));
    }
    isFirst = true;
}

/// A machine that has slept tells nothing of it when its screen was only locked.
void CommonStarter::OnUpdate() {
    const double now = Clock::RealNow();
    if (now - std::exchange(updatedAt, now) > longestLook && GameState::IsAppFocusActive) {
        OnFocusChanged(false);
        OnFocusChanged(true);
    }
    state.Update();
}

void CommonStarter::OnFocusChanged(bool hasFocus) { state.OnAppFocus(hasFocus); }

void CommonStarter::OnPauseChanged(bool isPaused) { GameState::OnAppPause(isPaused); }

}
