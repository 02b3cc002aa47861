/*
 * Binds three interfaces to versions that need no server. Each Installer is a static object that
 * pairs a name with a function, and that function registers one single object under the interface
 * its users inject.
 */
#include "app/local/LocalAgreement.h"
#include "app/local/LocalCheaterMarkers.h"
#include "app/local/StubServerTimeProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer serverTime("PelkServerTimeProvider",
                                  [](Container& c) { c.Single<StubServerTimeProvider>().As<IServerTimeProvider>(); });

static const Installer agreement("LocalAgreement", [](Container& c) { c.Single<LocalAgreement>().As<IAgreement>(); });

static const Installer cheaterMarkers("LocalCheaterMarkers", [](Container& c) { c.Single<LocalCheaterMarkers>().As<ICheaterMarkers>(); });

}
