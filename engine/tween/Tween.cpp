/*
 * Changes values over time, frame by frame. A Tween is a counted handle to a State, and Play puts
 * a handle in one list. Each frame Run adds the passed time and calls Advance, which turns it into
 * a lap and an eased share for the Show of that kind of state; a sequence's Show advances its
 * parts in the same way. Ending only marks a playing tween: Run takes it out of the list after its
 * loop and only then drops its callbacks, so these may kill, complete or start tweens while they
 * run.
 */
#include "engine/tween/Tween.h"
#include "engine/Log.h"
#include "engine/object/Node.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <stdexcept>

namespace velmora {

static constexpr double forever = std::numeric_limits<double>::infinity();
static std::vector<Tween> playing;

// What all copies of a tween share. isEnded makes Advance do nothing; isComplete joins it only
// when the end was reached, not after a kill or a lost target.
struct Tween::State {
    virtual ~State() = default;

    int holders = 0;
    float seconds = 0;   // of one lap
    int laps = 1, lap = 0;
    velmora::Ease ease = velmora::Ease::OutQuad;
    bool isBackAndForth = false, isScaled = false, isLate = false;
    bool isPlaying = false, isPart = false, hasBegun = false, isCompleting = false, isEnded = false, isComplete = false;
    double time = 0;
    bool hasOwner = false;
    Ref<Object> owner;
    Callable<> onUpdate, onComplete;

    // Endless gives infinity, which running time never reaches but the forever of Complete does.
    double Total() const { return laps == Endless ? forever : double(seconds) * laps; }
    /// True when this brought it to its end.
    bool Advance(double now, bool isQuiet);
    void TellComplete() {
        if (onComplete) Log::Guarded([this] { onComplete(); });
    }

    virtual void Begin() {}
    virtual void Show(float way, bool isQuiet) = 0;
    virtual void Rewind() {}
    virtual bool HasTarget() const { return hasOwner; }
    virtual bool IsLost() const { return hasOwner && !owner; }
    virtual bool Moves(const Object& target) const { return owner && &*owner == &target; }
    /// What callbacks hold may hold this tween.
    virtual void Forget() { onUpdate = {}, onComplete = {}; }
};

bool Tween::State::Advance(double now, bool isQuiet) {
    if (isEnded) return false;
    if (IsLost()) {
        isEnded = true;
        return false;
    }
    if (!std::exchange(hasBegun, true)) Begin();
    auto show = [&](double share) { Show(Eased(ease, float(isBackAndForth && lap % 2 ? 1 - share : share)), isQuiet); };

    bool isOver = now >= Total();
    int nowLap = isOver ? std::max(lap, laps - 1) : seconds > 0 ? int(now / seconds) : lap + 1;
    if (nowLap > lap) {
        // The old lap is shown at its end before the new one starts: with 1 second a lap and now
        // at 1.25, first share 1 of lap 0, then 0.25 of lap 1.
        show(1);
        if (isEnded) return false;
        lap = nowLap;
        Rewind();
    }
    show(isOver || seconds <= 0 ? 1 : now / seconds - lap);
    if (onUpdate) Log::Guarded([this] { onUpdate(); });
    // If a callback ended it, returning true here would tell onComplete wrongly or twice.
    if (isEnded || !isOver) return false;
    return isEnded = isComplete = true;
}

static float Mix(float from, float to, float way) { return from + (to - from) * way; }
static Vec2 Mix(Vec2 from, Vec2 to, float way) { return from + (to - from) * way; }
// member is a bare pointer, so Advance has to find the owner alive before Show may write.
template <class T> struct Tween::Change : State {
    enum Path { Straight, Turning, Jumping, Swinging };

    T* member;
    T from, to;   // Swinging: how far
    Path path = Straight;
    int times = 1;
    float height = 0;

    // The order matters: a swing still running must put the value back before from is read.
    // Turning moves to instead: from 10 to 350 the difference 340 becomes -20, so it runs to -10.
    void Begin() override {
        if (path == Swinging) StopSwing();
        from = *member;
        if constexpr (std::is_same_v<T, float>)
            if (path == Turning) to = from + std::remainder(to - from, 360.0f);
    }
    /// What swings there already comes to rest first: else this would swing around wherever it was just then.
    void StopSwing() {
        for (const Tween& tween : playing) {
            auto* other = dynamic_cast<Change*>(tween.state);
            if (!other || other == this || other->member != member || other->path != Swinging || !other->hasBegun || !tween.IsActive()) continue;
            *member = other->from;
            other->isEnded = true;
        }
    }
    // 1 - way makes a swing die down and is exactly 0 at the end, so the value lands on from;
    // times counts half waves.
    void Show(float way, bool) override {
        if constexpr (!std::is_same_v<T, Color>)
            if (path == Swinging) {
                *member = from + to * (std::sin(way * float(times) * std::numbers::pi_v<float>) * (1 - way));
                return;
            }
        *member = Mix(from, to, way);
        if constexpr (std::is_same_v<T, Vec2>)
            if (path == Jumping) {
                // How far the present arc has come: with 2 jumps and way 0.75 it is 0.5, where 4 *
                // 0.5 * 0.5 gives the full height. At way 1 it is 0, so the jump lands on its
                // goal.
                float share = way * float(times) - std::floor(way * float(times));
                member->y -= height * 4 * share * (1 - share);
            }
    }
};

struct Tween::Steps : State {
    float from, to;
    Callable<float> step;

    void Show(float way, bool) override {
        Log::Guarded([&] { step(Mix(from, to, way)); });
    }
    void Forget() override {
        State::Forget();
        step = {};
    }
};

// Runs its parts by its own time. A part is marked isPart, which keeps Play from listing it and
// makes Run pass it over if it was listed before.
struct Tween::Parts : State {
    struct Part {
        float at, end;
        Tween tween;
        bool isOver = false;
    };
    std::vector<Part> parts;   // in the order of their time
    float lastAt = 0;

    void Add(float at, Tween tween) {
        if (!tween.state) return;
        State& added = *tween.state;
        if (added.laps == Endless) throw std::logic_error("a tween without end can't be a part of a sequence");
        added.isPart = true;
        // Reckoned once: a Repeat on the part after this doesn't move its end.
        float end = at + float(added.Total());
        // Goes behind parts with the same start, so what is added first runs first.
        auto place = std::upper_bound(parts.begin(), parts.end(), at, [](float a, const Part& part) { return a < part.at; });
        parts.insert(place, {at, end, std::move(tween)});
        seconds = std::max(seconds, end);
        lastAt = at;
    }

    void Show(float way, bool isQuiet) override {
        // At the end of a lap each part is due, however way * seconds was rounded.
        double now = way >= 1 ? forever : double(way) * seconds;
        for (std::size_t i = 0; i < parts.size() && !isEnded; ++i) {
            if (parts[i].isOver || now < parts[i].at) continue;
            Tween part = parts[i].tween;   // callbacks may change the list
            bool isOver = parts[i].isOver = now >= parts[i].end;
            // A finished part gets forever, so it lands on its end value before a later part reads
            // its start from there. When quiet, its onComplete is left out.
            if (part.state->Advance(isOver ? forever : now - parts[i].at, isQuiet) && !isQuiet) part.state->TellComplete();
        }
    }
    // Lets completed parts run again; killed or lost ones stay ended. hasBegun stays set, so each
    // lap starts from the values read in the first.
    void Rewind() override {
        for (Part& part : parts) {
            State& state = *part.tween.state;
            part.isOver = false;
            if (std::exchange(state.isComplete, false)) state.isEnded = false;
            state.lap = 0;
            state.Rewind();
        }
    }
    bool HasTarget() const override {
        return hasOwner || std::any_of(parts.begin(), parts.end(), [](const Part& p) { return !p.isOver && p.tween.state->HasTarget(); });
    }
    // Without an owner of its own it is lost only while a target is still to be moved and each
    // such one is gone. Finished parts and plain callbacks don't count, so a sequence with only
    // callbacks left goes on.
    bool IsLost() const override {
        if (State::IsLost()) return true;
        return HasTarget() && !hasOwner && std::all_of(parts.begin(), parts.end(), [](const Part& p) {
                   return p.isOver || !p.tween.state->HasTarget() || p.tween.state->IsLost();
               });
    }
    bool Moves(const Object& target) const override {
        return State::Moves(target) ||
               std::any_of(parts.begin(), parts.end(), [&](const Part& p) { return !p.isOver && p.tween.state->Moves(target); });
    }
    void Forget() override {
        State::Forget();
        parts.clear();
    }
};

Tween::Tween(State* made) : state(made) { ++state->holders; }
Tween::Tween(const Tween& other) : state(other.state) {
    if (state) ++state->holders;
}
Tween::~Tween() {
    if (state && --state->holders == 0) delete state;
}

template <class T> Tween Tween::Make(Ref<Object> owner, T& member, T to, float seconds) {
    auto* made = new Change<T>;
    made->member = &member;
    made->to = to;
    made->seconds = seconds;
    made->hasOwner = true;
    made->owner = std::move(owner);
    return Tween(made);
}

Tween Tween::To(Ref<Object> owner, float& member, float to, float seconds) { return Make(std::move(owner), member, to, seconds); }
Tween Tween::To(Ref<Object> owner, Vec2& member, Vec2 to, float seconds) { return Make(std::move(owner), member, to, seconds); }
Tween Tween::To(Ref<Object> owner, Color& member, Color to, float seconds) { return Make(std::move(owner), member, to, seconds); }

Tween Tween::Move(const Ref<Node>& node, Vec2 to, float seconds) { return To(&*node, node->position, to, seconds); }
Tween Tween::Scale(const Ref<Node>& node, Vec2 to, float seconds) { return To(&*node, node->scale, to, seconds); }
Tween Tween::Fade(const Ref<Node>& node, float to, float seconds) { return To(&*node, node->alpha, to, seconds); }
Tween Tween::Fill(const Ref<Node>& node, float to, float seconds) { return To(&*node, node->box.fill, to, seconds); }
Tween Tween::Tint(const Ref<Node>& node, Color to, float seconds) { return To(&*node, node->box.ink, to, seconds); }

Tween Tween::Turn(const Ref<Node>& node, float to, float seconds) {
    Tween made = To(&*node, node->turn, to, seconds);
    static_cast<Change<float>*>(made.state)->path = Change<float>::Turning;
    return made;
}

Tween Tween::Jump(const Ref<Node>& node, Vec2 to, float height, int jumps, float seconds) {
    Tween made = Move(node, to, seconds);
    auto* change = static_cast<Change<Vec2>*>(made.state);
    change->path = Change<Vec2>::Jumping;
    change->times = jumps;
    change->height = height;
    // An eased way would make the arcs unequally long.
    return made.Ease(Ease::Linear);
}

static constexpr auto swing = [](auto* change, int swings) {
    change->path = change->Swinging;
    change->times = swings;
    change->ease = Ease::Linear;
};

Tween Tween::Punch(const Ref<Node>& node, float scale, float seconds, int swings) {
    Tween made = Scale(node, scale, seconds);
    swing(static_cast<Change<Vec2>*>(made.state), swings);
    return made;
}

Tween Tween::Shake(const Ref<Node>& node, Vec2 by, float seconds, int swings) {
    Tween made = Move(node, by, seconds);
    swing(static_cast<Change<Vec2>*>(made.state), swings);
    return made;
}

Tween Tween::Value(float from, float to, float seconds, Callable<float> step) {
    auto* made = new Steps;
    made->from = from;
    made->to = to;
    made->seconds = seconds;
    made->step = std::move(step);
    return Tween(made);
}

Tween& Tween::Ease(velmora::Ease ease) { return state->ease = ease, *this; }
Tween& Tween::Scaled() { return state->isScaled = true, *this; }
Tween& Tween::Late() { return state->isLate = true, *this; }
Tween& Tween::Repeat(int times) { return state->laps = times, *this; }
Tween& Tween::BackAndForth() { return state->isBackAndForth = true, *this; }
Tween& Tween::For(Ref<Object> owner) { return state->hasOwner = true, state->owner = std::move(owner), *this; }
Tween& Tween::OnUpdate(Callable<> action) { return state->onUpdate = std::move(action), *this; }
Tween& Tween::OnComplete(Callable<> action) { return state->onComplete = std::move(action), *this; }

Tween& Tween::Play() {
    if (!state || state->isEnded || state->isPart || std::exchange(state->isPlaying, true)) return *this;
    playing.push_back(*this);
    return *this;
}

void Tween::Kill() {
    // A playing tween may be inside its own callback, so Run forgets it later; a part is left to
    // its sequence. Only one in neither place is cleared here.
    if (!state || std::exchange(state->isEnded, true) || state->isPlaying || state->isPart) return;
    state->Forget();
}

void Tween::Complete() {
    if (!state || std::exchange(state->isCompleting, true)) return;   // its own steps may ask for it
    // Callbacks may drop or replace the handle this was called on.
    Tween kept = *this;
    State& ending = *state;
    // Counts as playing meanwhile, so that a Kill from a callback doesn't destroy that callback,
    // and a Play doesn't list it.
    bool wasPlaying = std::exchange(ending.isPlaying, true);
    if (ending.Advance(forever, true)) ending.TellComplete();
    // Run won't meet one that never played, so it is cleared here.
    if (!wasPlaying && !ending.isPart) ending.Forget();
}

void Tween::Replace(Tween next) {
    // Comes first: after the assignment this handle already means the next tween.
    Kill();
    *this = std::move(next);
    Play();
}

bool Tween::IsActive() const { return state && !state->isEnded && !state->IsLost(); }
bool Tween::IsComplete() const { return state && state->isComplete; }
TweenEnd Tween::Ended() const { return TweenEnd(*this); }

// Parts need even time; the usual OutQuad would bend it.
Sequence::Sequence() : Tween(new Parts) { state->ease = velmora::Ease::Linear; }

Sequence& Sequence::Append(Tween tween) { return Insert(state->seconds, std::move(tween)); }
Sequence& Sequence::Join(Tween tween) { return Insert(static_cast<Parts*>(state)->lastAt, std::move(tween)); }
Sequence& Sequence::Insert(float at, Tween tween) {
    static_cast<Parts*>(state)->Add(at, std::move(tween));
    return *this;
}
Sequence& Sequence::Insert(float at, Callable<> action) {
    // Takes no time, so it is over once reached, and the action runs as its onComplete: again in
    // each lap, but not in a quiet Complete.
    return Insert(at, Tween::Value(0, 0, 0, [](float) {}).OnComplete(std::move(action)));
}
Sequence& Sequence::Interval(float seconds) {
    // A Join after this starts with the gap: after 1 second of parts and Interval(0.5), lastAt is
    // 1 and seconds 1.5.
    static_cast<Parts*>(state)->lastAt = state->seconds;
    state->seconds += seconds;
    return *this;
}
Sequence& Sequence::Call(Callable<> action) { return Insert(state->seconds, std::move(action)); }

void Tweens::Update() { Run(false); }
void Tweens::LateUpdate() { Run(true); }

void Tweens::Run(bool isLate) {
    for (std::size_t i = 0, end = playing.size(); i < end; ++i) {   // those that start now move in the next frame
        // A copy, since a callback that plays another tween may move the list.
        Tween tween = playing[i];
        Tween::State& state = *tween.state;
        float passed = state.isScaled ? Clock::Delta() : Clock::UnscaledDelta();
        // An unscaled tween advances even when no time passed; a scaled one doesn't, so its
        // onUpdate is silent too.
        if (state.isLate != isLate || state.isPart || (state.isScaled && passed == 0)) continue;
        state.time += passed;
        if (state.Advance(state.time, false)) state.TellComplete();
    }
    // Collected first: Forget destroys what callbacks hold, which may change the list while
    // erase_if works on it.
    std::vector<Tween> over;
    std::erase_if(playing, [&](const Tween& tween) {
        bool isOver = tween.state->isEnded || tween.state->isPart;
        if (isOver) over.push_back(tween);
        return isOver;
    });
    for (Tween& tween : over)
        if (!tween.state->isPart) tween.state->Forget();
}

// Only marks: those in the list are playing, so Kill leaves their callbacks to Run and the list
// keeps its length.
void Tweens::Kill(const Object& target) {
    for (std::size_t i = 0; i < playing.size(); ++i)
        if (playing[i].state->Moves(target)) Tween(playing[i]).Kill();
}

void Tweens::KillAll() {
    for (std::size_t i = 0; i < playing.size(); ++i) Tween(playing[i]).Kill();
}

}
