#pragma once
#include "engine/object/Component.h"

namespace velmora {

class HotelAccessFacade;
class LocationDataProvider;
class ResourceFlyingController;
class Scenes;

/// Some stars in a row.
class HotelAccessStarEffect : public Component {
public:
    void Describe(Fields& f) override;
    void Configure(int starCount);

private:
    Ref<Node> prototype, holder;
};

/// Each upgrade that was unpacked brings the hotel's next star nearer: so many stars show there for a moment, and fly to the journal.
class HotelAccessStarEffectController : public Object {
public:
    Task<> PlayEffect(int upgradeCount, Vec2 spawnPoint);

private:
    HotelAccessFacade& access = Inject();
    Lazy<LocationDataProvider> locations = Inject();
    ResourceFlyingController& flying = Inject();
    Scenes& scenes = Inject();
};

}
