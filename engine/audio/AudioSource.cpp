/*
 * Ties sounds to a component's life: one main voice that Play replaces, and a list of voices
 * played once. OnDisable stops them both, and goesOn carries a loop over to the next OnEnable.
 */
#include "engine/audio/AudioSource.h"
#include "engine/record/Fields.h"
#include <algorithm>

namespace velmora {

void AudioSource::Describe(Fields& f) {
    f("clip", ownClip);
    f(FIELDS(loop, group, volume));
}

void AudioSource::OnCreate() {
    if (!ownClip.empty()) LoadOwnClip();
}

Task<> AudioSource::LoadOwnClip() {
    std::shared_ptr<const AudioClip> loaded = co_await audio.Load(ownClip);
    if (clip) co_return;   // someone chose another meanwhile
    clip = loaded;
    Play();
}

void AudioSource::Play() {
    Stop();
    if (clip && IsRunning()) voice = audio.Start(clip, loop, group, volume);
}

void AudioSource::Stop() {
    // Start counts from 1, so 0 names no voice and a second Stop finds nothing to stop.
    audio.Stop(std::exchange(voice, 0));
    goesOn = false;
}

void AudioSource::PlayOnce(std::shared_ptr<const AudioClip> other) {
    std::erase_if(once, [this](int each) { return !audio.IsPlaying(each); });
    if (other && IsRunning()) once.push_back(audio.Start(std::move(other), false, group, volume));
}

void AudioSource::SetVolume(float newVolume) {
    volume = std::clamp(newVolume, 0.f, 1.f);
    audio.SetVolume(voice, volume);
    for (int each : once) audio.SetVolume(each, volume);
}

Task<> AudioSource::FadeTo(float target, double seconds) {
    float start = volume;
    if (start == target) co_return;
    // With 0 seconds the first step already lands on the target, which also keeps the division
    // from being reached.
    for (double passed = 0;;) {
        passed += Clock::UnscaledDelta();
        SetVolume(passed >= seconds ? target : start + (target - start) * float(passed / seconds));
        co_await NextFrame();
        if (passed >= seconds) co_return;
    }
}

void AudioSource::OnEnable() {
    if (std::exchange(goesOn, false) || !ownClip.empty()) Play();
}

void AudioSource::OnDisable() {
    // Has to be asked before Stop, which forgets the voice and clears goesOn; that is why goesOn
    // is set last.
    bool wasLooping = loop && IsPlaying();
    Stop();
    for (int each : std::exchange(once, {})) audio.Stop(each);
    goesOn = wasLooping;
}

}
