#include "level/goals/ObjectivesAssetProvider.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/goals/ObjectiveSkinController.h"

namespace velmora {

static const Installer installer("ObjectivesAssetProvider", [](Container& c) { c.Single<ObjectivesAssetProvider>(); });

std::string ObjectivesAssetProvider::GetSprite(ObjectiveType type, ObjectiveLook look) const {
    const DataFile<ObjectivesAsset> asset(objectiveSkinController.CurrentConfigKey());
    if (!asset) return "";
    for (const ObjectivesAsset::Item& item : asset->Objectives) {
        if (item.Key != type) continue;
        return look == ObjectiveLook::Plain ? item.sprite : look == ObjectiveLook::Met ? item.greenSprite : item.redSprite;
    }
    Log::Error("Item {0} not found", type);
    return "";
}

}
