/*
 * Registers the upgrade shop, the upgrades controller, the journal's lobby steps and the delivery
 * win widget with the container, each under the interfaces through which other code asks for it.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "level/upgrades/DeliveryParcel.h"
#include "level/upgrades/DeliveryWinWindowWidget.h"
#include "level/upgrades/ShowJournal.h"
#include "level/upgrades/UpgradeAnimationManager.h"
#include "level/upgrades/UpgradesController.h"

namespace velmora {

static const Installer upgrades("UpgradesController", [](Container& c) {
    c.Single<UpgradeShop>().As<IUpgradeTiers>();
    // Both interfaces lead to one controller, so their users share its state.
    c.Single<UpgradesController>().As<IStateControllerInterface, IAutoUnlocks>();
});
static const Installer journal("ShowJournal", [](Container& c) {
    c.Single<ShowJournal>().As<LobbyStep>();
    c.Single<ShowJournalByButton>().As<IJournalUIProvider, LobbyStep>();
    c.Single<ShowDeliveries>().As<LobbyStep>();
    c.Single<ShowUpgradeAnimations>().As<LobbyStep>();
    c.Single<DeliveryWinWindowWidgetController>().As<IExternalWidget>();
});

}
