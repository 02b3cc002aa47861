#pragma once
#include "core/sound/AudioEvent.h"
#include "core/sound/AudioSettingsApplier.h"
#include "core/sound/AudioSourcePool.h"
#include "core/sound/SmoothAudioSource.h"
#include "engine/record/Fields.h"

namespace velmora {

class Button;
class Scenes;

/// Which clips belong to an event, and which of them rest while the game is paused.
struct AudioClipsSet {
    OrderedMap<AudioEvent, std::vector<std::string>> clips;
    std::vector<std::string> pausableSounds;
    void Describe(Fields& f) { f(FIELDS(clips, pausableSounds)); }
};

/// Plays everything that is heard: short sounds, loops that belong to someone, one piece of music and one ambience.
/// An event has one or several clips, of which chance takes one.
class SoundManager : public Object {
public:
    SoundManager();
    /// False in a game without sound.
    static Ref<SoundManager> Instance();

    void Play(AudioEvent event);
    /// One of its clips, from 0, for events that are a scale. The last stands for all beyond it.
    void PlayStep(AudioEvent event, int step);
    void PlayOnce(const std::string& clip);
    void PlayAll(AudioEvent event);
    void Caching(AudioEvent event);
    void PlayInPool(AudioEvent event, Ref<Object> key, bool loop);
    void StopInPool(const Ref<Object>& key) { pool.Stop(key); }

    void StartLoop(AudioEvent event, Ref<Object> owner, Ref<Node> place);
    void StopLoop(const Ref<Object>& owner);

    void PlayMusic(AudioEvent event, float fadeOut, float fadeIn, bool loop);
    void PlayMusicStep(AudioEvent event, int step);
    void StopMusic() { music.Stop(); }
    void PlayAmbience(AudioEvent event, float fadeOut, float fadeIn);
    void StopAmbience(AudioEvent event);

private:
    struct Loop {
        Ref<Object> owner;
        Ref<AudioSource> source;
    };

    const std::vector<std::string>& ClipsOf(AudioEvent event) const;
    std::string Choose(AudioEvent event) const;
    bool IsClipOf(AudioEvent event, const std::string& clip) const;
    AudioSource& AddSource(std::string name, AudioGroup group);
    Task<> LoadAndPlayOnce(std::string clip);
    Task<> LoadAndPlay(Ref<AudioSource> source, std::string clip);
    Task<> LoadAndPlayInPool(Ref<Object> key, std::string clip, bool loop);
    Task<> RunLoop(Loop loop, std::string clip);
    Task<> HearWhileInSight(Ref<AudioSource> source, Ref<Node> place);
    void OnAnyClick(const Ref<Button>& button);
    void OnSceneLeft();

    Audio& audio = Inject();
    Scenes& scenes = Inject();
    AudioSettingsApplier& settings = Inject();
    AudioClipsSet config;
    Ref<Node> node;
    Ref<AudioSource> sounds;
    SmoothAudioSource music, ambience;
    std::vector<std::string> coming;   // asked for twice in a frame, or while it loads, a sound comes once
    AudioSourcePool pool;
    std::vector<Loop> loops;
};

}
