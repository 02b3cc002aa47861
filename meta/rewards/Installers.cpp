/*
 * Registers the showing of rewards, the small presents, and the lobby step that hands out what is
 * owed.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/OwedRewards.h"
#include "meta/rewards/SmallPresents.h"

namespace velmora {

static const Installer awards("GivingOutAwardsInstaller", [](Container& c) {
    c.Single<GivingOutAwardsController>();
    c.Single<SmallPresents>();
    c.Single<GiveOwedRewardsActivity>().As<LobbyStep>();
});

}
