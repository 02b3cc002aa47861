#pragma once
#include "engine/object/Component.h"

namespace velmora {

class ActualCoinIconProvider;
class IFlyingResourceTarget;
class ItemVisualDataProvidersAggregator;
class Scenes;

/// Lets what the player receives fly as small pictures to the widget that counts it. Its number grows as they land.
/// It credits nothing.
class ResourceFlyingController : public Object {
public:
    /// From this place on the screen. False: nothing that is shown counts such items.
    bool Launch(std::string_view itemId, int amount, Vec2 from);
    bool IsFlying() const;

private:
    Ref<IFlyingResourceTarget> FindTarget(std::string_view itemId) const;
    void Fly(Node& icon, Vec2 way, float delay) const;

    Scenes& scenes = Inject();
    ActualCoinIconProvider& coins = Inject();
    Lazy<ItemVisualDataProvidersAggregator> visuals = Inject();
    std::vector<Ref<Node>> icons;
};

}
