#pragma once
#include "engine/audio/Audio.h"

namespace velmora {

class IStateProvider;
struct Settings_MusicChange;
struct Settings_SoundChange;

/// Music and sounds are heard as the player wants it; not at all before the saved state tells what that is.
class AudioSettingsApplier : public Object {
public:
    AudioSettingsApplier();

private:
    /// A group that is switched off keeps its loudness for later.
    class Switch {
    public:
        Switch(Audio& audio, AudioGroup group) : audio(audio), group(group), level(audio.Decibels(group)) { Set(false); }
        void Set(bool isOn) { audio.SetDecibels(group, isOn ? level : Audio::silence); }

    private:
        Audio& audio;
        AudioGroup group;
        float level;
    };

    void OnStateLoaded();
    void OnMusicChange(const Settings_MusicChange& event);
    void OnSoundChange(const Settings_SoundChange& event);

    Lazy<IStateProvider> state = Inject();
    Audio& audio = Inject();
    Switch music{audio, AudioGroup::Music}, sounds{audio, AudioGroup::Sounds};
};

}
