/*
 * Ties two toggles to the saved switches: each takes its state from SettingsController when
 * enabled and hands changes back to it.
 */
#include "core/settings/SoundSwitches.h"
#include "core/settings/SettingsController.h"

namespace velmora {

void MusicButton::OnEnable() {
    SetOn(settings->MusicOn());
    Listen<&MusicButton::OnSwitched>(OnChange);
}
void MusicButton::OnSwitched(const bool& on) { settings->SetMusicOn(on); }

void SoundButton::OnEnable() {
    SetOn(settings->SoundsOn());
    Listen<&SoundButton::OnSwitched>(OnChange);
}
void SoundButton::OnSwitched(const bool& on) { settings->SetSoundsOn(on); }

}
