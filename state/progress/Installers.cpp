/*
 * Registers the progress services with the dependency container. Three static Installer objects
 * are built in the order written when the program initialises its statics, each handing over a
 * name and a function that adds its classes to the Container it is given.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "state/progress/DeliveryInfoProvider.h"
#include "state/progress/HotelLocationBalanceController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelUnlockProgressCalculator.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"
#include "state/progress/LocationDataProvider.h"
#include "state/progress/ProgressAnalytics.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/RegionAndHotelProgressInfo.h"

namespace velmora {

static const Installer progress("ProgressInstaller", [](Container& c) {
    c.Single<ProgressControllerFacade>();
    c.Single<HotelLocationInfosFacade>();
    c.Single<DeliveryInfoProvider>();
    c.Single<RegionAndHotelProgressInfo>();
    c.Single<HotelUnlockProgressCalculator>();
    c.Single<ProgressAnalytics>().As<IProgressParameters>();
});

static const Installer balance("HotelLocationBalanceInstaller", [](Container& c) {
    c.Single<HotelsConfigVersionSaveProvider>();
    c.Single<HotelLocationBalanceController>();
});

// LocationDataProvider injects ProgressControllerFacade and HotelLocationInfosFacade by class, so
// it relies on what the first installer registers.
static const Installer locations("LocationDataProvider", [](Container& c) { c.Single<LocationDataProvider>(); });

}
