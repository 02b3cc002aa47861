#pragma once
#include "core/SceneSingleton.h"
#include "core/relays/SceneCallbacks.h"
#include "engine/tween/Tween.h"
#include "engine/ui/OptionalParts.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

class Animator;
class PauseController;
struct Game_Paused;
struct HotelDesign_EditModeChanged;

/// Stands beside a zoom layer and knows better at times. The last of them has the final word.
class IZoomLayerVisibilityDecorator {
public:
    virtual ~IZoomLayerVisibilityDecorator() = default;
    virtual bool IsLayerVisible(bool originVisibility) const = 0;
};

/// Shows a part of the hotel as long as the camera shows that layer. Each kind has its own way to let it appear and vanish. It looks
/// again whenever the camera has moved.
class CameraZoomLayer : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;
    bool IsVisible() const { return isVisible; }
    void UpdateVisibilityState();

protected:
    void OnCreate() override { InitVisibility(isVisible); }
    void OnEnable() override;

    virtual void InitVisibility(bool visible) = 0;   // at once
    virtual void HandleVisibilityChanged(bool visible) = 0;
    virtual void UpdateVisibility(bool visible) {}   // at each look

private:
    BoundedCamera::Layer layer{};
    bool inverted = false;
    bool isVisible = false;   // at first
    SceneSingleton<BoundedCamera> camera;
};

/// Lets an animator run.
class BehaviourZoomLayer : public CameraZoomLayer {
public:
    void Describe(Fields& f) override;

private:
    void InitVisibility(bool visible) override;
    void HandleVisibilityChanged(bool visible) override { InitVisibility(visible); }
    Ref<Animator> targetBehaviour;
};

/// Cuts off what stands out of a node.
class SpriteMaskZoomLayer : public CameraZoomLayer {
    void InitVisibility(bool visible) override { node->box.isMask = visible; }
    void HandleVisibilityChanged(bool visible) override { InitVisibility(visible); }
};

/// Tells the scene.
class VisibilityEventZoomLayer : public CameraZoomLayer {
public:
    void Describe(Fields& f) override;

private:
    void InitVisibility(bool visible) override { HandleVisibilityChanged(visible); }
    void HandleVisibilityChanged(bool visible) override { Invoke(onVisibilityChanged, *node, visible ? "true" : "false"); }
    SceneCallbacks onVisibilityChanged;
};

/// Fades its node with all below it.
class SpriteRendererZoomLayer : public CameraZoomLayer {
public:
    void Describe(Fields& f) override;

protected:
    void InitVisibility(bool visible) override { node->alpha = visible; }
    void HandleVisibilityChanged(bool visible) override { Fade(visible, time); }
    void Fade(float alpha, float seconds);

    float time = 0.5f;
    Tween seq;
};

/// The same, also for others, who fade it for reasons of their own.
class CustomGroupZoomLayer : public SpriteRendererZoomLayer {
public:
    void Describe(Fields& f) override;
    void SetAlpha(float alpha);
    void SetAlphaAnim(float endAlpha, float overrideAnimTime = -1);   // below 0: in its own time

private:
    void InitVisibility(bool visible) override;
    bool initVisibleWithAnimation = true;
};

/// Fades what drifts through the air, as long as the camera moves.
class ParticleSystemZoomLayer : public CameraZoomLayer {
public:
    void Describe(Fields& f) override;

private:
    void InitVisibility(bool visible) override;
    void HandleVisibilityChanged(bool) override { progress = 0; }
    void UpdateVisibility(bool visible) override;
    float time = 0.5f, colorA = 1, progress = 1;
};

/// Fades somebody who moves, and lets him rest while nobody sees him, or the game is paused.
class SkeletonZoomLayer : public CameraZoomLayer {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void InitVisibility(bool visible) override;
    void HandleVisibilityChanged(bool visible) override;
    void OnPaused(const Game_Paused& e);
    void SetMoving(bool moving) const;
    float time = 0.5f;
    bool keepAnimationEnabled = false, disableOnPause = true, inTransition = false;
    Tween seq;
};

/// Its own answer while the hotel is decorated.
class HotelDesignVisibilityLayerDecorator : public Component, public IZoomLayerVisibilityDecorator {
public:
    void Describe(Fields& f) override;
    bool IsLayerVisible(bool origin) const override { return isEditModeOpen ? isVisibleInEditMode : origin; }

protected:
    void OnEnable() override;

private:
    void OnEditMode(const HotelDesign_EditModeChanged& e);
    bool isVisibleInEditMode = false, isEditModeOpen = false;
};

/// Its own answer while a level is played.
class LevelVisibilityLayerDecorator : public Component, public IZoomLayerVisibilityDecorator {
public:
    void Describe(Fields& f) override;
    bool IsLayerVisible(bool origin) const override { return isLevelInProgress ? isVisibleOnLevel : origin; }

protected:
    void OnEnable() override;

private:
    void Begin() { isLevelInProgress = true; }
    void End() { isLevelInProgress = false; }
    bool isVisibleOnLevel = false, isLevelInProgress = false;
};

ENUM(SkeletonMode, StopInLevel, StopInMenu, PlayAlways);

/// Lets an animation rest in levels or in the lobby, and in the pause.
class SkeletonLevelDecorator : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Begin() { SetLevelActive(true); }
    void End() { SetLevelActive(false); }
    void SetLevelActive(bool active);
    void OnPaused();
    void Apply() const;

    Ref<Animator> skeleton;   // else its own
    SkeletonMode mode{};
    bool stopOnPause = true, levelActive = false;
    SceneSingleton<ILevelSession> level;
    PauseController& pause = Inject();
};

}
