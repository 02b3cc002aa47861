/*
 * Registers the wallet, lives, buff and booster services as singles of the container, in three
 * named groups. The Installer objects are static, so they are built before main starts, while
 * their lambdas need a container to fill. A service with As<...> can also be found through that
 * interface: state controllers by one, the lives reminder by that of notifications.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BoostersWalletOperationsController.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/BuffsWalletOperationsController.h"
#include "state/wallet/CurrenciesWalletController.h"
#include "state/wallet/FakeWalletController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/LivesReminder.h"
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"

namespace velmora {

static const Installer wallet("WalletInstaller", [](Container& c) {
    c.Single<HotelActualCoinProvider>();
    c.Single<WalletController>().As<IStateControllerInterface>();
    c.Single<WalletEventsHelper>();
    // Needs no wiring to the wallet here: its constructor injects WalletController and subscribes
    // itself.
    c.Single<RegionCoinsWalletController>();
    c.Single<CurrenciesWalletController>();
    c.Single<FakeWalletController>();
});

static const Installer lives("LivesController", [](Container& c) {
    c.Single<LivesController>().As<IStateControllerInterface>();
    c.Single<LivesReminder>().As<IExternalNotificationScheduler>();
});

static const Installer buffs("BuffBoostersInstaller", [](Container& c) {
    c.Single<BuffController>().As<IStateControllerInterface>();
    c.Single<BuffsWalletOperationsController>();
    c.Single<BoostersController>().As<IStateControllerInterface>();
    c.Single<BoostersWalletOperationsController>();
});

}
