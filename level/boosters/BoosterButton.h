#pragma once
#include "engine/object/Component.h"
#include "messages/BoosterName.h"

namespace velmora {

class BoosterCounter;
class BoostersController;
class Button;
class Image;
class PrettyTimer;
class SuperHardLevelController;
class Text;
class WindowManager;
struct Booster_Activated;
struct Booster_CountChange;
struct Buff_HadSet;
struct Buff_TimerChange;

/// Switches a booster on for the coming level, or off again.
class BoosterButton : public Component {
public:
    void Describe(Fields& f) override;
    void SetupButton();
    /// The player has none left. Without a listener he is offered one.
    CallbackList<> OnNoneLeft;

protected:
    void OnEnable() override;

private:
    void OnPointerClick();
    void OnCountChange(const Booster_CountChange& e);
    void OnActivated(const Booster_Activated& e);
    void OnBuffTimer(const Buff_TimerChange& e);
    void OnBuffSet(const Buff_HadSet& e);
    void ChangeBoosterCount(int count);
    void AnimateButton(bool active);

    BoosterName booster = BoosterName::None;
    bool isOpened = false;
    Ref<Button> button;
    Ref<Image> open;
    Ref<Node> close;   // while the player does not know it
    Ref<Text> title;
    Ref<Node> enabledBack;
    Ref<Node> advice;   // on a level so hard that it had better be switched on
    Ref<BoosterCounter> counter;
    Ref<Node> bufftimerObj;
    Ref<PrettyTimer> buffTimer;   // of the buff that gives it
    BoostersController& boostersController = Inject();
    SuperHardLevelController& superHardLevelController = Inject();
    WindowManager& windows = Inject();
};

}
