#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class CharacterSpeedController;
class PersonWalker;

/// Staff walk faster while it is enabled.
class SpeedBooster : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    float GetBoostedSpeed() const;
    float GetNormalSpeed() const;
    void ActivateHeels(bool active);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;

    Ref<Node> fx;        // shows all the time
    Ref<Node> heelsFx;   // while he runs
    float boostedSpeed = 16, normalSpeed = 0;
    Ref<PersonWalker> pw;
    Lazy<CharacterSpeedController> speedController = Inject();
};

}
