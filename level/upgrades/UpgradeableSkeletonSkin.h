#pragma once
#include "engine/object/Component.h"

namespace velmora {

class UpgradeShop;

/// Dresses somebody by the tier of an upgrade. He changes when the new tier has been shown.
class UpgradeableSkeletonSkin : public Component {
public:
    void Describe(Fields& f) override;
    void SetTier(int tier);

protected:
    void OnEnable() override;

private:
    void Refresh();

    UpgradeShop& shop = Inject();
    std::string upgradeKey;
    std::vector<std::string> tiers;   // a look for each; the last one stays
    std::string unavailable;          // as long as the player has not got it; nothing: he is not there yet
};

}
