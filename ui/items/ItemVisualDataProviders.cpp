/*
 * Tells how an item looks and what is said of it, with one provider for each family of items. The
 * shared TryGetData asks CheckCanGetData whether the item belongs to the family, finds its icons
 * under the id without branch, and lets Describe fill in tooltip and counter. Families override
 * these two steps, and coins also replace the sprites afterwards. Nothing returned means that this
 * provider can't show the item, and another may still answer.
 */
#include "core/ILiveFeature.h"
#include "core/Installer.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/TokensController.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/items/OffersItemVisualDataProvider.h"
#include "ui/items/UICashDataProvider.h"

namespace velmora {

using ItemIds::GetItemType;

// The check comes first because the Describe of several families dereferences a name lookup
// without testing it. A family's check must therefore admit only ids which that lookup knows.
std::optional<ItemVisualData> OffersItemVisualDataProvider::TryGetData(std::string_view itemId, int count, std::string_view) {
    if (!CheckCanGetData(itemId)) return {};
    // Icons and Describe work with the id without its branch, so an item bound to a branch looks
    // like the plain one.
    const std::string plainId = GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName;
    const PayoutIconsStruct* icons = OffersVisual::Get().Find(plainId);
    if (!icons) return {};
    // An item without an entry is passed over silently, but an entry without a big picture is an
    // error in the data and is logged. Both give nothing.
    if (icons->BigRef.empty()) return Log::Error("Big sprite == null for {0}. Asset name: OffersVisual.", itemId), std::nullopt;
    ItemVisualData item{.SpriteBig = icons->BigRef, .SpriteSmall = icons->LittleRef, .ItemType = GetItemType(plainId)};
    Describe(item, plainId, count);
    return item;
}

std::string OffersItemVisualDataProvider::GetDefaultCounterText(int count) { return Format("x{0}", count); }
std::string OffersItemVisualDataProvider::GetDefaultTooltipKey(std::string_view name) { return Format("Tooltips/{0}", name); }

namespace {

struct CoinsVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override {
        return GetItemType(GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName) == ItemIds::ItemType::Coins;
    }
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int count, std::string_view branchId) override {
        // The base must succeed first, so a coin needs an entry among the icons even though both
        // of its pictures are replaced below.
        auto item = OffersItemVisualDataProvider::TryGetData(itemId, count, branchId);
        if (!item) return {};
        // The purse is looked up with the full id and the branch, since these decide whose coin it
        // is. Without one there is nothing to draw.
        const std::optional<HotelCoin> coin = purses->FindCoin(itemId, {.branch = branchId});
        if (!coin) return {};
        item->SpriteBig = item->SpriteSmall = coins.GetCoinSprite(CoinSpriteResource::ChestWindowReward, *coin);
        // Has to follow the base call, whose Describe has already set the tooltip for ordinary
        // coins.
        if (itemId == ItemIds::BonusHotelCoinsKey) item->TooltipKey = "Tooltips/PremiumCoins";
        return item;
    }
    void Describe(ItemVisualData& item, std::string_view, int count) const override {
        item.TooltipKey = "Tooltips/Coins";
        // The bare number, so 250 reads "250" and not "x250".
        item.CounterText = Format("{0}", count);
    }
    ActualCoinIconProvider& coins = Inject();
    Lazy<HotelActualCoinProvider> purses = Inject();
};

struct CurrenciesVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override { return GetItemType(itemId) == ItemIds::ItemType::Currencies; }
    void Describe(ItemVisualData& item, std::string_view itemId, int count) const override {
        // Dereferenced untested: CheckCanGetData has let only currencies through.
        const CurrencyName currency = *ItemIds::TryGetCurrencyName(itemId);
        // One currency is left without a tooltip key, and Crystal has a key that doesn't follow
        // its name; the others build theirs from the name.
        if (currency != CurrencyName::FashionFeverWechsel)
            item.TooltipKey = currency == CurrencyName::Crystal ? "Tooltips/Crystals" : GetDefaultTooltipKey(ToText(currency));
        item.CounterText = Format("{0}", count);
    }
};

/// Its count is its seconds. Room for more lives is the season's to tell.
struct BuffsVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override {
        // The excluded id is compared as it stands, before the branch is taken off; the kind is
        // judged without the branch.
        return itemId != ItemIds::BuffItemIds().Get(BuffName::BattlePassMaxLivesIncrease) &&
               GetItemType(GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName) == ItemIds::ItemType::Buffs;
    }
    void Describe(ItemVisualData& item, std::string_view itemId, int count) const override {
        // Works on an id bound to a branch as well, because the base hands over the plain one.
        const BuffName buff = *ItemIds::TryGetBuffName(itemId);
        item.TooltipKey = IsNoBooster(buff) ? GetDefaultTooltipKey(ToText(buff)) : Format("AB and PR/Autoboosters/Tooltip/{0}", buff);
        // A count of 7500 is shown as 2 hours and 5 minutes. From InfiniteBuffValue upwards the
        // counter stays empty, as there is no time to tell.
        if (count < BuffController::InfiniteBuffValue) item.CounterText = ToPrettyLocalized(TimeSpan::FromSeconds(count), texts);
    }
    // Decides between two groups of texts. A buff not listed falls to the default and is explained
    // as an autobooster, so a new one of another sort must be added here along with its term under
    // Tooltips.
    static bool IsNoBooster(BuffName buff) {
        switch (buff) {
            case BuffName::Immortality:
            case BuffName::RiruzoSpeedAdditiveMultiplier:
            case BuffName::ZuvSpeedAdditiveMultiplier:
            case BuffName::RiruzoFoodTimeSubtractiveMultiplier:
            case BuffName::ZuvFoodTimeSubtractiveMultiplier:
            case BuffName::RenewMoveInOrderUponExpire:
            case BuffName::ZuvGreenOrderTimeGiver:
            case BuffName::InstantDelivery: return true;
            default: return false;
        }
    }
    Texts& texts = Inject();
};

struct BoostersVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override { return GetItemType(itemId) == ItemIds::ItemType::Boosters; }
    void Describe(ItemVisualData& item, std::string_view itemId, int count) const override {
        const BoosterName booster = *ItemIds::TryGetBoosterName(itemId);
        // Told apart by the start of the name alone: such a booster takes its own description as
        // tooltip, any other the usual key.
        const bool isForGuests = ToText(booster).starts_with("Guest");
        item.TooltipKey = isForGuests ? Format("Boosters/{0}/Description", booster) : GetDefaultTooltipKey(ToText(booster));
        item.CounterText = GetDefaultCounterText(count);
    }
};

/// Its explanation tells whether they are enough for a booster.
struct TokensVisualDataProvider : OffersItemVisualDataProvider {
    bool CheckCanGetData(std::string_view itemId) const override { return GetItemType(itemId) == ItemIds::ItemType::Tokens; }
    void Describe(ItemVisualData& item, std::string_view itemId, int count) const override {
        const BoosterName booster = *ItemIds::TryGetTokenName(itemId);
        // Adds the count to what the player owns, so it holds only while these tokens are not yet
        // in the wallet. With 10 needed and 7 owned, 3 more say "Full" and 2 more "Incomplete".
        // The text is chosen once, when the item is made.
        const bool isEnough = tokens->GetTokensCount(booster) + count >= tokens->GetTokensToBooster(booster);
        item.TooltipKey = isEnough ? "Tokens/Tooltip/Full" : "Tokens/Tooltip/Incomplete";
        item.CounterText = GetDefaultCounterText(count);
    }
    Lazy<TokensController> tokens = Inject();
};

struct CommonItemsVisualDataProvider : OffersItemVisualDataProvider {
    // Used by both the check and Describe, so the two agree on which entry an id means.
    static const PayoutIconsExtended* Find(std::string_view itemId) {
        return OffersVisual::Get().FindCommon(GetDeCodedOrDefaultItemInfo(itemId, "Core").deBranchedItemName);
    }
    bool CheckCanGetData(std::string_view itemId) const override {
        const PayoutIconsExtended* entry = Find(itemId);
        // An entry that names no feature always shows; one that does shows only while that feature
        // is active.
        return entry && (entry->OnlyWhile.empty() || IsLive(entry->OnlyWhile));
    }
    static bool IsLive(std::string_view name) {
        const All<ILiveFeature> features = Inject();
        // The first feature of that name decides. If none bears it, the item counts as not live
        // and isn't shown.
        for (const ILiveFeature& feature : features)
            if (feature.FeatureName() == name) return feature.IsFeatureActive();
        return false;
    }
    void Describe(ItemVisualData& item, std::string_view itemId, int count) const override {
        // The entry is there, since the base calls Describe only after the check has found it.
        const PayoutIconsExtended& entry = *Find(itemId);
        // The kind written in the entry replaces the one the base derived from the id.
        item.ItemType = entry.ItemType;
        item.TooltipKey = entry.TooltipLocalizeKey;
        // A term wins over prefix and suffix and leaves the count out. Otherwise a prefix "+" and
        // a suffix "%" make "+5%" of 5, and with none of the three the counter stays empty.
        if (!entry.CounterTerm.empty()) item.CounterText = texts.Get(entry.CounterTerm);
        else if (!(entry.CounterPrefix + entry.CounterSuffix).empty())
            item.CounterText = Format("{0}{1}{2}", entry.CounterPrefix, count, entry.CounterSuffix);
    }
    Texts& texts = Inject();
};

}

// The six families share one interface and are told apart only by their checks, so a new check
// must not claim ids that belong to another family.
static const Installer uiCashDataItemsProviderInstaller("UICashDataItemsProviderInstaller", [](Container& c) {
    c.Single<UICashDataProvider>();
    c.Single<ItemVisualDataProvidersAggregator>();
    c.Single<CoinsVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<CurrenciesVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<BuffsVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<BoostersVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<TokensVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<CommonItemsVisualDataProvider>().As<IItemVisualDataProvider>();
});
}
