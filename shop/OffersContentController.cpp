/*
 * Looks up an offer's look by name in a config file, and tells through IsReady whether its content
 * is here, starting the download if not.
 */
#include "shop/OffersContentController.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer offersContentControllerInstaller("OffersContentController",
                                                        [](Container& c) { c.Single<OffersContentController>(); });

// Tries the name, then the fallback, and throws when the map has neither. The reference it returns
// points into the config, so nothing is copied.
static const OffersContentController::Look& Find(const OrderedMap<std::string, OffersContentController::Look>& looks,
                                                 const std::string& name, const std::string& otherwise) {
    const OffersContentController::Look* found = looks.Find(name);
    if (!found) found = looks.Find(otherwise);
    if (!found) throw std::runtime_error("offers have no look \"" + name + "\"");
    return *found;
}

const OffersContentController::Look& OffersContentController::GetWindow(const std::string& name, const std::string& otherwise) const {
    return Find(config->windows, name, otherwise);
}
const OffersContentController::Look& OffersContentController::GetWidget(const std::string& name) const {
    return Find(config->widgets, name, "default");
}

bool OffersContentController::IsReady(const Look& look) {
    if (look.GroupKey.empty() || bundles.IsBundlesForKeyDownloaded(look.GroupKey)) return true;
    // Each call asks for the download again until the bundle is there.
    bundles.TryDownloadBundleAsync(look.GroupKey);
    return false;
}

}
