#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Component.h"

namespace velmora {

struct Booster_Spent;

/// Everyone who waits to be served gets what he wants.
class SuperDjinnBooster : public Component {
public:
    static constexpr const char* ForceComplete = "force-complete";

    void Describe(Fields& f) override;
    void Use();

protected:
    void OnEnable() override;

private:
    void OnBoosterSpent(const Booster_Spent& event);

    SceneCallbacks onUse;
};

}
