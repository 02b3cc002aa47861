/*
 * Registers the content services with a container through three named installers. Each is a static
 * object made from a name and a function; the registrations happen when that function is called
 * with a container, not when the installer is constructed.
 */
#include "content/assets/AddressableCatalogController.h"
#include "content/assets/ContentCatalog.h"
#include "content/bundles/BundledFeaturesController.h"
#include "content/bundles/BundlesController.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "content/bundles/FontsController.h"
#include "content/bundles/RequiredBundlesLoader.h"
#include "content/bundles/RequiredBundlesOfOptionalFeaturesLoader.h"
#include "content/localization/LocalizationController.h"
#include "content/localization/MultiLocalizationController.h"
#include "content/localization/SetLanguage.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const Installer bundles("BundlesInstaller", [](Container& c) {
    c.Single<BundlesController>();
    c.Single<BundledFeaturesController>();
    c.Single<FontsController>();
    c.Single<RequiredBundlesLoader>();
    c.Single<RequiredBundlesOfOptionalFeaturesLoader>();
    c.Single<DependenciesOfOptionalFeatures>();
});

static const Installer catalog("AddressableCatalogController", [](Container& c) {
    c.Single<ContentCatalog>();
    c.Single<AddressableCatalogController>();
});

static const Installer localization("LocalizationInstaller", [](Container& c) {
    c.Single<LocalizationController>();
    // As makes it reachable through the interface, for code that does not know the class.
    c.Single<MultiLocalizationController>().As<IMandatoryDependencyForFeatures>();
    // This goes to the shared ComponentTypes, not into the container that was passed.
    ComponentTypes::Add<SetLanguage>();
});

}
