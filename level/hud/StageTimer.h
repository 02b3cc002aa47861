#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Curve.h"

namespace velmora {

class Image;
class ObjectivesController;
class Text;
struct Tutor_LockState_Changed;

/// What is left of the level's time, on a dial that fills up.
class StageTimer : public Component {
public:
    void Describe(Fields& f) override;

    int TimeSpent() const;   // whole seconds
    /// The level's clock stands as long as anybody holds it so.
    void PauseBy(Component& source);
    void UnpauseBy(Component& source);

protected:
    void OnCreate() override;

private:
    void Reset();
    void OnTimeTick();
    void OnLessonLock(const Tutor_LockState_Changed& e);
    void Fill();
    void SetTimer(float seconds);
    void UpdatePause();

    Ref<Image> timerCircle;
    Ref<Text> timerText;
    Gradient grad;
    int prevTimeLeft = -1;
    std::vector<Ref<Component>> pauseSources;
    ObjectivesController& objectives = Inject();
};

}
