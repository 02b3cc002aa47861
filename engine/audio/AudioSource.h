#pragma once
#include "engine/audio/Audio.h"
#include "engine/object/Component.h"

namespace velmora {

/// Plays one clip, and any number of others once. Disabled, it is silent; a loop goes on when it is enabled again.
/// A scene gives it a sound that is heard whenever its node appears: `"AudioSource": {"clip": "sounds/bell", "volume": 0.5}`.
class AudioSource : public Component {
public:
    void Describe(Fields& f) override;

    std::shared_ptr<const AudioClip> clip;
    bool loop = false;
    AudioGroup group = AudioGroup::Sounds;

    /// From its beginning.
    void Play();
    void Stop();
    bool IsPlaying() const { return audio.IsPlaying(voice); }
    void PlayOnce(std::shared_ptr<const AudioClip> other);

    float Volume() const { return volume; }
    void SetVolume(float newVolume);
    /// Evenly, in real time. Stopping the task leaves the volume where it is.
    Task<> FadeTo(float target, double seconds);

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Task<> LoadOwnClip();

    Audio& audio = Inject();
    std::string ownClip;   // by its key, from the template
    float volume = 1;
    int voice = 0;
    bool goesOn = false;
    std::vector<int> once;
};

}
