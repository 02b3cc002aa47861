#pragma once
#include "engine/animator/Animator.h"
#include "engine/animator/StateHook.h"
#include "engine/record/Fields.h"
#include "engine/tween/Curve.h"

namespace velmora {

/// What a track changes. X, Y and Turn are added to where the node is, scales are factors, the others stand for themselves.
ENUM(Animated, X, Y, Turn, ScaleX, ScaleY, Alpha, Fill, Active, Sprite, Scale);

/// States, the ways between them, and clips: one file of assets/animators/.
struct AnimatorController {
    static constexpr std::string_view folder = "animators";

    struct Track : Curve {
        Track();
        void Describe(Fields& f);
        void Check() {}   // sprites have no values: Link looks at it
        float At(float time) const;

        std::string node;   // below the animator's own; empty: that one
        Animated change = Animated::Scale;
        std::vector<std::string> sprites;
    };
    struct Event {
        void Describe(Fields& f);
        float at = 0;
        std::string call, with;
    };
    struct Clip {
        void Describe(Fields& f);
        std::string name;
        float seconds = 0;   // not said: until its last key or event
        bool isLooping = false;
        std::vector<Track> tracks;
        std::vector<Event> events;
        std::vector<int> trackOf;   // by channel, -1 where it has none
    };
    struct Condition {
        enum Comparison { Equal, Unequal, Less, Greater };
        std::size_t parameter;
        Comparison comparison;
        double value;
        bool isTrigger;
    };
    struct Transition {
        void Describe(Fields& f);
        std::string to;
        std::vector<std::string> when;   // all of them: "IsHidden", "!IsHidden", "Speed > 0.1"
        bool atEnd = false;              // so it is without conditions too
        float fade = 0;
        std::vector<Condition> conditions;
        int state = -1;
    };
    struct State {
        void Describe(Fields& f);
        std::string name, clip;   // no clip: the one with the state's name
        float speed = 1;
        std::string speedBy;   // a parameter that the speed is multiplied with
        std::vector<Transition> transitions;
        std::vector<std::string> onEnter, onExit;   // methods, as events call them
        std::vector<OneOf<StateHook>> hooks;
        int clipIndex = -1, speedIndex = -1;
    };
    struct Parameter {
        AnimatorName name;
        AnimatorParameter kind;
    };
    struct Channel {
        std::string node;
        Animated change;
    };

    void Describe(Fields& f);
    /// Finds what names mean. Throws where one means nothing.
    void Link();
    void Check() { Link(); }
    /// From its file, read once. An empty one when it is missing or wrong, which is logged.
    static const AnimatorController& Named(const std::string& name);

    int FindState(AnimatorName name) const;
    int FindParameter(AnimatorName name) const;
    const Clip* ClipOf(int state) const;

    std::vector<std::string> bools, triggers, ints, floats;
    std::vector<State> states;             // it begins with the first
    std::vector<Transition> transitions;   // from any state
    std::vector<Clip> clips;
    std::vector<Parameter> parameters;
    std::vector<Channel> channels;

private:
    int FindClip(const std::string& name);
    void LinkTracks(Clip& clip);
    void LinkTransition(Transition& transition);
    Condition ReadCondition(std::string_view text) const;
};

}
