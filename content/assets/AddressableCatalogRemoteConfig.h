#pragma once
#include "engine/record/Fields.h"

namespace velmora {

struct AddressableCatalogVersion {
    std::string ApplicationVersion;
    int BuildNumber = -1;   // -1: any
    int CatalogVersion = 0;
    void Describe(Fields& f) { f(FIELDS(ApplicationVersion, BuildNumber, CatalogVersion)); }
};

struct AddressableCatalogPlatformVersions {
    std::string Platform;
    std::vector<AddressableCatalogVersion> CatalogVersions;
    void Describe(Fields& f) { f(FIELDS(Platform, CatalogVersions)); }
};

/// The remote setting that says which catalog each build of the game shall use.
struct AddressableCatalogRemoteConfig {
    std::vector<AddressableCatalogPlatformVersions> Platforms;
    void Describe(Fields& f) { f(FIELDS(Platforms)); }

    /// The first that fits, without regard to case; 0 when none does.
    int GetCatalogVersion(std::string_view platform, std::string_view applicationVersion, int buildNumber) const;
};

}
