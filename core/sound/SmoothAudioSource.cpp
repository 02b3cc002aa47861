/*
 * Changes the clip of one source in two tasks: Load fetches it, then ChangeTo fades over to it. A
 * newer call stops the task that it replaces.
 */
#include "core/sound/SmoothAudioSource.h"

namespace velmora {

void SmoothAudioSource::Play(std::string clip, bool loop, float fadeOut, float fadeIn) {
    if (clip.empty() || wanted == clip) return;
    wanted = std::move(clip);
    loading.Stop();
    // With A playing, B asked for and then A again before B has loaded, the load of B is stopped
    // and A simply goes on.
    if (wanted != applied) loading = Load(loop, fadeOut, fadeIn);
}

void SmoothAudioSource::Stop() {
    wanted.clear();
    loading.Stop();
    if (std::exchange(applied, "").empty()) return;
    changing.Stop();
    changing = ChangeTo(nullptr, false, 0);
}

Task<> SmoothAudioSource::Load(bool loop, float fadeOut, float fadeIn) {
    std::shared_ptr<const AudioClip> clip = co_await audio.Load(wanted);
    if (!clip) {
        // Clip() names again what was applied last, and the failed clip can be asked for anew.
        wanted = applied;
        co_return;
    }
    applied = wanted;
    fadeOutTime = fadeOut;
    changing.Stop();
    changing = ChangeTo(clip, loop, fadeIn);
}

Task<> SmoothAudioSource::ChangeTo(std::shared_ptr<const AudioClip> clip, bool loop, float fadeIn) {
    const bool isHeard = clip && source->clip == clip && source->IsPlaying();   // it was on its way out
    if (!isHeard) {
        if (source->IsPlaying()) co_await source->FadeTo(0, fadeOutTime);
        source->Stop();
        source->SetVolume(0);
        source->clip = clip;
        source->loop = loop;
        source->Play();
    }
    co_await source->FadeTo(volume, fadeIn);
}

}
