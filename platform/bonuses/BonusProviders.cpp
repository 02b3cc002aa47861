/*
 * Turns a saved gift, which is only a code, an object id and a count, into the reward it stands
 * for. The aggregator asks its providers in turn, and the first that finds the code valid does the
 * work. One provider looks the code up in the configuration, the other reads an item from the code
 * itself. GetRewardingBonus needs a gift that IsBonusValid has accepted, because it uses the
 * provider it finds without asking again.
 */
#include "platform/bonuses/BonusProviders.h"
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "meta/rewards/ConfiguredChestItems.h"
#include "platform/bonuses/BonusesDataSet.h"
#include "shop/OffersController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/wallet/CashStringParser.h"
#include <algorithm>
#include <climits>

namespace velmora {

static const Installer common("CommonBonusProvider", [](Container& c) { c.Single<CommonBonusProvider>().As<IBonusProvider>(); });
static const Installer items("ItemBonusProvider", [](Container& c) { c.Single<ItemBonusProvider>().As<IBonusProvider>(); });
static const Installer aggregator("BonusProviderAggregator", [](Container& c) {
    c.Single<BonusProviderAggregator>();
    c.Single<ConfiguredChestItems<BonusesDataSet, &BonusesDataSet::chestItemDatas>>().As<IChestItems>();
});

static constexpr std::string_view itemCodePrefix = "I=";
// It limits the gift's own count, not an amount from the configuration: with a count of 250000,
// "cnt" gives 100000 crystals, while a configured "250000" is paid in full.
static constexpr int mostCrystals = 100000;   // that someone outside may decide on

/// Nothing from outside takes anything away.
static int ParseReward(std::string_view text, int count) {
    int amount = 0;
    // "cnt" in the configuration stands for the count that came with the gift; other text is read
    // as a fixed amount. A result of -5 becomes 0.
    if (text == "cnt") amount = count;
    else TryParseWhole(text, amount);
    return std::max(amount, 0);
}

static RewardingBonus Begin(const BonusState& bonus) {
    return {.BonusId = bonus.id, .Code = bonus.code, .ObjectId = bonus.objectId, .Count = bonus.cnt};
}

const BonusesData* CommonBonusProvider::GetBonusesData(const std::string& code, int objectId) const {
    // Code and object id form one key: "blogger" with 0 is looked up as "blogger/0".
    return config.DataSet().GetBonusesData(Format("{0}/{1}", code, objectId));
}

LevelId CommonBonusProvider::LockedUntilLevelId(const std::string& code, int objectId) const {
    return GetBonusesData(code, objectId)->LockedUntilLevelId;
}

RewardingBonus CommonBonusProvider::GetRewardingBonus(const BonusState& state) const {
    const BonusesData& data = *GetBonusesData(state.code, state.objectId);
    RewardingBonus bonus = Begin(state);
    // Without a window in the configuration the gift keeps the default, "silent".
    if (!data.Window.empty()) bonus.Window = data.Window;
    bonus.Title = data.Title;
    bonus.Body = data.Body;
    bonus.OfferRestored = !data.OfferId.empty();
    const LevelId level = LevelId::TryLoadFromString(data.SetNotLessLevel);
    // A place that the core hotel doesn't have is ignored, and the level stays Unknown, so nobody
    // is moved. Otherwise only region and location count; the level within them is set to 0.
    if (!level.IsUnknown() && (*hotels)[HotelsId::CoreHotelId]->CheckLocationExists(level.region, level.location))
        bonus.SetNotLessLevel = {level.region, level.location, 0};

    if (!data.WardrobeReward.empty()) bonus.Cash.SetWardrobeReward(data.WardrobeReward);
    bonus.Cash.SetCurrency(CurrencyName::Crystal, ParseReward(data.Crystal, std::min(state.cnt, mostCrystals)));
    for (const auto& [booster, amount] : data.boosters) bonus.Cash.SetBooster(booster, ParseReward(amount, state.cnt));
    for (const auto& [booster, amount] : data.tokens) bonus.Cash.SetToken(booster, ParseReward(amount, state.cnt));
    // The configuration has minutes, the buff gets sixty times as many: 5 becomes 300. The limit,
    // 35791394 minutes, keeps the product within an int.
    for (const auto& [buff, minutes] : data.buffs) bonus.Cash.SetBuff(buff, std::min(ParseReward(minutes, state.cnt), INT_MAX / 60) * 60);
    // The offer's reward comes on top of the amounts above. If the offer isn't found, nothing is
    // added, but OfferRestored stays true.
    if (const OfferPtr offer = bonus.OfferRestored ? offers->GetOfferById(data.OfferId) : nullptr) bonus.Cash.Add(offers->Reward(*offer));
    // Must come after SetNotLessLevel is set, since AddCoins chooses the kind of coin by it.
    if (const int coins = ParseReward(data.Coin, state.cnt)) AddCoins(bonus, data, coins);
    return bonus;
}

/// Those of the hotel to which the bonus leads, else of a region.
void CommonBonusProvider::AddCoins(RewardingBonus& bonus, const BonusesData& data, int coins) const {
    const HotelLocationInfosProvider& core = *(*hotels)[HotelsId::CoreHotelId];
    const LocationInfoRef hotel = bonus.SetNotLessLevel.IsUnknown() ? nullptr : core.GetLocationInfo(bonus.SetNotLessLevel, true);
    // Without a hotel the configured region decides, and if the core hotel doesn't have that
    // region either, no coins are given.
    if (hotel) bonus.Cash.Add(Format("Branch[Core]_Hotel[{0}]_{1}", hotel->Main.LocationName, ItemIds::ActualRegionCoinId), coins);
    else if (core.CheckLocationExists(data.CoinRegion, 0)) bonus.Cash.Add(ItemIds::GetRegionCoinId(data.CoinRegion), coins);
}

static CashData ParseItem(std::string_view code, int count) {
    // The code must start with the prefix, which is cut off: "I=Crystal" leaves "Crystal". A
    // negative count becomes 0.
    return CashStringParser::ComposeCashDataFromItemString(code.substr(itemCodePrefix.size()), std::max(count, 0));
}

/// One that can't be read is refused at the door: it would come back at every look of the lobby.
bool ItemBonusProvider::IsBonusValid(const std::string& code, int) const {
    if (!code.starts_with(itemCodePrefix)) return false;
    try {
        // Tried with a count of 1, so that the answer depends on the item alone and not on how
        // many were sent.
        return !ParseItem(code, 1).IsEmpty();
    } catch (const std::exception&) { return false; }
}

RewardingBonus ItemBonusProvider::GetRewardingBonus(const BonusState& state) const {
    RewardingBonus bonus = Begin(state);
    bonus.Cash = ParseItem(state.code, state.cnt);
    return bonus;
}

IBonusProvider* BonusProviderAggregator::Find(const std::string& code, int objectId) const {
    // If two providers know the same code, the order of the list decides.
    for (IBonusProvider& provider : providers)
        if (provider.IsBonusValid(code, objectId)) return &provider;
    return nullptr;
}

LevelId BonusProviderAggregator::LockedUntilLevelId(const BonusState& bonus) const {
    const IBonusProvider* provider = Find(bonus);
    // A code that nobody knows counts as open from the start.
    return provider ? provider->LockedUntilLevelId(bonus.code, bonus.objectId) : LevelId::Start;
}

RewardingBonus BonusProviderAggregator::GetRewardingBonus(const BonusState& bonus) const { return Find(bonus)->GetRewardingBonus(bonus); }

void BonusProviderAggregator::Gain(const RewardingBonus& bonus) const {
    if (IBonusProvider* provider = Find(bonus.Code, bonus.ObjectId)) provider->Gain(bonus);
}

}
