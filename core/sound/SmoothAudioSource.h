#pragma once
#include "engine/audio/AudioSource.h"

namespace velmora {

/// One track that changes softly: what is heard fades out, then the new clip fades in. The newest wish counts.
class SmoothAudioSource : public Object {
public:
    explicit SmoothAudioSource(Ref<AudioSource> source) : source(source), volume(source->Volume()) {}

    /// Nothing changes when it is this clip already, or none. One that can't be loaded leaves what is heard as it is.
    void Play(std::string clip, bool loop, float fadeOut, float fadeIn);
    /// Over the last fade-out time.
    void Stop();
    /// What it plays, or soon will; nothing after Stop.
    const std::string& Clip() const { return wanted; }

private:
    Task<> Load(bool loop, float fadeOut, float fadeIn);
    Task<> ChangeTo(std::shared_ptr<const AudioClip> clip, bool loop, float fadeIn);

    Audio& audio = Inject();
    const Ref<AudioSource> source;
    const float volume;
    std::string wanted, applied;   // they differ while a clip loads
    float fadeOutTime = 0;
    AnyTask loading, changing;
};

}
