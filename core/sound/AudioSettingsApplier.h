#pragma once
#include "engine/audio/Audio.h"

namespace velmora {

class IStateProvider;
struct Settings_MusicChange;
struct Settings_SoundChange;
struct State_AppPause;

/// Music and sounds are heard as the player wants it; not at all before the saved state tells what that is, nor from a game that
/// he has put out of sight.
class AudioSettingsApplier : public Object {
public:
    AudioSettingsApplier();

private:
    /// A group that is switched off keeps its loudness for later.
    class Switch {
    public:
        Switch(Audio& audio, AudioGroup group) : audio(audio), group(group), level(audio.Decibels(group)) { Set(false); }
        void Set(bool wanted) { isOn = wanted, Apply(); }
        void Hide(bool now) { isHidden = now, Apply(); }

    private:
        void Apply() { audio.SetDecibels(group, isOn && !isHidden ? level : Audio::silence); }

        Audio& audio;
        AudioGroup group;
        float level;
        bool isOn = false, isHidden = false;
    };

    void OnStateLoaded();
    void OnMusicChange(const Settings_MusicChange& event);
    void OnSoundChange(const Settings_SoundChange& event);
    void OnAppPause(const State_AppPause& event);

    Lazy<IStateProvider> state = Inject();
    Audio& audio = Inject();
    Switch music{audio, AudioGroup::Music}, sounds{audio, AudioGroup::Sounds};
};

}
