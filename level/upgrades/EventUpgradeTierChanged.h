#pragma once
#include "core/relays/SceneCallbacks.h"
#include "engine/object/Component.h"

namespace velmora {

class UpgradeShop;
struct Upgrades_UpgradeTierChange;

/// Lets something happen in the scene when an upgrade has got another tier, which is told. Also while it is disabled.
class EventUpgradeTierChanged : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;

private:
    void OnTierChange(const Upgrades_UpgradeTierChange& event);

    UpgradeShop& shop = Inject();
    std::string upgradeId;
    SceneCallbacks onUpgradeTierChanged;
};

}
