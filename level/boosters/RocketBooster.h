#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Component.h"
#include "level/Enlisted.h"

namespace velmora {

struct Booster_Spent;
class Guest;

/// Flies through the hotel: everyone who waits to be served is happy again, and begins to wait anew.
class RocketBooster : public Component {
public:
    static constexpr float GuestAutoSittingTime = 4;   // seconds

    void Describe(Fields& f) override;
    bool CanUse() const;   // not while it flies

    /// Over all guests, or over one.
    static void Use();
    static void Use(Guest& guest);
    static void PlayVisualOnlyForAll();

protected:
    void OnEnable() override;
    void OnDisable() override { Enlisted<RocketBooster>::Leave(*this); }

private:
    void OnBoosterSpent(const Booster_Spent& event);

    Ref<Node> booster;   // shows while it flies, and hides itself
    SceneCallbacks onRocket;
};

}
