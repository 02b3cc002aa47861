#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"

namespace velmora {

class Pointer;
class Scenes;

/// A bubble that has its place already: it fades in, and out with the next press elsewhere or after a while.
class ShowableTooltipWidget : public Component {
public:
    enum class State { Hidden, Showing, Shown, Hiding };

    void Describe(Fields& f) override;
    void Toggle(float autoHideDelay = 4);   // seconds; 0: until something hides it
    void Show(float autoHideDelay = 4);
    void Hide();
    void FastHide() { SetActive(false); }   // tells nobody
    void SetHideOnInput(bool enabled) { hideOnInput = enabled; }
    State CurrentState() const { return state; }
    CallbackList<> HidingStarted, Hidden;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;
    void OnDown(Vec2 at);
    void End();

    bool hideOnInput = true;
    State state = State::Hidden;
    double hidesAt = 0;
    Tween fade;
    Pointer& pointer = Inject();
    Scenes& scenes = Inject();
};

}
