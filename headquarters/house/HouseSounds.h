#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Audio;
class AudioSource;
class BoundedCamera;
class FurnishedPlaceView;
class Headquarters;
class HouseMood;
class Pointer;
class WindowManager;
struct RoomData;

/// What is heard in the house. All rooms have one tune, each on an instrument of its own: the room that the player looks at from near
/// gives it. In the evening only the clock ticks, and the fire crackles.
class HouseSounds : public Component {
public:
    void Describe(Fields& f) override;
    /// Some things answer a tap. Of several tones the place of the finger chooses one.
    Task<> Answer(std::string thing);

protected:
    void OnStart() override;

private:
    Task<> PlayMusic();
    const RoomData* RoomInSight() const;
    int Instrument() const;

    Ref<FurnishedPlaceView> view;
    Ref<BoundedCamera> camera;
    Ref<HouseMood> mood;
    Ref<AudioSource> voice;
    Headquarters& house = Inject();
    Pointer& pointer = Inject();
    Audio& audio = Inject();
    WindowManager& windows = Inject();
};

}
