/*
 * Keeps the music and sound switches in the player state and the switch for cheats in the
 * preferences. The two audio setters share Switch, which stores the value, then tells the state,
 * the analytics and the listeners, in that order.
 */
#include "core/settings/SettingsController.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/SettingsEvents.h"
#include "core/events/StateEvents.h"
#include "engine/asset/Texts.h"
#include "engine/file/Preferences.h"
#include "messages/PlayerState.h"
#include "messages/SettingsState.h"

namespace velmora {

void SettingsController::Init() { Listen<&SettingsController::LangChanged>(texts.OnLanguageChanged); }
void SettingsController::LangChanged() { EventManager::Fire(Settings_LanguageChange{}); }

bool SettingsController::MusicOn() { return state.State().settings.OrNew().musicOn; }
bool SettingsController::SoundsOn() { return state.State().settings.OrNew().soundsOn; }

void SettingsController::SetMusicOn(bool on) {
    Switch<Settings_MusicChange>(state.State().settings.OrNew().musicOn, on, "MusicVolumeChange");
}
void SettingsController::SetSoundsOn(bool on) {
    Switch<Settings_SoundChange>(state.State().settings.OrNew().soundsOn, on, "SoundsVolumeChange");
}

bool SettingsController::Cheats() const { return preferences->GetInt("Cheats", CheaterInfoProvider::IsPossibleInBuild()) != 0; }

void SettingsController::SetCheats(bool on) {
    // While nothing is stored, Cheats() gives the build's default, so asking for that same value
    // stores and fires nothing.
    if (on == Cheats()) return;
    preferences->SetInt("Cheats", on);
    EventManager::Fire(Cheats_ON{on});
    preferences->Save();
}

template <class Change> void SettingsController::Switch(bool& saved, bool on, std::string_view eventName) {
    // std::exchange stores the new value and returns the old one. `saved` refers into the state
    // itself: with false saved and true asked for, the state already holds true when the events go
    // out.
    if (std::exchange(saved, on) == on) return;
    StateChangedEvent::Fire();
    analytics.SendEvent(eventName, {{"on", on}});
    EventManager::Fire(Change{on});
}

}
