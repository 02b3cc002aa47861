/*
 * Registers the controllers and data providers of the map with the container as single instances,
 * so that the tabs, screens and windows which inject them share the same state.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "hotels/map/HotelMapBundleListenerDataProvider.h"
#include "hotels/map/HotelMapNotificationController.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelMapsFeatureController.h"
#include "hotels/map/HotelMapsSaveProvider.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "state/progress/HotelCyclicLevelsRestrictionController.h"

namespace velmora {

static const Installer hotelMaps("HotelMapsInstaller", [](Container& c) {
    c.Single<HotelCyclicLevelsRestrictionController>();
    c.Single<HotelMapBundleListenerDataProvider>();
    c.Single<HotelMapNotificationController>();
    c.Single<HotelMapsContentController>();
    c.Single<HotelMapsFeatureController>();
    c.Single<HotelMapsSaveProvider>();
    c.Single<HotelsMapDataProvider>();
    // Registered under LobbyStep as well, so whoever works through the lobby's steps reaches it
    // without knowing its class.
    c.Single<ShowHotelChooserWindow>().As<LobbyStep>();
});

}
