/*
 * Plays the states of a controller on a node: a late update tells of a new state, moves its time
 * on, runs hooks and events, takes at most one due transition and then writes the pose. Data()
 * looks the controller up on first use and sizes `parameters` to it; `channels` runs parallel to
 * the controller's list of channels. Listeners may call back into the animator at almost any step.
 * So Enter, SetController and the node's deactivation raise `entries`, and a running loop that
 * sees another number than it began with stops.
 */
#include "engine/animator/Animator.h"
#include "engine/Log.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/animator/AnimatorController.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>
#include <cmath>

namespace velmora {

using Clip = AnimatorController::Clip;
using Transition = AnimatorController::Transition;

template struct Components<Animator>;

Animator::~Animator() { delete own; }

void Animator::Describe(Fields& f) {
    f(FIELDS(controller, start, speed, isScaled));
    // Reads into a copy, so that a Link that throws leaves the controller in use as it was.
    AnimatorController described;
    if (playsOwn) described = *own;
    described.Describe(f);
    if (data || described.states.empty()) return;   // what is being played stays
    described.Link();
    // Reached only while `data` is null, so `data` can't be left pointing at the controller
    // deleted here.
    delete std::exchange(own, new AnimatorController(std::move(described)));
    playsOwn = true;
}

void Animator::SetController(std::string name) {
    // Release looks up in `data` what a channel changes, so nodes get their values back before
    // `data` and `channels` are dropped.
    for (std::size_t i = 0; i < channels.size(); ++i) Release(i);
    channels.clear();
    playsOwn = false;   // it stays: one of its hooks may be calling us
    data = nullptr;
    controller = std::move(name);
    start.clear();
    state = told = fadingFrom = -1;
    ++entries;
    if (IsRunning()) OnEnable();
}

const AnimatorController& Animator::Data() const {
    if (data) return *data;
    data = playsOwn ? own : &AnimatorController::Named(controller);
    // Parameters start at 0 with each controller, so what was set under the former one is gone.
    // Callers go through Data() before they index `parameters`, as this is where it gets its size.
    parameters.assign(data->parameters.size(), 0);
    return *data;
}

void Animator::Set(AnimatorName name, double value) {
    int index = Data().FindParameter(name);
    if (index >= 0) parameters[std::size_t(index)] = value;
}

double Animator::Get(AnimatorName name) const {
    int index = Data().FindParameter(name);
    return index < 0 ? 0 : parameters[std::size_t(index)];
}

bool Animator::HasParameter(AnimatorName name, AnimatorParameter kind) const {
    int index = Data().FindParameter(name);
    return index >= 0 && data->parameters[std::size_t(index)].kind == kind;
}

bool Animator::HasState(AnimatorName name) const { return Data().FindState(name) >= 0; }
std::string_view Animator::CurrentStateName() const { return state < 0 ? "" : std::string_view(Data().states[std::size_t(state)].name); }

float Animator::ClipSeconds() const {
    const Clip* clip = Data().ClipOf(state);
    return clip ? clip->seconds : 0;
}

// Not wrapped for loops: 2.25 seconds into a clip of one second give 2.25. The 1 for a state
// without a clip makes it count as ended, for waits and transitions alike.
float Animator::NormalizedTime() const {
    float seconds = ClipSeconds();
    return seconds > 0 ? float(time / seconds) : 1;
}

void Animator::Play(AnimatorName name, float startTime) {
    int next = Data().FindState(name);
    if (next < 0) return;
    // Listeners hear of the new state only in the next late update, while the pose below is taken
    // at once.
    Enter(next, startTime, 0);
    if (IsRunning()) Pose();
}

void Animator::CrossFade(AnimatorName name, float seconds) {
    int next = Data().FindState(name);
    if (next >= 0) Enter(next, 0, seconds);
}

AnimationEnd Animator::PlayToEnd(Ref<Animator> animator, AnimatorName state) {
    if (animator) animator->Play(state);
    return BeginWait(std::move(animator), state, true);
}

AnimationEnd Animator::EndOf(Ref<Animator> animator, AnimatorName state) { return BeginWait(std::move(animator), state, true); }
AnimationEnd Animator::WaitForState(Ref<Animator> animator, AnimatorName state) { return BeginWait(std::move(animator), state, false); }

AnimationEnd Animator::BeginWait(Ref<Animator> animator, AnimatorName state, bool toItsEnd) {
    if (animator && !animator->HasState(state))
        Log::Warning("The requested state ({0}, layer {1}) doesn't exist! {2} Animator initialized: {3}", state.hash, 0,
                     animator->node->name, animator->IsRunning());
    return AnimationEnd(std::move(animator), state, toItsEnd);
}

// A state that was reached and then left counts as over, even if its end never came; one not yet
// reached keeps the wait going. What could make it wait forever, such as a missing animator or an
// unknown state, is asked first.
bool AnimationEnd::IsOver() {
    if (!animator || !animator->IsRunning() || !animator->HasState(state)) return true;
    if (!animator->IsIn(state)) return wasThere;
    wasThere = true;
    return !toItsEnd || animator->NormalizedTime() >= 1;
}

Task<> Animator::WaitChangeStateAndDelay(Ref<Animator> animator, AnimatorName state, float waitSeconds, bool unscaledTime) {
    if (!animator || !animator->IsRunning()) {
        Log::Error("Trying to wait for an inactive animator: {0}!", animator ? animator->node->Path() : "none");
        co_return;
    }
    co_await WaitForState(animator, state);
    if (waitSeconds <= 0) co_return;
    if (unscaledTime) co_await RealSeconds(waitSeconds);
    else co_await Seconds(waitSeconds);
}

void Animator::OnEnable() {
    if (!start.empty() && !HasState(start)) Log::Error("{0}: its animator can't start with {1}, which it has not", node->Path(), start);
    // A state is still there when only the animator was switched off, and then it goes on. An
    // unknown start gives -1, which max turns into 0, the first state.
    if (state < 0 && !Data().states.empty()) Enter(std::max(0, data->FindState(start)), 0, 0);
    Pose();
}

void Animator::OnDisable() {
    if (IsActive() || keepAnimatorStateOnDisable) return;   // only the animator rests, and goes on from here
    // No onExit is told for the state dropped here, as `told` is forgotten with it. Triggers fall
    // back to 0; the other parameters keep their values.
    state = told = fadingFrom = -1;
    ++entries;
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (data->parameters[i].kind == AnimatorParameter::Trigger) parameters[i] = 0;
}

// The order matters: the old state and its time are kept for the fade before they are overwritten,
// and ClipSeconds() needs the new `state`. With `eventsUntil` at -1 an event at 0 still fires.
// Starting at 0.8 of a one second clip sets it to 0.8, so earlier events are skipped.
void Animator::Enter(int next, double startTime, float fade) {
    fadingFrom = fade > 0 ? state : -1;
    fadingTime = time;
    fadeSeconds = fade;
    fadePassed = 0;
    state = next;
    time = startTime * ClipSeconds();
    eventsUntil = startTime > 0 ? time : -1;
    isNew = true;
    ++entries;
}

void Animator::OnLateUpdate() {
    if (state < 0) return;
    unsigned entry = entries;
    auto isInterrupted = [&] { return entry != entries || !IsRunning(); };
    float passed = speed * (isScaled ? Clock::Delta() : Clock::UnscaledDelta());

    // Tells of states entered since the last update, by Play for example. The second call below
    // tells of the one a transition has just entered, whose time begins to run in the next update.
    TellChange();
    if (isInterrupted()) return;
    const AnimatorController::State& now = data->states[std::size_t(state)];
    time += passed * now.speed * (now.speedIndex < 0 ? 1 : parameters[std::size_t(now.speedIndex)]);
    // Fades run with the animator's speed, not with that of the state.
    fadePassed += passed;
    if (fadePassed >= fadeSeconds) fadingFrom = -1;
    TellEvents();
    if (isInterrupted()) return;
    if (TakeTransition()) TellChange();
    if (IsRunning()) Pose();
}

/// Those who listen may play another state, or end us.
void Animator::TellChange() {
    if (!isNew) return;
    unsigned entry = entries;
    const AnimatorController* telling = data;
    // A listener that plays another state doesn't keep the rest of the list from hearing; one that
    // changes the controller does, since the list belongs to the old one.
    auto tell = [&](const auto& calls, const auto& hooks, auto method) {
        for (std::size_t i = 0; telling == data && i < calls.size(); ++i) AnimationEvents::Call(*node, calls[i]);
        for (std::size_t i = 0; telling == data && i < hooks.size(); ++i) Log::Guarded([&] { ((*hooks[i]).*method)(*this); });
    };
    // Cleared before anyone is told, so a state hears of its exit once even if a listener enters
    // another. `isNew` then stays set, and the next call tells the newest state.
    if (int left = std::exchange(told, -1); left >= 0) {
        const AnimatorController::State& old = data->states[std::size_t(left)];
        tell(old.onExit, old.hooks, &StateHook::OnExit);
        if (entry != entries || !IsRunning()) return;
    }
    // Cleared before the listeners run: if one of them enters a state, the flag it sets must last
    // until the next call.
    isNew = false;
    told = state;
    const AnimatorController::State& entered = data->states[std::size_t(state)];
    tell(entered.onEnter, entered.hooks, &StateHook::OnEnter);
}

void Animator::TellEvents() {
    unsigned entry = entries;
    double from = std::exchange(eventsUntil, time);
    for (const OneOf<StateHook>& hook : data->states[std::size_t(state)].hooks) {
        Log::Guarded([&] { hook->OnUpdate(*this); });
        if (entry != entries || !IsRunning()) return;
    }
    const Clip* clip = data->ClipOf(state);
    if (!clip || clip->events.empty()) return;
    bool isLooping = clip->isLooping && clip->seconds > 0;
    // Begins with the round that `from` lies in. With an event at 0.5 in a looping clip of one
    // second, going from 0.25 to 2.25 visits rounds 0, 1 and 2 and fires at 0.5 and 1.5; 2.5 is
    // still to come.
    double begin = isLooping ? std::floor(std::max(0.0, from) / clip->seconds) * clip->seconds : 0;
    for (; begin <= time; begin += clip->seconds) {
        for (const AnimatorController::Event& event : clip->events) {
            // The span leaves out `from` and includes `time`, so an event right on an update fires
            // once, not again in the next.
            if (from >= begin + event.at || begin + event.at > time) continue;
            AnimationEvents::Call(*node, event.call, event.with);
            if (entry != entries || !IsRunning()) return;
        }
        if (!isLooping) return;
    }
}

static bool Holds(const AnimatorController::Condition& condition, double value) {
    switch (condition.comparison) {
        case AnimatorController::Condition::Equal: return value == condition.value;
        case AnimatorController::Condition::Unequal: return value != condition.value;
        case AnimatorController::Condition::Less: return value < condition.value;
        case AnimatorController::Condition::Greater: return value > condition.value;
    }
    return false;
}

bool Animator::TakeTransition() {
    auto isDue = [this](const Transition& transition, bool fromAny) {
        bool hasTrigger = false;
        for (const AnimatorController::Condition& condition : transition.conditions) {
            if (!Holds(condition, parameters[condition.parameter])) return false;
            hasTrigger |= condition.isTrigger;
        }
        // Without a trigger to use up, a transition from any state into the present one would
        // restart it in every update while its conditions hold.
        if (fromAny && transition.state == state && !hasTrigger) return false;
        // Conditions alone are enough at once; with `atEnd`, or without conditions, the clip must
        // have come to its end too.
        return NormalizedTime() >= 1 || (!transition.atEnd && !transition.conditions.empty());
    };
    auto take = [&](const std::vector<Transition>& transitions, bool fromAny) {
        for (const Transition& transition : transitions) {
            if (!isDue(transition, fromAny)) continue;
            // Only the transition that is taken uses up its triggers; one that fails on another
            // condition leaves them set.
            for (const AnimatorController::Condition& condition : transition.conditions)
                if (condition.isTrigger) parameters[condition.parameter] = 0;
            Enter(transition.state, 0, transition.fade);
            return true;
        }
        return false;
    };
    // Those from any state go first, and within a list the first due one wins.
    return take(data->transitions, true) || take(data->states[std::size_t(state)].transitions, false);
}

// Null for Active and Sprite, which PoseChannel and Release handle apart.
static float* Member(Node& node, Animated change) {
    switch (change) {
        case Animated::X: return &node.position.x;
        case Animated::Y: return &node.position.y;
        case Animated::Turn: return &node.turn;
        case Animated::ScaleX: return &node.scale.x;
        case Animated::ScaleY: return &node.scale.y;
        case Animated::Alpha: return &node.alpha;
        case Animated::Fill: return &node.box.fill;
        default: return nullptr;
    }
}
static bool IsAdded(Animated change) { return change == Animated::X || change == Animated::Y || change == Animated::Turn; }
static bool IsFactor(Animated change) { return change == Animated::ScaleX || change == Animated::ScaleY; }

/// A clip, if the state has one, and where it is in it.
struct Animator::Playing {
    Playing(const Clip* clip, double passed)
        : clip(clip), time(float(clip && clip->isLooping && clip->seconds > 0 ? std::fmod(passed, clip->seconds) : passed)) {}
    const AnimatorController::Track* TrackOf(std::size_t channel) const {
        return clip && clip->trackOf[channel] >= 0 ? &clip->tracks[std::size_t(clip->trackOf[channel])] : nullptr;
    }
    const Clip* clip;
    float time;
};

void Animator::Pose() {
    unsigned entry = entries;
    channels.resize(Data().channels.size());
    const Playing now(data->ClipOf(state), time), before(data->ClipOf(fadingFrom), fadingTime);
    // SetActive in a channel may run code that enters another state or changes the controller, and
    // then `now` and `before` are out of date.
    for (std::size_t i = 0; i < channels.size() && entry == entries; ++i) PoseChannel(i, now, before);
}

void Animator::PoseChannel(std::size_t index, const Playing& now, const Playing& before) {
    const AnimatorController::Track *track = now.TrackOf(index), *oldTrack = before.TrackOf(index);
    if (!track && !oldTrack) return Release(index);

    const auto& [path, change] = data->channels[index];
    Channel& channel = channels[index];
    if (!channel.node) channel.node = path.empty() ? node : node->FindNode(path);
    if (!channel.node) return;
    Node& moved = *channel.node;
    float* member = Member(moved, change);
    // The rest values are taken once, before the first write, and stay until Release; a clip that
    // follows on the same channel doesn't take the animated value for the resting one.
    if (!std::exchange(channel.isHeld, true)) {
        channel.restSprite = moved.box.sprite;
        channel.last = 0;
        channel.rest = member ? *member : float(moved.IsActiveSelf());
        // What was made invisible to appear shall not vanish again afterwards.
        if (channel.rest == 0 && (IsFactor(change) || change == Animated::Alpha)) channel.rest = 1;
    }
    // Sprites can't be blended: the new track shows at once, and without one the old sprite stays
    // until the fade is over.
    if (change == Animated::Sprite) {
        const AnimatorController::Track& shown = track ? *track : *oldTrack;
        moved.box.sprite = shown.sprites[shown.KeyAt(track ? now.time : before.time)];
        return;
    }
    // The value that leaves the node as it rests, used for the side of a fade that has no track.
    float neutral = IsAdded(change) ? 0 : IsFactor(change) ? 1 : channel.rest;
    float value = track ? track->At(now.time) : neutral;
    if (change == Animated::Active) return moved.SetActive(value > 0);
    if (fadingFrom >= 0) {
        float old = oldTrack ? oldTrack->At(before.time) : neutral;
        // The old clip stands still at `fadingTime` during the fade. `fadeSeconds` is above 0
        // here, since Enter sets `fadingFrom` only then.
        value = old + (value - old) * std::min(1.0f, fadePassed / fadeSeconds);
    }
    // Adds just the change since the last pose, so others may move the node meanwhile: at 102.5
    // with `last` 2.5, a push by 100 gives 202.5, and the same value again adds 0. Scales and the
    // rest are overwritten instead.
    if (IsAdded(change)) *member += value - std::exchange(channel.last, value);
    else *member = IsFactor(change) ? channel.rest * value : value;
}

void Animator::Release(std::size_t index) {
    Channel& channel = channels[index];
    // Releasing twice does nothing, so `last` is not subtracted a second time.
    if (!std::exchange(channel.isHeld, false) || !channel.node) return;
    Animated change = data->channels[index].change;
    if (change == Animated::Sprite) channel.node->box.sprite = channel.restSprite;
    else if (change == Animated::Active) channel.node->SetActive(channel.rest > 0);
    else if (IsAdded(change)) *Member(*channel.node, change) -= channel.last;
    else *Member(*channel.node, change) = channel.rest;
}

}
