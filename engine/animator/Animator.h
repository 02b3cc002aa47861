#pragma once
#include "engine/object/Component.h"
#include <cstdint>

namespace velmora {

struct AnimatorController;

/// A state or parameter by name, or by the name's hash.
struct AnimatorName {
    constexpr AnimatorName(std::uint32_t hash) : hash(hash) {}
    constexpr AnimatorName(std::string_view name) : hash(2166136261u) {
        for (char c : name) hash = (hash ^ std::uint8_t(c)) * 16777619u;
    }
    constexpr AnimatorName(const char* name) : AnimatorName(std::string_view(name)) {}
    AnimatorName(const std::string& name) : AnimatorName(std::string_view(name)) {}
    bool operator==(const AnimatorName&) const = default;
    std::uint32_t hash;
};

ENUM(AnimatorParameter, Bool, Trigger, Int, Float);

class AnimationEnd;

/// Moves its node, and what stands below, through the states of a controller. Data names one of assets/animators/, or writes it out.
/// Without either it has the ready clips as states: `"Animator": {"start": "float"}`, `animator->Play("shake")`.
///
/// States and parameters that the controller lacks are ignored. A value that the present state leaves alone is as it was before.
class Animator : public Component {
public:
    ~Animator() override;
    void Describe(Fields& f) override;

    void SetBool(AnimatorName name, bool value) { Set(name, value); }
    void SetInt(AnimatorName name, int value) { Set(name, value); }
    void SetFloat(AnimatorName name, float value) { Set(name, double(value)); }
    void SetTrigger(AnimatorName name) { Set(name, 1); }   // until a transition takes it
    void ResetTrigger(AnimatorName name) { Set(name, 0); }
    bool GetBool(AnimatorName name) const { return Get(name) != 0; }
    int GetInt(AnimatorName name) const { return int(Get(name)); }
    bool HasParameter(AnimatorName name, AnimatorParameter kind) const;

    /// Takes the pose at once; `time` 1 is the state's end.
    void Play(AnimatorName state, float time = 0);
    void CrossFade(AnimatorName state, float seconds);
    /// Plays it and waits for its end: `co_await Animator::PlayToEnd(chest, "Open");`
    static AnimationEnd PlayToEnd(Ref<Animator> animator, AnimatorName state);
    /// Waits until it has come to this state and to the state's end. Ends too when the animator is missing, is not running or lacks it.
    static AnimationEnd EndOf(Ref<Animator> animator, AnimatorName state);
    /// The same until it has come to this state.
    static AnimationEnd WaitForState(Ref<Animator> animator, AnimatorName state);
    /// Waits for the state and then for some time more. Unscaled, that goes on while the game is paused.
    static Task<> WaitChangeStateAndDelay(Ref<Animator> animator, AnimatorName state, float waitSeconds, bool unscaledTime);

    bool HasState(AnimatorName state) const;
    bool IsIn(AnimatorName state) const { return CurrentState() == state; }
    AnimatorName CurrentState() const { return CurrentStateName(); }
    std::string_view CurrentStateName() const;
    float NormalizedTime() const;   // 1 at the end of the first round, then growing; 1 when there is nothing to play
    float ClipSeconds() const;      // of the present state, 0 without a clip
    bool IsFading() const { return fadingFrom >= 0; }

    void SetController(std::string name);

    float speed = 1;
    bool isScaled = false;   // true: stands still while the game is paused
    bool keepAnimatorStateOnDisable = false;   // goes on from there when its node comes back; else it begins anew

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Channel {
        Ref<Node> node;
        bool isHeld = false;
        float rest = 0, last = 0;
        std::string restSprite;
    };
    struct Playing;

    void OnLateUpdate() override;
    static AnimationEnd BeginWait(Ref<Animator> animator, AnimatorName state, bool toItsEnd);
    const AnimatorController& Data() const;
    void Set(AnimatorName name, double value);
    double Get(AnimatorName name) const;
    void Enter(int next, double startTime, float fadeSeconds);
    void TellChange();
    void TellEvents();
    bool TakeTransition();
    void Pose();
    void PoseChannel(std::size_t index, const Playing& now, const Playing& before);
    void Release(std::size_t index);

    std::string controller = "ready", start;
    AnimatorController* own = nullptr;   // written out in the template
    bool playsOwn = false;
    mutable const AnimatorController* data = nullptr;
    mutable std::vector<double> parameters;
    std::vector<Channel> channels;

    int state = -1, told = -1;   // told: whose hooks have heard that it was entered
    bool isNew = false;
    unsigned entries = 0;
    double time = 0, eventsUntil = 0;
    int fadingFrom = -1;
    double fadingTime = 0;
    float fadeSeconds = 0, fadePassed = 0;
};

class AnimationEnd : public Wait {
public:
    AnimationEnd(Ref<Animator> animator, AnimatorName state, bool toItsEnd)
        : animator(std::move(animator)), state(state), toItsEnd(toItsEnd) {}

private:
    bool IsOver() override;
    bool IsOverAtOnce() override { return IsOver(); }
    Ref<Animator> animator;
    AnimatorName state;
    bool toItsEnd, wasThere = false;
};

}
