#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/draw/Canvas.h"
#include "engine/object/Component.h"

namespace velmora {

class Animator;
class LocksController;

/// Colours all pictures below its node.
class SpriteColorizer : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(color)); }
    Color color;

private:
    void OnDraw(Canvas& canvas) override { canvas.Tint(color); }
};

/// A flower that grows in stages. Each time it appears it begins with the first.
class FlowerSkin : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(everyStageEvent, stageEvents)); }
    void IncreaseStage();
    void ResetStage() { stage = 0; }
    void InvokeCurrentStageEvent();
    std::size_t stage = 0;

protected:
    void OnEnable() override { InvokeCurrentStageEvent(); }
    void OnDisable() override { ResetStage(); }

private:
    SceneCallbacks everyStageEvent;
    std::vector<SceneCallbacks> stageEvents;
};

/// What the ghost of a room says.
class RoomGhostBubble : public Component {
public:
    void Describe(Fields& f) override;
    void Appear();
    void Disappear();

private:
    Ref<Animator> animator;
};

/// Tells the scene in each frame whether a holder has children that are switched on.
class UpdateDependingOnChildren : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(childHolder, ifAnyActiveChildren, ifNoActiveChildren)); }
    bool HasAnyActiveChildren() const;

private:
    void OnUpdate() override { Invoke(HasAnyActiveChildren() ? ifAnyActiveChildren : ifNoActiveChildren, *node); }

    Ref<Node> childHolder;
    SceneCallbacks ifAnyActiveChildren, ifNoActiveChildren;
};

/// Another node takes room among its neighbours only while this one is switched on.
class IgnoreLayoutElementMatch : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(layoutElement)); }
    /// The one before is left as it was found.
    void SetLayoutElement(Ref<Node> element);

protected:
    void OnCreate() override { SetLayoutElement(layoutElement); }
    void OnEnable() override { UpdateLayoutElement(); }
    void OnDisable() override { UpdateLayoutElement(); }

private:
    void UpdateLayoutElement();

    Ref<Node> layoutElement;
    bool isBound = false, startIgnoreLayout = false;
};

/// Hides its node until the player has reached the level that unlocks a feature.
class HideBeforeLevel : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(lockId)); }

protected:
    void OnStart() override;

private:
    void OnLevelComplete();

    std::string lockId;
    LocksController& locksController = Inject();
};

}
