#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/Enum.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

class ILiveFeature;
class IStateProvider;
class WalletController;
template <class T> class ApplicationConfig;

ENUM(BlockedFeaturesType, None, CardCollections);

struct FeatureBlockerItemData {
    BlockedFeaturesType FuatureType{};
    CashData Reward;
    void Describe(Fields& f) { f(FIELDS(FuatureType, Reward)); }
};

/// What players are given for features that the game no longer has.
struct FeaturesBlockerDataSet : ConfigDataSet {
    std::vector<FeatureBlockerItemData> itemsData;
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(itemsData));
    }
};

/// Knows who has met a feature that has since been taken away. The lobby pays him for it once.
class IFeatureBlockerController {
public:
    virtual ~IFeatureBlockerController() = default;
    virtual BlockedFeaturesType Type() const = 0;
    virtual bool IsAvailableBlockerLogic() = 0;
    virtual void HandleFeatureBlockerLogicPresented() = 0;
};

class CarCollectionFeatureBlockerController : public Object, public IFeatureBlockerController {
public:
    BlockedFeaturesType Type() const override { return BlockedFeaturesType::CardCollections; }
    bool IsAvailableBlockerLogic() override;
    void HandleFeatureBlockerLogicPresented() override;

private:
    IStateProvider& state = Inject();
    All<ILiveFeature> features = Inject();
};

}
