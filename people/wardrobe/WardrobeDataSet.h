#pragma once
#include "engine/record/Enum.h"
#include "messages/BuffName.h"
#include "state/configs/ConfigDataSet.h"
#include "state/objectives/OrderTimeConfig.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// Rez is the bellboy, Riruzo the hostess. Saved as numbers.
ENUM(CharacterType, None, Rez, Riruzo);
ENUM(WardrobePartType, None, Suit, Head, Body, Legs);

/// What one puts on: a whole suit, or a single piece. Its name is the text "Wardrobe/Wardrobe/ID", its picture pictures/clothes/ID.
struct WardrobePart {
    std::string id;
    CharacterType characterType = CharacterType::None;
    WardrobePartType wardrobePartType = WardrobePartType::None;
    std::vector<std::string> bodyPartIds;   // what is drawn; a single piece is its own
    std::int64_t cooldownAfterEvent = 0;    // in ticks: so long after an event it isn't sold
    bool hiddenForSale = false;

    void Describe(Fields& f);
};

struct WardrobeShopItem {
    std::string id;
    CashData reward, price;

    void Describe(Fields& f);
};

/// What the buffs of costumes are worth.
struct CostumeBuffsConfig {
    float zuvSpeedAdditiveMultiplier = 0, riruzoSpeedAdditiveMultiplier = 0;
    float zuvFoodOperationTimeSubtractiveMultiplier = 0, riruzoFoodOperationTimeSubtractiveMultiplier = 0;
    float autoProductionTimeSubtraction = 0;   // seconds
    OrderTimeConfig moveInOrderAdditionalTime, orderAdditionalTime;
    float zuvGreenOrderTimeGiverTime = 0;
    int renewMoveInOrdersOnExpireMaxChargesInLevel = 0;
    int dailyQuestAdditionalVexels = 0;   // thimbles, for each task of the Fashion Weeks

    void Describe(Fields& f);
};

/// All clothes, what they cost, and the advantage that a suit has for whoever owns it.
struct WardrobeDataSet : ConfigDataSet {
    struct BodyPart {
        std::string id, skin;   // a file of assets/people/
        void Describe(Fields& f);
    };
    /// What a holiday gives to whoever comes while it lasts.
    struct Present {
        std::string RewardId;   // the holiday's setting
        std::vector<std::string> Items;
        void Describe(Fields& f) { f(FIELDS(RewardId, Items)); }
    };
    std::vector<Present> WardrobeRewardItemsList;
    CostumeBuffsConfig buffsSettings;
    std::vector<BodyPart> bodyParts;
    std::vector<WardrobePart> defaultWardrobeParts, wardrobeParts;
    std::vector<std::string> costumeIds;
    std::vector<BuffName> costumeBuffNames;   // of the suits in the same order
    std::vector<WardrobeShopItem> wardrobeShopItems;

    const WardrobePart* Find(std::string_view id) const;
    const WardrobeShopItem* FindShopItem(std::string_view id) const;
    std::string SkinOf(std::string_view bodyPart) const;
    BuffName BuffOf(std::string_view suit) const;

    void Describe(Fields& f);
    void Check();
};

}
