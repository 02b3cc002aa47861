#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Component.h"

namespace velmora {

ENUM(DynamicWidgetState, None, Appear, BecomeLocked, Locked, BecomeAvailable, Available, Highlight, BecomeGained, Gained, Disappear);

/// A widget of something that is locked, then to be had, then the player's.
class DynamicWidgetBase : public Component {
public:
    virtual void ChangeState(DynamicWidgetState newState) = 0;
};

/// Its template says what happens.
class DynamicWidgetWithEvents : public DynamicWidgetBase {
public:
    void Describe(Fields& f) override { f(FIELDS(available, becomeGained, gained)); }
    void ChangeState(DynamicWidgetState newState) override;

private:
    SceneCallbacks available, becomeGained, gained;
};

}
