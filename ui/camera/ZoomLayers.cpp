/*
 * Shows and hides parts of the scene as the camera's size changes. Each layer listens for
 * CameraSizeChanged, asks the camera, passes the answer through the decorators on its node and, if
 * it differs from the last one, starts its own way of appearing or vanishing. The two visibility
 * decorators only remember an event, so what they know takes effect at the next look.
 * SkeletonLevelDecorator stands apart from this and switches an animator directly.
 */
#include "ui/camera/ZoomLayers.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/time/PauseController.h"
#include "engine/animator/Animator.h"
#include "engine/time/Clock.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/value/Operations.h"

namespace velmora {

// The comma expression is there for its calls: they run while statics are set up, and `true` only
// gives the constant a value.
static const bool zoomLayersAreKnown =
    (ComponentTypes::Add<BehaviourZoomLayer, SpriteMaskZoomLayer, VisibilityEventZoomLayer, SpriteRendererZoomLayer, CustomGroupZoomLayer,
                         ParticleSystemZoomLayer, SkeletonZoomLayer, HotelDesignVisibilityLayerDecorator, LevelVisibilityLayerDecorator,
                         SkeletonLevelDecorator>(),
     Operations::Add<&CustomGroupZoomLayer::SetAlpha, &CustomGroupZoomLayer::SetAlphaAnim>(), true);

void CameraZoomLayer::Describe(Fields& f) { f(FIELDS(layer, inverted, isVisible)); }

void CameraZoomLayer::OnEnable() { Listen<CameraSizeChanged, &CameraZoomLayer::UpdateVisibilityState>(); }

void CameraZoomLayer::UpdateVisibilityState() {
    if (!camera) return;
    // An inverted layer takes the opposite answer, so one part can vanish where another appears.
    bool shall = camera->IsLayerVisible(layer) != inverted;
    for (const Component* each : node->Components())
        if (const auto* decorator = dynamic_cast<const IZoomLayerVisibilityDecorator*>(each)) shall = decorator->IsLayerVisible(shall);
    // The new state is stored before the handler runs, so IsVisible() already gives it there. An
    // unchanged answer does not start a fade anew.
    if (std::exchange(isVisible, shall) != shall) HandleVisibilityChanged(shall);
    // Called without a change too: ParticleSystemZoomLayer takes its steps here.
    UpdateVisibility(shall);
}

void BehaviourZoomLayer::Describe(Fields& f) {
    CameraZoomLayer::Describe(f);
    f(FIELDS(targetBehaviour));
}

void BehaviourZoomLayer::InitVisibility(bool visible) {
    if (targetBehaviour) targetBehaviour->SetEnabled(visible);
}

void VisibilityEventZoomLayer::Describe(Fields& f) {
    CameraZoomLayer::Describe(f);
    f(FIELDS(onVisibilityChanged));
}

void SpriteRendererZoomLayer::Describe(Fields& f) {
    CameraZoomLayer::Describe(f);
    f(FIELDS(time));
}

void SpriteRendererZoomLayer::Fade(float alpha, float seconds) { seq.Replace(Tween::Fade(node, alpha, seconds)); }

void CustomGroupZoomLayer::Describe(Fields& f) {
    SpriteRendererZoomLayer::Describe(f);
    f(FIELDS(initVisibleWithAnimation));
}

void CustomGroupZoomLayer::InitVisibility(bool visible) {
    // With the animation the node begins at 0 and is faded up to 1.
    node->alpha = visible && !initVisibleWithAnimation;
    if (visible && initVisibleWithAnimation) SetAlphaAnim(1);
}

void CustomGroupZoomLayer::SetAlpha(float alpha) {
    // A fade still running would write over the value set here.
    seq.Kill();
    node->alpha = alpha;
}

void CustomGroupZoomLayer::SetAlphaAnim(float endAlpha, float overrideAnimTime) {
    Fade(endAlpha, overrideAnimTime < 0 ? time : overrideAnimTime);
}

void ParticleSystemZoomLayer::Describe(Fields& f) {
    CameraZoomLayer::Describe(f);
    f(FIELDS(time));
}

void ParticleSystemZoomLayer::InitVisibility(bool visible) {
    // Must be read before the next line overwrites it; the fades are measured against it.
    colorA = node->alpha;
    node->alpha = visible;
}

void ParticleSystemZoomLayer::UpdateVisibility(bool visible) {
    // Progress rests at 1 until a change sets it to 0, and the first step follows within that same
    // look.
    if (progress >= 1) return;
    // Advances once a look: with a time of 0.5 and a delta of 0.1 it takes five looks.
    progress = std::min(1.f, progress + Clock::UnscaledDelta() / time);
    node->alpha = colorA * (visible ? progress : 1 - progress);
    // The animator is switched only when the fade is through, so what vanishes drifts on until
    // then.
    const Ref<Animator> drift = progress >= 1 ? node->Find<Animator>() : nullptr;
    if (drift) drift->SetEnabled(visible);
}

void SkeletonZoomLayer::Describe(Fields& f) {
    CameraZoomLayer::Describe(f);
    f(FIELDS(time, keepAnimationEnabled, disableOnPause));
}

void SkeletonZoomLayer::OnEnable() {
    // The base call keeps the layer listening to the camera.
    CameraZoomLayer::OnEnable();
    Listen<&SkeletonZoomLayer::OnPaused>();
}

void SkeletonZoomLayer::SetMoving(bool moving) const {
    if (const Ref<Animator> animator = node->Find<Animator>()) animator->SetEnabled(moving);
}

void SkeletonZoomLayer::InitVisibility(bool visible) {
    if (!keepAnimationEnabled) SetMoving(visible);
    node->alpha = visible;
}

void SkeletonZoomLayer::HandleVisibilityChanged(bool visible) {
    inTransition = true;
    if (visible) {
        // Starts the animator unless it is kept enabled, but also sets alpha to 1, hence the 0
        // after it.
        InitVisibility(true);
        node->alpha = 0;
    }
    Tween fade = Tween::Fade(node, visible, time);
    // Who vanishes keeps moving until he has faded out.
    if (!visible)
        fade.OnComplete([this] {
            inTransition = false;
            InitVisibility(false);
        });
    seq.Replace(fade);
}

void SkeletonZoomLayer::OnPaused(const Game_Paused& e) {
    // During a fade-out IsVisible() is already false; inTransition lets him move on when the pause
    // ends.
    if (disableOnPause) SetMoving((IsVisible() || inTransition) && !e.isPaused);
}

void HotelDesignVisibilityLayerDecorator::Describe(Fields& f) { f(FIELDS(isVisibleInEditMode)); }

void HotelDesignVisibilityLayerDecorator::OnEnable() { Listen<&HotelDesignVisibilityLayerDecorator::OnEditMode>(); }

void HotelDesignVisibilityLayerDecorator::OnEditMode(const HotelDesign_EditModeChanged& e) { isEditModeOpen = e.IsOpen; }

void LevelVisibilityLayerDecorator::Describe(Fields& f) { f(FIELDS(isVisibleOnLevel)); }

void LevelVisibilityLayerDecorator::OnEnable() {
    Listen<Level_Prepare, &LevelVisibilityLayerDecorator::Begin>();
    Listen<Game_MainMenuControllerEnabled, &LevelVisibilityLayerDecorator::End>();
}

void SkeletonLevelDecorator::Describe(Fields& f) { f(FIELDS(skeleton, mode, stopOnPause)); }

void SkeletonLevelDecorator::OnEnable() {
    if (!skeleton) skeleton = node->Get<Animator>();
    Listen<Level_Prepare, &SkeletonLevelDecorator::Begin>();
    Listen<Level_Out, &SkeletonLevelDecorator::End>();
    Listen<Game_Paused, &SkeletonLevelDecorator::OnPaused>();
    // A level may have begun before this was enabled, so the session is asked once.
    SetLevelActive(level && level->IsPlaying());
}

void SkeletonLevelDecorator::SetLevelActive(bool active) {
    levelActive = active;
    Apply();
}

void SkeletonLevelDecorator::OnPaused() {
    if (stopOnPause) Apply();
}

void SkeletonLevelDecorator::Apply() const {
    // StopInLevel rests in a level, StopInMenu outside one; PlayAlways can be stopped only by the
    // pause.
    const bool rests = (mode == SkeletonMode::StopInLevel && levelActive) || (mode == SkeletonMode::StopInMenu && !levelActive);
    if (skeleton) skeleton->SetEnabled(!rests && !(stopOnPause && pause.IsPaused()));
}

}
