#include "core/Installer.h"
#include "engine/object/Container.h"
#include "level/upgrades/DeliveryWinWindowWidget.h"
#include "level/upgrades/DeliveryWindow.h"
#include "level/upgrades/ShowJournal.h"
#include "level/upgrades/UpgradeAnimationManager.h"
#include "level/upgrades/UpgradesController.h"

namespace velmora {

static const Installer upgrades("UpgradesController", [](Container& c) {
    c.Single<UpgradeShop>().As<IUpgradeTiers>();
    c.Single<UpgradesController>().As<IStateControllerInterface, IAutoUnlocks>();
});
static const Installer journal("ShowJournal", [](Container& c) {
    c.Single<ShowJournal>();
    c.Single<ShowJournalByButton>().As<IJournalUIProvider>();
    c.Single<ShowDeliveries>();
    c.Single<ShowUpgradeAnimations>();
    c.Single<DeliveryWinWindowWidgetController>().As<IExternalWidget>();
});

}
