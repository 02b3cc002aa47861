/*
 * Lends audio sources to keys. Book has to come before Play, which only looks for the key's place
 * and adds none; Stop frees the place but keeps its source for the next key.
 */
#include "core/sound/AudioSourcePool.h"
#include <algorithm>

namespace velmora {

// The pointer holds only until the list grows or is cleared. A key that is gone matches no place.
AudioSourcePool::Place* AudioSourcePool::Find(const Ref<Object>& key) {
    auto found = std::ranges::find_if(places, [&](const Place& place) { return place.key && place.key == key; });
    return found == places.end() ? nullptr : &*found;
}

void AudioSourcePool::Book(const Ref<Object>& key) {
    if (Find(key)) return;
    // A source marked as a loop is passed over even when silent; Stop takes the mark away.
    auto idle = std::ranges::find_if(places, [](const Place& place) { return !place.source->IsPlaying() && !place.source->loop; });
    if (idle != places.end()) idle->key = key;
    else places.push_back({key, &node->AddChild("pooled").Add<AudioSource>()});
}

void AudioSourcePool::Play(const Ref<Object>& key, std::shared_ptr<const AudioClip> clip, bool loop) {
    Place* place = Find(key);
    if (!place || !clip) return;
    place->source->clip = std::move(clip);
    place->source->loop = loop;
    place->source->Play();
}

void AudioSourcePool::Stop(const Ref<Object>& key) {
    if (Place* place = Find(key)) Stop(*place);
}

void AudioSourcePool::Stop(Place& place) {
    place.source->Stop();
    place.source->loop = false;
    place.key = {};
}

void AudioSourcePool::StopOrphans() {
    for (Place& place : places)
        if (!place.key && place.source->loop) Stop(place);
}

void AudioSourcePool::Clear() {
    for (Place& place : places) place.source->node->Destroy();
    places.clear();
}

}
