#pragma once
#include "core/relays/SceneCallbacks.h"
#include "core/relays/TriggerVolume.h"
#include "engine/ui/PointerTarget.h"

namespace velmora {

struct CustomEvent;

/// Lets something happen when an event of this id is fired, also while it is disabled.
class GlobalCustomEvent : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(eventId, onCustomEvent)); }

protected:
    void OnCreate() override;

private:
    void OnEvent(const CustomEvent& event);
    std::string eventId;
    SceneCallbacks onCustomEvent;
};

/// The same when the player presses its node.
class EventOnMouseDown : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override { f(FIELDS(onPointerClicked)); }

private:
    void Press(Vec2) override { Invoke(onPointerClicked, *node); }
    SceneCallbacks onPointerClicked;
};

/// The same when a body comes onto its node, whose name is told.
class OnTriggerEnterEvent : public TriggerVolume {
public:
    void Describe(Fields& f) override { f(FIELDS(onTriggerEnter)); }

private:
    void Enter(Node& body) override { Invoke(onTriggerEnter, *node, body.name); }
    SceneCallbacks onTriggerEnter;
};

/// The same when it leaves.
class OnTriggerExitEvent : public TriggerVolume {
public:
    void Describe(Fields& f) override { f(FIELDS(onTriggerExit)); }

private:
    void Exit(Node& body) override { Invoke(onTriggerExit, *node, body.name); }
    SceneCallbacks onTriggerExit;
};

}
