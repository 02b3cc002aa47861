#pragma once
#include "engine/audio/AudioSource.h"

namespace velmora {

/// Sources that are used again. Each is booked for a key until it is stopped, or until it is silent and another key needs one.
class AudioSourcePool {
public:
    /// New sources stand below this node.
    explicit AudioSourcePool(Ref<Node> node) : node(std::move(node)) {}

    void Book(const Ref<Object>& key);
    /// Nothing when the key has lost its source meanwhile.
    void Play(const Ref<Object>& key, std::shared_ptr<const AudioClip> clip, bool loop);
    void Stop(const Ref<Object>& key);
    /// Loops whose key is gone: nobody else can.
    void StopOrphans();
    void Clear();

private:
    struct Place {
        Ref<Object> key;
        Ref<AudioSource> source;
    };
    Place* Find(const Ref<Object>& key);
    static void Stop(Place& place);

    Ref<Node> node;
    std::vector<Place> places;
};

}
