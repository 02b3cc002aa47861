#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/draw/Canvas.h"
#include "engine/object/Component.h"

namespace velmora {

class Animator;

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

}
