#pragma once
#include "engine/Format.h"
#include "engine/asset/DataFile.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

/// Where a coin is shown.
ENUM(CoinSpriteResource, BalanceCoinsWidget, WinWindowCoin = 3, ObjectiveIconCoin, ObjectiveIconCoinSuccess, ObjectiveIconCoinFail,
     JournalButton, JournalIncome, ExchangeWindowCoin = 11, DailyBonusDay1 = 14, DailyBonusDay3, DailyBonusDay5, HotelChooserIncomeNotReady, HotelChooserIncomeReady,
     ChestWindowReward, DizerUzuzaBoardCoin = 32, FlyingCoinForAnim = 40);

/// The coin of a region: assets/coins/0.json. What comes after the first region is a group of its own.
struct CoinsResourcesAsset {
    static constexpr std::string_view folder = "coins";
    static std::string GetBundleKey(int region) { return Format("CoinsRegion{0}", region); }

    std::string sprite;
    OrderedMap<CoinSpriteResource, std::string> sprites;   // where it looks otherwise

    void Describe(Fields& f) { f(FIELDS(sprite, sprites)); }
    const std::string& GetSprite(CoinSpriteResource type) const {
        const std::string* own = sprites.Find(type);
        return own ? *own : sprite;
    }
};

}
