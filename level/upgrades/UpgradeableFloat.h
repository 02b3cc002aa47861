#pragma once
#include "core/utils/Inplaceable.h"
#include "level/upgrades/UpgradeSpecs.h"

namespace velmora {

class UpgradeShop;

/// A number that the tier of an upgrade gives, such as how long a station takes.
class UpgradeableFloat : public Component, public IValueProvider<float> {
public:
    void Describe(Fields& f) override;
    float Value() const override;

private:
    UpgradeShop& shop = Inject();
    std::string upgradeKey;
    UpgradeAttribute attribute = UpgradeAttribute::ProductionTime;   // or Slots
};

}
