/*
 * Looks up the picture of an objective by scanning the items of one data file, which is made on
 * the first call and kept; the first item with the key wins.
 */
#include "level/goals/ObjectivesAsset.h"
#include "engine/Log.h"

namespace velmora {

std::string ObjectivesAsset::GetSprite(ObjectiveType type, ObjectiveLook look) {
    static const DataFile<ObjectivesAsset> asset("ObjectivesBase");
    if (!asset) return "";
    for (const Item& item : asset->Objectives) {
        if (item.Key != type) continue;
        return look == ObjectiveLook::Plain ? item.sprite : look == ObjectiveLook::Met ? item.greenSprite : item.redSprite;
    }
    Log::Error("Item {0} not found", type);
    return "";
}

}
