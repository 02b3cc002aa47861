#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"

namespace velmora {

static const Installer awards("GivingOutAwardsInstaller", [](Container& c) { c.Single<GivingOutAwardsController>(); });

}
