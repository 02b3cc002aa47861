/*
 * Picks the sprite key of a chip: for "ActualCoins" the coin provider is asked with the "Core"
 * progress's highest region index, and the chip's own viewKey steps in when the answer is empty.
 */
#include "merge/ChipPicture.h"
#include "engine/object/Inject.h"
#include "merge/DizerUzuzaDataSet.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/ProgressStrategy.h"
#include "ui/items/ActualCoinIconProvider.h"

namespace velmora {

std::string PictureOf(const ChipConfig& chip) {
    if (chip.chipId != "ActualCoins") return chip.viewKey;
    ProgressControllerFacade& progress = Inject();
    ActualCoinIconProvider& coins = Inject();
    const std::string picture = coins.GetCoinSprite(CoinSpriteResource::DizerUzuzaBoardCoin, progress["Core"]->MaxRegionIndex());
    return picture.empty() ? chip.viewKey : picture;
}

}
