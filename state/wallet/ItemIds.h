#pragma once
#include "engine/record/OrderedMap.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "messages/CurrencyName.h"
#include <optional>

namespace velmora {

struct RegionCoin {
    int regionNum = 0;
    int amount = 0;
    bool operator==(const RegionCoin&) const = default;
};

}

/// The names of all that the game counts for the player. Saved, configured, and sent to services: they never change.
/// Most currencies, boosters and buffs have no constant here: their names come from their enumerations, as "PearlCurrency" does.
namespace velmora::ItemIds {

ENUM(ItemType, Common, Currencies, Boosters, Buffs, Tokens, Coins, WardrobeItem, Avatar, CollectionCard, Pets, Chip, Chest, DecorBonus,
     Decor, Headquarters);

using Id = std::string_view;

// Currencies, boosters, tokens and buffs are not here: their ids come from their enumerations, below.
inline constexpr Id Coins = "Coin";   // of the newest region, like "Coin-2"
inline constexpr Id Crystals = "CrystalCurrency";
inline constexpr Id FakeCrystals = "FakeCrystals";
inline constexpr Id NoAds = "NoAds";
inline constexpr Id DailyRewardPremium = "DailyRewardPremium";

inline constexpr Id GrandPrixOptionalPrefix = "GPOptional";   // before the id of a booster, a buff or the ticket
inline constexpr Id GrandPrixTicket = "GrandPrixTicket";
inline constexpr Id OptionalGrandPrixTicket = "GPOptionalGrandPrixTicket";
inline constexpr Id GrandPrixLeaderBoardScore = "GrandPrixScore";
inline constexpr Id CorvelStarPoints = "CorvelStarPoints";
inline constexpr Id CollectionsMoneyboxItem = "CardCollectionsMoneyboxItem";
inline constexpr Id CollectionCardsTotal = "CollectionCardsTotal";
inline constexpr Id WechselBuffHard = "FashionFeverWechselBuffHard";
inline constexpr Id Fireworks = "Fireworks";
inline constexpr Id Pearls = "Pearls";
inline constexpr Id FloretScore = "FloretScore";
inline constexpr Id BattlePassTicket = "BattlePassTicket";
inline constexpr Id BattlePassScorePoints = "BattlePassScorePoints";
inline constexpr Id BattlePassDoubleScoreBonus = "BattlePassDoubleScoreBonus";
inline constexpr Id LunaParkBonusItemId = "LunaParkBonus";
inline constexpr Id WorldCruiseTicket = "WorldCruiseTicket";
inline constexpr Id ExpeditionEnergy = "ExpeditionEnergy";
inline constexpr Id AdditionalExpeditionMaxEnergy = "AdditionalExpeditionMaxEnergy";
inline constexpr Id ExpeditionEnergyPriceDiscount = "ExpeditionEnergyPriceDiscount";
inline constexpr Id ExpeditionBattlePassToken = "ExpeditionBattlePassToken";
inline constexpr Id ExpeditionBattlePassTicket = "ExpeditionBattlePassTicket";
inline constexpr Id ExpeditionBattlePassChestKey = "ExpeditionBattlePassChestKey";
inline constexpr Id DizerUzuzaIngredient = "DizerUzuzaIngredient";
inline constexpr Id DizerUzuzaBanknote = "DizerUzuzaBanknote";
inline constexpr Id BonusHotelKey = "BonusHotelKey";
inline constexpr Id BonusHotelCoinsKey = "Branch[Bonus]_Coin-2";
inline constexpr Id AlternativeHotelBanknote = "UniqueHotelBanknotes";
inline constexpr Id RenovationHotelBlueprint = "RenovationHotelBlueprint";
inline constexpr Id HotelOpenOfferUpgrades = "HotelOpenOfferUpgrades";
inline constexpr Id HotelTourTicket = "HotelTourTicket";   // its id names the hotel before it
inline constexpr Id RegataPoints = "RegataPoints";
inline constexpr Id RaceTournamentPoints = "RaceTournamentPoints";
inline constexpr Id HotelQuestPoints = "HotelQuestPoints";
inline constexpr Id HeadquartersPrestigePoint = "HQ_PrestigePoint";
inline constexpr Id QuestsHqPoints = "QuestsHQPoints";
inline constexpr Id HeadquartersMergeEnergy = "HQ_MergeEnergy";
inline constexpr Id HeadquartersMergeBanknote = "HQ_MergeBanknote";
inline constexpr Id HeadquartersCoin = "HQ_Coin";
inline constexpr Id LiveItemId = "CoreLive";   // a life of an event; those of the hotel levels are no item

/// Regions that stand for another one.
ENUM(CoinsRegionsConstants, Actual = -2, Current = -1);   // the newest region, that of the level which comes next

inline constexpr Id ActualRegionCoinId = "Coin-2";
inline constexpr Id CurrentRegionCoinId = "Coin-1";
std::string GetRegionCoinId(int region);
/// The region in a coin's id, which may be one that stands for another; "Coin" is that of the newest region.
std::optional<int> TryGetCoinsRegion(std::string_view itemId);
/// The same without the plain "Coin".
std::optional<int> GetRegionOfRegionalCoin(std::string_view itemId);

/// Ids made of an enumeration, in its order: "SuperStaffBooster", "SuperStaffTokens", "ImmortalityBuff".
template <class Name> using IdTable = OrderedMap<Name, std::string>;
const IdTable<CurrencyName>& CurrencyItemIds();
const IdTable<BoosterName>& BoosterItemIds();
const IdTable<BoosterName>& TokenItemIds();
const IdTable<BuffName>& BuffItemIds();

std::optional<CurrencyName> TryGetCurrencyName(std::string_view itemId);
std::optional<BoosterName> TryGetBoosterName(std::string_view itemId);
std::optional<BoosterName> TryGetTokenName(std::string_view itemId);
std::optional<BuffName> TryGetBuffName(std::string_view itemId);

/// Of coins, currencies, boosters, tokens and buffs; all others are Common.
ItemType GetItemType(std::string_view itemId);

}
