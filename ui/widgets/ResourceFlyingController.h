#pragma once
#include "engine/object/Component.h"
#include "state/wallet/WalletTarget.h"

namespace velmora {

class ActualCoinIconProvider;
class CashData;
class HotelActualCoinProvider;
class IFlyingResourceTarget;
class ItemVisualDataProvidersAggregator;
class PoppingResourceController;
class Scenes;

/// Lets what the player receives fly as small pictures to the widget that counts it. Its number grows as they land.
/// It credits nothing.
class ResourceFlyingController : public Object {
public:
    /// From this place on the screen. The target says where it is paid. False: nothing that is shown counts such items.
    bool Launch(std::string_view itemId, int amount, Vec2 from, const WalletTarget& target = {});
    /// All of a present, from its picture. What nothing on the screen counts pops up there.
    void Collect(const CashData& present, const Ref<Node>& picture);
    bool IsFlying() const;

private:
    Ref<IFlyingResourceTarget> FindPlate(std::string_view itemId, const WalletTarget& target) const;
    void Fly(Node& icon, Vec2 way, float delay) const;

    Scenes& scenes = Inject();
    ActualCoinIconProvider& coins = Inject();
    Lazy<HotelActualCoinProvider> purses = Inject();
    Lazy<ItemVisualDataProvidersAggregator> visuals = Inject();
    PoppingResourceController& popping = Inject();
    std::vector<Ref<Node>> icons;
};

}
