/*
 * Fades the listed clips below its node to silence when a pause begins and back to full volume
 * when it ends. Each event replaces the running task, which first stops the earlier fades, so that
 * no two of them pull at the same source.
 */
#include "core/sound/SoundPause.h"
#include "core/events/LevelEvents.h"
#include "engine/audio/AudioSource.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include <algorithm>

namespace velmora {

template struct Components<SoundPause>;

void SoundPause::Describe(Fields& f) { f(FIELDS(changeDuration, pausableSounds)); }
void SoundPause::OnCreate() { Listen<&SoundPause::OnGamePause>(); }

void SoundPause::OnGamePause(const Game_Paused& event) {
    running.Stop();
    running = DoPause(event.isPaused);
}

Task<> SoundPause::DoPause(bool isPaused) {
    // If another event comes before the next frame, this task is stopped here and has touched no
    // volume.
    co_await NextFrame();
    for (AnyTask& change : volumeChanges) change.Stop();
    volumeChanges.clear();
    for (const Ref<AudioSource>& source : node->FindAll<AudioSource>())
        if (source->clip && std::ranges::count(pausableSounds, source->clip->name))
            volumeChanges.push_back(source->FadeTo(isPaused ? 0 : 1, changeDuration));
}

}
