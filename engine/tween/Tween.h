#pragma once
#include "engine/draw/Geometry.h"
#include "engine/task/Task.h"
#include "engine/tween/Callable.h"
#include "engine/tween/Ease.h"

namespace velmora {

class Node;
class TweenEnd;

/// A change that takes its time: `Tween::Move(node, {0, 0}, 0.3f).Ease(Ease::OutBack).Play();`
///
/// It starts with Play, from wherever the value then is, runs in real time unless Scaled, and ends silently when its target dies.
/// Copies mean the same tween.
class Tween {
public:
    static Tween Move(const Ref<Node>& node, Vec2 to, float seconds);
    static Tween Scale(const Ref<Node>& node, Vec2 to, float seconds);
    static Tween Scale(const Ref<Node>& node, float to, float seconds) { return Scale(node, Vec2{to, to}, seconds); }
    static Tween Turn(const Ref<Node>& node, float to, float seconds);   // the short way round
    static Tween Fade(const Ref<Node>& node, float to, float seconds);
    static Tween Fill(const Ref<Node>& node, float to, float seconds);
    static Tween Tint(const Ref<Node>& node, Color to, float seconds);
    /// In arcs of this height.
    static Tween Jump(const Ref<Node>& node, Vec2 to, float height, int jumps, float seconds);
    /// Swings around the present value and comes back to it.
    static Tween Punch(const Ref<Node>& node, float scale, float seconds, int swings = 4);
    static Tween Shake(const Ref<Node>& node, Vec2 by, float seconds, int swings = 8);

    /// Any member of an object: `Tween::To(this, progress, 1, 0.5f)`.
    static Tween To(Ref<Object> owner, float& member, float to, float seconds);
    static Tween To(Ref<Object> owner, Vec2& member, Vec2 to, float seconds);
    static Tween To(Ref<Object> owner, Color& member, Color to, float seconds);
    /// Gives each value on the way to the step.
    static Tween Value(float from, float to, float seconds, Callable<float> step);

    Tween& Ease(velmora::Ease ease);   // OutQuad when not said
    Tween& Scaled();                   // stands still while the game is paused
    Tween& Late();                     // moves with the late updates
    Tween& Repeat(int times = Endless);
    Tween& BackAndForth();           // each second time backwards
    Tween& For(Ref<Object> owner);   // ends with it
    Tween& OnUpdate(Callable<> action);
    Tween& OnComplete(Callable<> action);

    Tween& Play();
    /// Stays where it is; nobody is told.
    void Kill();
    /// Jumps to its end. Callbacks inside a sequence are left out, OnComplete is called.
    void Complete();
    /// Kills this one and plays the next in its place.
    void Replace(Tween next);

    /// Until it has completed, was killed, or has lost its target; also before Play.
    bool IsActive() const;
    bool IsComplete() const;
    /// `co_await tween.Ended();` goes on when it is no longer active.
    TweenEnd Ended() const;

    static constexpr int Endless = -1;

    Tween() = default;
    Tween(const Tween& other);
    Tween(Tween&& other) noexcept : state(std::exchange(other.state, nullptr)) {}
    Tween& operator=(Tween other) noexcept {
        std::swap(state, other.state);
        return *this;
    }
    ~Tween();

protected:
    friend class Tweens;
    struct State;
    struct Steps;
    struct Parts;
    template <class T> struct Change;
    explicit Tween(State* made);
    template <class T> static Tween Make(Ref<Object> owner, T& member, T to, float seconds);
    State* state = nullptr;
};

/// Tweens and callbacks in their order, played as one. A part whose target died is left out;
/// the whole ends when all that it still has to move is gone.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Append(Tween tween);   // after all that is there
    Sequence& Join(Tween tween);     // together with the last
    Sequence& Insert(float at, Tween tween);
    Sequence& Insert(float at, Callable<> action);
    Sequence& Interval(float seconds);
    Sequence& Call(Callable<> action);
    Tween& BackAndForth() = delete;   // what was called can't be taken back
};

class TweenEnd : public Wait {
public:
    explicit TweenEnd(Tween tween) : tween(std::move(tween)) {}

private:
    bool IsOver() override { return !tween.IsActive(); }
    bool IsOverAtOnce() override { return !tween.IsActive(); }
    Tween tween;
};

/// The frame loop's side, and what concerns several.
class Tweens {
public:
    static void Update();
    static void LateUpdate();
    /// All that play and move this object or belong to it, with the sequences in which they stand.
    static void Kill(const Object& target);
    static void KillAll();

private:
    static void Run(bool isLate);
};

}
