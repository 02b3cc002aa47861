/*
 * Turns the saved switches and the pauses of the app into the loudness of two audio groups. A
 * loaded state sets both groups; later each setting changes its own.
 */
#include "core/sound/AudioSettingsApplier.h"
#include "core/IStateProvider.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "messages/PlayerState.h"
#include "messages/SettingsState.h"

namespace velmora {

AudioSettingsApplier::AudioSettingsApplier() {
    Listen<State_Loaded, &AudioSettingsApplier::OnStateLoaded>();
    Listen<&AudioSettingsApplier::OnMusicChange>();
    Listen<&AudioSettingsApplier::OnSoundChange>();
    Listen<&AudioSettingsApplier::OnAppPause>();
}

void AudioSettingsApplier::OnStateLoaded() {
    const auto& settings = state->State().settings;
    // A state without settings leaves both groups silent.
    music.Set(settings && settings->musicOn);
    sounds.Set(settings && settings->soundsOn);
}

void AudioSettingsApplier::OnMusicChange(const Settings_MusicChange& event) { music.Set(event.Enabled); }
void AudioSettingsApplier::OnSoundChange(const Settings_SoundChange& event) { sounds.Set(event.Enabled); }
// Hiding leaves the wish untouched: music switched on during a pause is heard once the pause ends.
void AudioSettingsApplier::OnAppPause(const State_AppPause& event) { music.Hide(event.Pause), sounds.Hide(event.Pause); }

}
