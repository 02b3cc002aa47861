/*
 * Registers the network classes with the container as single objects, under two named installers.
 */
#include "core/Installer.h"
#include "core/network/ConnectionTester.h"
#include "core/network/NetworkController.h"
#include "core/network/NetworkInfoProvider.h"
#include "core/network/NetworkInfoProviderAnalytics.h"
#include "core/network/ServerCallsAnalytics.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer controller("NetworkController", [](Container& c) { c.Single<NetworkController>(); });
static const Installer network("NetworkInfoProviderInstaller", [](Container& c) {
    // NetworkController and the analytics ask for the interface and not for this class, so it has
    // to be registered under that too.
    c.Single<NetworkInfoProvider>().As<INetworkInfoProvider>();
    c.Single<NetworkInfoProviderAnalytics>();
    c.Single<ServerCallsAnalytics>();
    c.Single<ConnectionTester>().As<IConnectionTester>();
});

}
