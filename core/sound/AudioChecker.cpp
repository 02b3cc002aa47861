/*
 * Checks at start that the node has an AudioSource with a group and a clip, and logs what is
 * missing.
 */
#include "engine/Log.h"
#include "engine/audio/AudioSource.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

namespace {

/// Tells the author of a scene what the sound beside it lacks.
class AudioChecker : public Component {
protected:
    void OnStart() override {
        Ref<AudioSource> source = node->Get<AudioSource>();
        if (!source) return Log::Info("AudioChecker. Wrong description!");
        if (source->group == AudioGroup::None) Log::Info("AudioChecker. Mixer wrong description!");
        if (!source->HasClip()) Log::Info("AudioChecker. Clip wrong description!");
    }
};

// The comma drops what Add returns and yields true, so the registration can run while a constant
// is initialised.
const bool audioCheckerIsKnown = (ComponentTypes::Add<AudioChecker>(), true);
}

}
