/*
 * Turns controller data, where states, clips and parameters refer to each other by name, into
 * indices that an animator can follow in each update. Link reads the parameters first, because
 * speeds and conditions look them up, then the states and transitions, and the tracks last, when
 * no more clips can join. Finding gives -1 for an unknown name, and Link throws where the data
 * relies on such a name.
 */
#include "engine/animator/AnimatorController.h"
#include "engine/asset/DataFile.h"
#include <algorithm>
#include <cstdlib>
#include <map>
#include <stdexcept>

namespace velmora {

void AnimatorController::Track::Describe(Fields& f) { f(FIELDS(node, change, at, to, sprites, ease)); }
void AnimatorController::Event::Describe(Fields& f) { f(FIELDS(at, call, with)); }
void AnimatorController::Clip::Describe(Fields& f) { f(FIELDS(name, seconds, isLooping, tracks, events)); }
void AnimatorController::Transition::Describe(Fields& f) { f(FIELDS(to, when, atEnd, fade)); }
void AnimatorController::State::Describe(Fields& f) { f(FIELDS(name, clip, speed, speedBy, transitions, onEnter, onExit, hooks)); }
void AnimatorController::Describe(Fields& f) { f(FIELDS(bools, triggers, ints, floats, states, transitions, clips)); }

AnimatorController::Track::Track() { at = {}, to = {}, ease = {Ease::OutQuad}; }
// Active takes the value of its key as it is; a blend between on and off would mean nothing.
float AnimatorController::Track::At(float time) const { return change == Animated::Active ? to[KeyAt(time)] : (*this)(time); }

const AnimatorController& AnimatorController::Named(const std::string& name) {
    static const AnimatorController none;
    DataFile<AnimatorController> file(name);
    return file ? *file : none;
}

int AnimatorController::FindState(AnimatorName name) const {
    // Compares hashes, and the first of several states with the same name wins.
    auto found = std::find_if(states.begin(), states.end(), [&](const State& state) { return AnimatorName(state.name) == name; });
    return found == states.end() ? -1 : int(found - states.begin());
}

int AnimatorController::FindParameter(AnimatorName name) const {
    auto found = std::ranges::find(parameters, name, &Parameter::name);
    return found == parameters.end() ? -1 : int(found - parameters.begin());
}

const AnimatorController::Clip* AnimatorController::ClipOf(int state) const {
    int clip = state < 0 ? -1 : states[std::size_t(state)].clipIndex;
    return clip < 0 ? nullptr : &clips[std::size_t(clip)];
}

void AnimatorController::Link() {
    // Emptied first, so linking again doesn't double the lists.
    parameters.clear();
    channels.clear();
    auto declare = [this](const std::vector<std::string>& names, AnimatorParameter kind) {
        for (const std::string& name : names) parameters.push_back({name, kind});
    };
    declare(bools, AnimatorParameter::Bool);
    declare(triggers, AnimatorParameter::Trigger);
    declare(ints, AnimatorParameter::Int);
    declare(floats, AnimatorParameter::Float);

    for (State& state : states) {
        state.clipIndex = FindClip(state.clip.empty() ? state.name : state.clip);
        // Only a clip that is named must exist. A state whose own name fits no clip goes without
        // one.
        if (state.clipIndex < 0 && !state.clip.empty()) throw std::runtime_error(state.name + ": there is no clip " + state.clip);
        state.speedIndex = FindParameter(state.speedBy);
        if (state.speedIndex < 0 && !state.speedBy.empty()) throw std::runtime_error("there is no parameter " + state.speedBy);
        for (Transition& transition : state.transitions) LinkTransition(transition);
    }
    for (Transition& transition : transitions) LinkTransition(transition);
    for (Clip& clip : clips) LinkTracks(clip);
    // A clip linked early knows only the channels found so far. If it has one and later clips
    // bring two more, its list grows from 1 to 3, filled with -1, so any channel may be looked up
    // in any clip.
    for (Clip& clip : clips) clip.trackOf.resize(channels.size(), -1);
}

/// Its own, or one of the ready ones.
int AnimatorController::FindClip(const std::string& name) {
    auto isIt = [&](const Clip& clip) { return clip.name == name; };
    auto found = std::find_if(clips.begin(), clips.end(), isIt);
    if (found != clips.end()) return int(found - clips.begin());
    const std::vector<Clip>& ready = Named("ready").clips;
    auto copied = std::find_if(ready.begin(), ready.end(), isIt);
    if (copied == ready.end()) return -1;
    // This may move the clips in memory, which is why states keep an index and not a pointer.
    clips.push_back(*copied);
    return int(clips.size()) - 1;
}

void AnimatorController::LinkTracks(Clip& clip) {
    // One Scale track becomes ScaleX and a ScaleY copy at the end. The loop reaches the copy too,
    // but passes over it, as it is no longer Scale.
    for (std::size_t i = 0; i < clip.tracks.size(); ++i) {
        if (clip.tracks[i].change != Animated::Scale) continue;
        clip.tracks[i].change = Animated::ScaleX;
        clip.tracks.push_back(clip.tracks[i]);
        clip.tracks.back().change = Animated::ScaleY;
    }
    // A clip copied from the ready ones can bring channel numbers of that other controller.
    clip.trackOf.clear();
    for (std::size_t i = 0; i < clip.tracks.size(); ++i) {
        const Track& track = clip.tracks[i];
        std::size_t values = track.change == Animated::Sprite ? track.sprites.size() : track.to.size();
        // Times [0, 1] with the single value [1] are refused here, so a key's index is good for
        // its value as well.
        if (track.at.empty() || track.at.size() != values || !std::is_sorted(track.at.begin(), track.at.end()))
            throw std::runtime_error("the clip " + clip.name + " needs a value for each of its times, which must grow");
        auto isIt = [&](const Channel& channel) { return channel.node == track.node && channel.change == track.change; };
        auto found = std::find_if(channels.begin(), channels.end(), isIt);
        std::size_t channel = std::size_t(found - channels.begin());
        if (found == channels.end()) channels.push_back({track.node, track.change});
        if (clip.trackOf.size() <= channel) clip.trackOf.resize(channel + 1, -1);
        // Of two tracks for the same node and change, the later one counts.
        clip.trackOf[channel] = int(i);
        // The length only grows: 0.5 seconds in the data with a last key at 1 become 1, while 2
        // seconds stay 2.
        clip.seconds = std::max(clip.seconds, track.at.back());
    }
    for (const Event& event : clip.events) clip.seconds = std::max(clip.seconds, event.at);
}

void AnimatorController::LinkTransition(Transition& transition) {
    transition.state = FindState(transition.to);
    if (transition.state < 0) throw std::runtime_error("there is no state " + transition.to);
    transition.conditions.clear();
    for (const std::string& condition : transition.when) transition.conditions.push_back(ReadCondition(condition));
}

// "IsHidden" becomes unequal to 0 and "!IsHidden" equal to 0. "Speed > 0.1" is cut at its spaces
// into the name, the sign and the number. Only the short form marks a trigger, so only there is it
// used up by the transition.
AnimatorController::Condition AnimatorController::ReadCondition(std::string_view text) const {
    std::string_view name = text.substr(0, text.find(' '));
    bool isNegated = name.starts_with('!');
    int parameter = FindParameter(name.substr(isNegated));
    if (parameter < 0) throw std::runtime_error("there is no parameter " + std::string(name));
    std::size_t index = std::size_t(parameter);
    if (name.size() == text.size())
        return {index, isNegated ? Condition::Equal : Condition::Unequal, 0, parameters[index].kind == AnimatorParameter::Trigger};

    std::string rest(text.substr(name.size() + 1));
    std::string sign = rest.substr(0, rest.find(' '));
    // With nothing behind the sign, as in "Speed >", min keeps the pointer at the closing zero of
    // the string. strtod then reads nothing and `end == number` refuses the text; `*end` refuses
    // anything after the number.
    const char* number = rest.c_str() + std::min(rest.size(), sign.size() + 1);
    char* end = nullptr;
    double value = std::strtod(number, &end);
    static const std::map<std::string, Condition::Comparison> signs{
        {"==", Condition::Equal}, {"!=", Condition::Unequal}, {"<", Condition::Less}, {">", Condition::Greater}};
    if (!signs.contains(sign) || end == number || *end)
        throw std::runtime_error("a condition is like \"Speed > 0.1\", not \"" + std::string(text) + "\"");
    return {index, signs.at(sign), value, false};
}

}
