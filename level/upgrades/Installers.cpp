#include "core/Installer.h"
#include "engine/object/Container.h"
#include "level/upgrades/UpgradesController.h"

namespace velmora {

static const Installer upgrades("UpgradesController", [](Container& c) {
    c.Single<UpgradeShop>().As<IUpgradeTiers>();
    c.Single<UpgradesController>().As<IStateControllerInterface, IAutoUnlocks>();
});

}
