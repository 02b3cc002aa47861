#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/object/Object.h"

namespace velmora {

/// Whoever wants something to be heard says it here: `Sound::Play(AudioEvent::AcceptButtonTap);`
/// In a game without sound nothing happens.
class Sound {
public:
    static void Play(AudioEvent event);
    /// All clips of the event, not one of them.
    static void PlayAll(AudioEvent event);
    /// One that begins again, where Play would pile up.
    static void PlayInPool(AudioEvent event);

    /// Until it is stopped or its owner is gone. An owner has one loop.
    static void StartLoop(AudioEvent event, Ref<Object> owner);
    static void StopLoop(const Ref<Object>& owner);

    static void PlayMusic(AudioEvent event, float fadeOut = 1, float fadeIn = 1, bool loop = true);
    /// The sound of a place; it ends with the scene.
    static void PlayAmbience(AudioEvent event, float fadeOut = 1, float fadeIn = 1);
    static void StopAmbience(AudioEvent event);
};

}
