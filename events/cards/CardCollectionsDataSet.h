#pragma once
#include "engine/record/Enum.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// What the album's pages tell of: each has a ribbon that leads there.
ENUM(CardCollectionTheme, GrandPrix, FashionFever, FourthJuly);

struct CardCollectionId {
    std::string collectionName;
    bool operator==(const CardCollectionId&) const = default;
    void Describe(Fields& f) { f(FIELDS(collectionName)); }
};

/// A picture. Its name is also its item in a reward, pictures/cards/NAME how it looks, "Album/Cards/NAME" what is written below it.
struct CardId {
    std::string cardName;
    CardCollectionId collectionId;
    void Describe(Fields& f) { f(FIELDS(cardName, collectionId)); }
};

/// A place in the album: so many copies of its picture fill it, also again and again.
struct CardPackConfig {
    CardId cardId;
    int cardsCount = 1;
    CashData reward;
    int bonusItemsCount = 0;   // go into the biscuit tin when it was filled before

    const std::string& Name() const { return cardId.cardName; }
    void Describe(Fields& f) { f(FIELDS(cardId, cardsCount, reward, bonusItemsCount)); }
};

/// One page.
struct CardCollectionConfig {
    CardCollectionId id;
    CashData reward;   // for the full page
    std::vector<CardPackConfig> cardPacks;
    CardCollectionTheme theme{};

    const std::string& Name() const { return id.collectionName; }
    void Describe(Fields& f) { f(FIELDS(id, reward, cardPacks, theme)); }
};

/// An item that becomes a picture of one of these pages when the player gets it.
struct AbstractCardConfig {
    std::string name;
    std::vector<CardCollectionId> collectionsPool;
    void Describe(Fields& f) { f(FIELDS(name, collectionsPool)); }
};

struct CardCollectionsDataSet : ConfigDataSet {
    std::vector<CardCollectionConfig> collections;
    std::vector<AbstractCardConfig> abstractCards;
    CashData moneyboxRewardDefaultCost, moneyboxRewardDefault, moneyboxRewardPaidCost, moneyboxRewardPaid;

    const CardCollectionConfig* FindCollection(std::string_view name) const;
    const CardPackConfig* GetCardPackConfig(std::string_view card) const;
    const AbstractCardConfig* GetAbstractCardConfig(std::string_view name) const;

    void Describe(Fields& f);
    void Check() const;
    void MergeWithOverriding(const ConfigDataSet& other) override;
};

}
