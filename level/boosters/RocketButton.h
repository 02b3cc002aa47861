#pragma once
#include "core/SceneSingleton.h"

namespace velmora {

class BoostersController;
class Button;
class ILevelSession;
class RocketBooster;
class Text;

/// Fires a rocket, while a level is played and the player has one.
class RocketButton : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnPress();

    BoostersController& boosters = Inject();
    SceneSingleton<RocketBooster> rocket;
    SceneSingleton<ILevelSession> level;
    Ref<Button> button;
    Ref<Text> counter;
};

}
