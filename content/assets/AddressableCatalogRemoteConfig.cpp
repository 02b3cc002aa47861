/*
 * Finds the catalog version for a build by walking the platforms, then the versions of the
 * matching one, in the order they are listed.
 */
#include "content/assets/AddressableCatalogRemoteConfig.h"
#include <strings.h>

namespace velmora {

static bool IsSame(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

int AddressableCatalogRemoteConfig::GetCatalogVersion(std::string_view platform, std::string_view applicationVersion,
                                                      int buildNumber) const {
    for (const AddressableCatalogPlatformVersions& each : Platforms) {
        if (!IsSame(each.Platform, platform)) continue;
        for (const AddressableCatalogVersion& version : each.CatalogVersions)
            if (IsSame(version.ApplicationVersion, applicationVersion) && (version.BuildNumber == -1 || version.BuildNumber == buildNumber))
                return version.CatalogVersion;
        // The first entry for the platform decides; a second one of the same name is not looked
        // at.
        return 0;
    }
    return 0;
}

}
