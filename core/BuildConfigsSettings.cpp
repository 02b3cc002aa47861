/*
 * Fills the build's settings from a JSON asset, loaded at once in the constructor; without that
 * asset the members keep their initial values.
 */
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/asset/Assets.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer settings("BuildConfigsSettings", [](Container& c) { c.Single<BuildConfigsSettings>(); });

BuildConfigsSettings::BuildConfigsSettings() {
    Assets& assets = Inject();
    if (AssetRef file = assets.LoadNow("Configs/BuildConfigsSettings")) TryParse(*file, *this);
}

}
