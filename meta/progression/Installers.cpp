/*
 * Registers the progression services in the container as singles, through three installers with
 * names of their own: progress, hotel balance and location data.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "meta/progression/DeliveryInfoProvider.h"
#include "meta/progression/HotelUnlockProgressCalculator.h"
#include "meta/progression/LocationDataProvider.h"
#include "meta/progression/ProgressControllerFacade.h"
#include "meta/progression/RegionAndHotelProgressInfo.h"
#include "state/progress/HotelLocationBalanceController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsConfigVersionSaveProvider.h"

namespace velmora {

static const Installer progress("ProgressInstaller", [](Container& c) {
    // Also bound under its interface, so that a class which only asks whether a level is reached
    // can depend on IProgressControllerFacade and need not know the implementation.
    c.Single<ProgressControllerFacade>().As<IProgressControllerFacade>();
    c.Single<HotelLocationInfosFacade>();
    c.Single<DeliveryInfoProvider>();
    c.Single<RegionAndHotelProgressInfo>();
    c.Single<HotelUnlockProgressCalculator>();
});

static const Installer balance("HotelLocationBalanceInstaller", [](Container& c) {
    c.Single<HotelsConfigVersionSaveProvider>();
    c.Single<HotelLocationBalanceController>();
});

static const Installer locations("LocationDataProvider", [](Container& c) { c.Single<LocationDataProvider>(); });

}
