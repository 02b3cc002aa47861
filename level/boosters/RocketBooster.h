#pragma once
#include "engine/object/Component.h"

namespace velmora {

struct Booster_Spent;
class Guest;

/// Flies through the hotel: everyone who waits to be served is happy again, and begins to wait anew.
class RocketBooster : public Component {
public:
    void Describe(Fields& f) override;
    bool CanUse() const;   // not while it flies

    void Use();
    static void Use(Guest& guest);

protected:
    void OnEnable() override;

private:
    void OnBoosterSpent(const Booster_Spent& event);

    Ref<Node> booster;
};

}
