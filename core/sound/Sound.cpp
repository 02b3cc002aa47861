/*
 * Passes each request for a sound on to the one SoundManager and keeps no state of its own. All
 * calls go through WithManager, so the case that there is no manager is handled in one place.
 * Which clip is taken, and whether a request is dropped, is decided in the manager.
 */
#include "core/sound/Sound.h"
#include "core/sound/SoundManager.h"

namespace velmora {

// Asks for the manager at each call instead of keeping it, so a request made before it exists is
// dropped and later ones still work. The action runs before this returns, which lets the lambdas
// below capture their arguments by reference.
template <class Action> static void WithManager(Action action) {
    if (Ref<SoundManager> manager = SoundManager::Instance()) action(*manager);
}

void Sound::Play(AudioEvent event) {
    WithManager([&](SoundManager& manager) { manager.Play(event); });
}
void Sound::PlayStep(AudioEvent event, int step) {
    WithManager([&](SoundManager& manager) { manager.PlayStep(event, step); });
}
// The clip is named directly, so neither the configured events nor chance play a part.
void Sound::PlayClip(const std::string& clip) {
    WithManager([&](SoundManager& manager) { manager.PlayOnce(clip); });
}
void Sound::PlayAll(AudioEvent event) {
    WithManager([&](SoundManager& manager) { manager.PlayAll(event); });
}
void Sound::Caching(AudioEvent event) {
    WithManager([&](SoundManager& manager) { manager.Caching(event); });
}
void Sound::PlayInPool(AudioEvent event, Ref<Object> key, bool loop) {
    WithManager([&](SoundManager& manager) { manager.PlayInPool(event, key, loop); });
}
void Sound::StopInPool(const Ref<Object>& key) {
    WithManager([&](SoundManager& manager) { manager.StopInPool(key); });
}
void Sound::StartLoop(AudioEvent event, Ref<Object> owner, Ref<Node> place) {
    WithManager([&](SoundManager& manager) { manager.StartLoop(event, owner, place); });
}
void Sound::StopLoop(const Ref<Object>& owner) {
    WithManager([&](SoundManager& manager) { manager.StopLoop(owner); });
}
void Sound::PlayMusic(AudioEvent event, float fadeOut, float fadeIn, bool loop) {
    WithManager([&](SoundManager& manager) { manager.PlayMusic(event, fadeOut, fadeIn, loop); });
}
void Sound::PlayMusicStep(AudioEvent event, int step) {
    WithManager([&](SoundManager& manager) { manager.PlayMusicStep(event, step); });
}
void Sound::StopMusic() {
    WithManager([](SoundManager& manager) { manager.StopMusic(); });
}
void Sound::PlayAmbience(AudioEvent event, float fadeOut, float fadeIn) {
    WithManager([&](SoundManager& manager) { manager.PlayAmbience(event, fadeOut, fadeIn); });
}
void Sound::StopAmbience(AudioEvent event) {
    WithManager([&](SoundManager& manager) { manager.StopAmbience(event); });
}

}
