/*
 * Picks the picture of an objective from one of three sources: the coin icons for gold, a fixed
 * brush for smiles under the HotelDesign skin, and otherwise the data file that the current skin
 * names. The two special cases return before that file is opened, so its own entries for them are
 * not read.
 */
#include "level/goals/ObjectivesAssetProvider.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "ui/items/ActualCoinIconProvider.h"

namespace velmora {

static const Installer objectivesAssetProviderInstaller("ObjectivesAssetProvider",
                                                        [](Container& c) { c.Single<ObjectivesAssetProvider>(); });

static CoinSpriteResource CoinOf(ObjectiveLook look) {
    switch (look) {
        case ObjectiveLook::Met: return CoinSpriteResource::ObjectiveIconCoinSuccess;
        case ObjectiveLook::Failed: return CoinSpriteResource::ObjectiveIconCoinFail;
        default: return CoinSpriteResource::ObjectiveIconCoin;
    }
}

std::string ObjectivesAssetProvider::GetSprite(ObjectiveType type, ObjectiveLook look) const {
    if (type == ObjectiveType::Gold) return coins.GetCoinSprite(CoinOf(look));
    if (type == ObjectiveType::Smile && objectiveSkinController.CurrentSkin() == ObjectivesConfigType::HotelDesign)
        return "pictures/icons/brush";
    // Made on each call, not kept static, because the key follows the current skin and may differ
    // next time.
    const DataFile<ObjectivesAsset> asset(objectiveSkinController.CurrentConfigKey());
    if (!asset) return "";
    for (const ObjectivesAsset::Item& item : asset->Objectives) {
        if (item.Key != type) continue;
        return look == ObjectiveLook::Plain ? item.sprite : look == ObjectiveLook::Met ? item.greenSprite : item.redSprite;
    }
    // Reached when the file is there but has no item of this type; a missing file returns blank
    // above without this line.
    Log::Error("Item {0} not found", type);
    return "";
}

}
