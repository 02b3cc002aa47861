#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/AtEnd.h"
#include "engine/object/Object.h"

namespace velmora {

class Node;

/// Whoever wants something to be heard says it here: `Sound::Play(AudioEvent::AcceptButtonTap);`
/// In a game without sound nothing happens.
class Sound {
public:
    static void Play(AudioEvent event);
    /// Of clips that stand in an order, the one that has come so far, from 0.
    static void PlayStep(AudioEvent event, int step);
    /// Of a thing that names its own: "sounds/bell". Nothing: silence.
    static void PlayClip(const std::string& clip);
    /// All clips of the event, not one of them.
    static void PlayAll(AudioEvent event);
    /// Has its clips ready before they are needed.
    static void Caching(AudioEvent event);

    /// A key has one sound: the next begins in its place, where Play would pile up.
    static void PlayInPool(AudioEvent event, Ref<Object> key, bool loop = false);
    static void StopInPool(const Ref<Object>& key);

    /// Until it is stopped, its owner is gone or the scene ends. An owner has one loop.
    /// With a place it is heard only while that is on the screen.
    static void StartLoop(AudioEvent event, Ref<Object> owner, Ref<Node> place = {});
    static void StopLoop(const Ref<Object>& owner);
    /// As long as something is under way: `auto running = Sound::Loop(AudioEvent::Steps, this);`
    [[nodiscard]] static auto Loop(AudioEvent event, Ref<Object> owner) {
        StartLoop(event, owner);
        return AtEnd([owner] { StopLoop(owner); });
    }

    static void PlayMusic(AudioEvent event, float fadeOut = 1, float fadeIn = 1, bool loop = true);
    /// Of pieces that grow, the one that has come so far, from 0.
    static void PlayMusicStep(AudioEvent event, int step);
    /// Softly. Whoever plays the next piece begins it anew.
    static void StopMusic();
    /// The sound of a place; it ends with the scene.
    static void PlayAmbience(AudioEvent event, float fadeOut = 1, float fadeIn = 1);
    static void StopAmbience(AudioEvent event);
};

}
