#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Component.h"

namespace velmora {

class ProgressControllerFacade;

/// Tells the scene at its start whether the player has come to a level, and again when that changes.
class LevelReachedConditionalEvent : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(minLevel, becameTrue, becameFalse)); }
    bool IsConditionSatisfied() const;

protected:
    void OnCreate() override;
    void OnStart() override { Check(); }

private:
    void Check();
    ProgressControllerFacade& progress = Inject();
    int minLevel = 1;   // the first is 1
    SceneCallbacks becameTrue, becameFalse;
    std::optional<bool> wasConditionSatisfied;
};

}
