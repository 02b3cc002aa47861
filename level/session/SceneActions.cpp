/*
 * Gives scenes a set of small components whose methods are called by name, such as
 * "ActionWait.StartWaiting", with a value as text where one is needed. Their settings come in
 * through Describe and name the nodes, sounds, windows or animators they work on. Some pass
 * control on: the wait, the counter and the switch invoke further callbacks on their own node, so
 * that steps form chains. The constant at the end makes types and methods known, without which a
 * scene could not name them.
 */
#include "core/relays/SceneCallbacks.h"
#include "core/sound/Sound.h"
#include "engine/Log.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/Animator.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/OptionalParts.h"
#include "level/help/HintController.h"
#include "level/stations/Interactable.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

/// Single steps that a scene strings together: `{"target": "door", "call": "ActionPlaySound.PlaySound"}`.
namespace velmora {

namespace {

struct SceneAction : Component, OptionalParts {};

/// One after the other.
struct ActionChangeGraphicColor : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(graphics, color)); }
    // The duration is for each graphic, not for all: three graphics at 0.5 take 1.5 seconds. Empty
    // references are left out and take no time.
    void ChangeColor(float duration) {
        Sequence all;
        for (const Ref<Node>& graphic : graphics)
            if (graphic) all.Append(Tween::Tint(graphic, color, duration));
        all.Scaled().Play();
    }
    std::vector<Ref<Node>> graphics;
    Color color;
};

struct ActionDisableAllChildren : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(except)); }
    void DisableAllChildren() {
        // With no exception set, every child is switched off.
        for (const Ref<Node>& child : node->Children())
            if (child != except) child->SetActive(false);
    }
    Ref<Node> except;
};

struct ActionDoPunchScale : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(target, duration, strength, vibrato)); }
    // The strength is the scale to reach, while the punch wants only what goes beyond the normal
    // size: 1.05 becomes 0.05. A strength of 1 moves nothing.
    void DoShakeScale() { sequence.Replace(Tween::Punch(target, strength - 1, duration, vibrato).Scaled()); }
    Ref<Node> target;
    float duration = 0.5f, strength = 1.05f;
    int vibrato = 10;
    Tween sequence;
};

struct ActionPlayAnimatorStateByIndex : SceneAction {
    struct AnimationStateData {
        void Describe(Fields& f) { f(FIELDS(animator, state)); }
        Ref<Animator> animator;
        std::string state;
    };
    void Describe(Fields& f) override { f(FIELDS(animations)); }
    void PlayStateOfAnimatorFromList(int index) {
        // With three entries, 0 to 2 are played, while -1 and 3 leave a warning and change
        // nothing.
        if (index < 0 || index >= int(animations.size()))
            return Log::Warning("Animation. There is no animation data for index:'{0}'", index);
        const AnimationStateData& chosen = animations[std::size_t(index)];
        // Switched on before Play, so that the state begins on an active animator.
        chosen.animator->SetActive(true);
        chosen.animator->Play(chosen.state);
    }
    std::vector<AnimationStateData> animations;
};

struct ActionPlaySound : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(sound)); }
    void PlaySound() { Sound::Play(sound); }
    AudioEvent sound{};
};

struct ActionPlaySoundByIndex : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(sounds)); }
    void PlaySoundFromList(int index) {
        // Checked before the cast below, which would turn a negative index into a huge one.
        if (index < 0 || index >= int(sounds.size())) return Log::Warning("Sounds. There is no sound data for index:'{0}'", index);
        Sound::Play(sounds[std::size_t(index)]);
    }
    std::vector<AudioEvent> sounds;
};

struct ActionRectTransformWidth : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(rectTransform)); }
    // Only the width changes; the height stays as it was.
    void ChangeWidth(int width) { rectTransform->box.size.x = float(width); }
    Ref<Node> rectTransform;
};

struct ActionSetSortingGroupOrder : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(sortingGroup, order)); }
    void SetSortingGroupOrder() { sortingGroup->box.order = order; }
    Ref<Node> sortingGroup;
    int order = 0;
};

struct ActionShowHintPing : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(hintName)); }
    void ShowHint() { HintController::Show({.Hint = hintName}); }
    std::string hintName;
};

struct ActionShowWindow : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(windowType)); }
    void ShowWindow() { windows.ShowWindow(windowType); }
    WindowType windowType;
    WindowManager& windows = Inject();
};

struct ActionWait : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(duration, restart, onWaitCompeted)); }
    // With a duration of 1 and calls at 0 and 0.6 seconds, a restarting wait fires once, at 1.6.
    // Without restart it fires at 1 and again at 1.6.
    void StartWaiting() {
        if (restart) last.Stop();
        Run(last = Wait());
    }
    Task<> Wait() {
        co_await Seconds(duration);
        Invoke(onWaitCompeted, *node);
    }
    float duration = 1;
    bool restart = true;   // otherwise each call waits beside the others
    SceneCallbacks onWaitCompeted;
    // The newest wait only, so this is the one that a restart stops.
    Task<> last;
};

struct ActionSetAnimatorBoolParameter : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(animator, parameter)); }
    void SetBool(bool value) {
        // Falls back on the animator of its own node and keeps it, so later calls need no search.
        if (!animator) animator = node->Get<Animator>();
        animator->SetBool(parameter, value);
    }
    Ref<Animator> animator;
    std::string parameter;
};

/// Many come and go, but only the first and the last matter: a lamp that burns as long as somebody is there.
struct FirstEnterLastExitDecorator : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(onFirstEnter, onLastExit)); }
    // Fires only on the step from 0 to 1; whoever comes while others are there just raises the
    // count.
    void Enter() {
        if (counter++ == 0) Invoke(onFirstEnter, *node);
    }
    // Fires only on the step from 1 to 0. The count may go below zero: after one Exit too many it
    // is -1, and the next Enter brings it back to 0 without firing.
    void Exit() {
        if (counter-- == 1) Invoke(onLastExit, *node);
    }
    SceneCallbacks onFirstEnter, onLastExit;
    int counter = 0;
};

/// The first choice for one, the second for two; the last one serves all higher counts.
struct IntCountSwitch : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(choices)); }
    void Invoke(int count) {
        // With two choices, -3 and 1 take the first, 2 and 9 the second; with none, nothing
        // happens. The namespace is spelled out because this method's own name hides the free
        // function.
        if (!choices.empty()) velmora::Invoke(choices[std::size_t(std::clamp(count, 1, int(choices.size())) - 1)], *node);
    }
    std::vector<SceneCallbacks> choices;
};

/// Sparks, smoke and the like: hidden nodes that begin anew each time they are played.
struct ParticlesSystemsActivator : SceneAction {
    void Describe(Fields& f) override { f(FIELDS(particleSystems)); }
    void PlayByIndex(int index) {
        // Clearing first ends a fade that still runs, which would otherwise hide the node again in
        // the middle of the new play. It also switches the node off, so that switching it on below
        // is a real new start.
        ClearByIndex(index);
        // A finished fade leaves the node at alpha 0, where it would be active but not visible.
        At(index).alpha = 1;
        At(index).SetActive(true);
    }
    /// What is in the air fades.
    void StopByIndex(int index) {
        // Fades for one second and only then switches the node off. The callback holds a reference
        // of its own to the node, as the index is not known to it.
        Tween::Fade(&At(index), 0, 1).Scaled().OnComplete([system = Ref<Node>(&At(index))] { system->SetActive(false); }).Play();
    }
    void ClearByIndex(int index) {
        // The fade has to go before the node is hidden, or its end would still act on a later
        // play.
        Tweens::Kill(At(index));
        At(index).SetActive(false);
    }
    // An index out of range throws std::out_of_range, and so does a negative one, since the cast
    // makes it huge.
    Node& At(int index) const { return *particleSystems.at(std::size_t(index)); }
    std::vector<Ref<Node>> particleSystems;
};

// The comma expression runs both registrations while the program starts and ends in true to give
// the constant a value. A new action needs its type in the first list and each method that scenes
// call in the second.
const bool sceneActionsAreKnown =
    (ComponentTypes::Add<ActionChangeGraphicColor, ActionDisableAllChildren, ActionDoPunchScale, ActionPlayAnimatorStateByIndex,
                         ActionPlaySound, ActionPlaySoundByIndex, ActionRectTransformWidth, ActionSetSortingGroupOrder, ActionShowHintPing,
                         ActionShowWindow, ActionWait, ActionSetAnimatorBoolParameter, FirstEnterLastExitDecorator, IntCountSwitch,
                         ParticlesSystemsActivator>(),
     AnimationEvents::Add<&ActionChangeGraphicColor::ChangeColor, &ActionDisableAllChildren::DisableAllChildren,
                          &ActionDoPunchScale::DoShakeScale, &ActionPlayAnimatorStateByIndex::PlayStateOfAnimatorFromList,
                          &ActionPlaySound::PlaySound, &ActionPlaySoundByIndex::PlaySoundFromList, &ActionRectTransformWidth::ChangeWidth,
                          &ActionSetSortingGroupOrder::SetSortingGroupOrder, &ActionShowHintPing::ShowHint, &ActionShowWindow::ShowWindow,
                          &ActionWait::StartWaiting, &ActionSetAnimatorBoolParameter::SetBool, &FirstEnterLastExitDecorator::Enter,
                          &FirstEnterLastExitDecorator::Exit, &IntCountSwitch::Invoke, &ParticlesSystemsActivator::PlayByIndex,
                          &ParticlesSystemsActivator::StopByIndex, &ParticlesSystemsActivator::ClearByIndex>(),
     true);
}

}
