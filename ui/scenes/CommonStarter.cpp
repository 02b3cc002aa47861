#include "ui/scenes/CommonStarter.h"
#include "engine/Format.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Input.h"
#include "state/GameState.h"

namespace velmora {

void CommonStarter::OnCreate() {
    RefuseSecond();
    Listen<&CommonStarter::OnFocusChanged>(input.OnFocusChanged);
    Listen<&CommonStarter::OnPauseChanged>(input.OnPauseChanged);
    GameState::TryCreate();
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

void CommonStarter::OnUpdate() { state.Update(); }

void CommonStarter::OnFocusChanged(bool hasFocus) { state.OnAppFocus(hasFocus); }

void CommonStarter::OnPauseChanged(bool isPaused) { GameState::OnAppPause(isPaused); }

}
