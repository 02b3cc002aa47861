/*
 * Brings the crystal sale into the lobby: pictures and texts for its items, a tile among the
 * offers, and two steps that begin a sale. One step uses an item that waits in the save, the other
 * the reward of a date. Both ask the facade whether there is something to begin, begin it, and
 * only then show what the player got and open the bank. The tile shows the running sale, or lets
 * the player begin a waiting one by a press.
 */
#include "core/Installer.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/OfferTiles.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/ActivitiesController.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

using namespace BankCrystalSaleUtils;

namespace {

// The multiplier is part of the name, so each one in use needs its picture: 150 leads to
// "pictures/bank/bank_crystal_sale_150".
std::string IconOf(int multiplierPercent) { return Format("pictures/bank/bank_crystal_sale_{0}", multiplierPercent); }

struct BankCrystalSaleVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        const std::optional<BankCrystalSaleItemData> item = TryExtractSaleItemData(itemId);
        // Empty for items that are not of the sale, which have no picture or text here.
        if (!item) return {};
        // Everything shown is read from the item's id: the multiplier gives picture and text, the
        // minutes give the counter.
        const std::string icon = IconOf(item->MultiplierPercent);
        return ItemVisualData{.SpriteBig = icon,
                              .SpriteSmall = icon,
                              .ItemType = ItemIds::ItemType::Common,
                              .TooltipText = texts.Get("Monetization/FastSale/Tooltip_2_new",
                                                       {{"amount", ConvertMultiplierToUiFormat(item->MultiplierPercent)},
                                                        {"purchaseCount", item->PurchaseCount}}),
                              .CounterText = ToPrettyLocalized(TimeSpan::FromMinutes(item->DurationMinutes), texts)};
    }
    Texts& texts = Inject();
};

/// The sale as long as it runs. It leads to the bank. On the days when one waits, the press on the tile begins it.
class BankCrystalSaleTile : public IOfferTiles {
    void AddTiles(std::vector<OfferTile>& tiles) override {
        // A running sale goes before a waiting one, so there is one tile at most. When neither is
        // there, none is added.
        if (sale.HasActiveSale())
            tiles.push_back({OfferType::SaleOffer, std::string(sale.KindName()), "crystalSale", IconOf(sale.MultiplierPercent()),
                             sale.TimeLeft(), [] { IBankUIProvider::ShowBank("bank_crystal_sale"); }});
        else if (activities->HasNewsBehind(door))
            tiles.push_back({.type = OfferType::SaleOffer,
                             .id = door,
                             .widget = "crystalSale",
                             .image = ImageOfWaiting(),
                             .open = [this] { beginning = activities->ShowNewsBehind(door); },
                             .begins = true});
    }
    /// What it will bring.
    std::string ImageOfWaiting() const {
        // When no date has a reward to give, the loop finds nothing and the picture's name stays
        // empty.
        const CashData reward = sale.TryGetScheduleReward().value_or(CashData());
        for (const auto& [id, amount] : reward.Items())
            if (const std::optional<BankCrystalSaleItemData> item = TryExtractSaleItemData(id)) return IconOf(item->MultiplierPercent);
        return {};
    }
    // One name for three uses: the tile's id, the question whether something waits, and the press
    // that shows it. The last two must agree, or the tile would open something else than it
    // promised.
    static constexpr const char* door = "crystals";
    Lazy<ActivitiesController> activities = Inject();
    Task<bool> beginning;
    BankCrystalSaleFacade& sale = Inject();
};

/// Begins a sale when the player has a moment for it, shows him what he got, and opens the bank.
class BankCrystalSaleActivityBase : public LobbyStep {
public:
    /// Not while nothing can be bought: its time would run out.
    bool IsWanted() const final { return sale.IsFeatureEnabled() && IBankUIProvider::IsStoreReady() && HasSale(); }

protected:
    // Asked last in IsWanted, after the switch and the store. It must change nothing, since
    // beginning the sale is left to Show.
    virtual bool HasSale() const = 0;
    // The sale must run already when this is called: it only shows the reward and leads to the
    // bank. The bank opens after the award window has been awaited, so the two don't cover each
    // other.
    Task<> Present(CashData reward, std::string source) {
        co_await awards.GivingOutAwardAsync({.CashData = std::move(reward),
                                             .TitleLocalizeKey = "Monetization/FastSale/Title",
                                             .OkButtonLocalizeKey = "Monetization/FastSale/ButtonGo",
                                             .AnalyticsSource = source});
        IBankUIProvider::ShowBank(source);
        co_await NextFrame();
    }
    BankCrystalSaleFacade& sale = Inject();

private:
    GivingOutAwardsController& awards = Inject();
};

class BankCrystalSaleActivateSaleFromRewardActivity : public BankCrystalSaleActivityBase {
    bool HasSale() const override { return sale.TryGetAvailableToStartSaleItem().has_value(); }
    Task<> Show() override {
        // Looked up again, because the item may have gone or another sale may have begun since
        // IsWanted was asked. If so, nothing is shown.
        const std::optional<BankCrystalSaleItemData> item = sale.TryGetAvailableToStartSaleItem();
        if (!item || !sale.TryActivateSale(*item)) co_return;
        // The item was used up in the save just now, so what is shown is built anew from its name,
        // with an amount of one.
        CashData shown{{item->ConvertToItemName(), 1}};
        shown.CashId = "bank_crystal_sale";
        co_await Present(std::move(shown), "bank_crystal_sale_reward");
    }
};

class BankCrystalSaleActivateSaleFromScheduleActivity : public BankCrystalSaleActivityBase {
    bool HasSale() const override { return sale.TryGetScheduleReward().has_value(); }
    Task<> Show() override {
        // The whole reward is shown, with all that the date gives besides the sale item. If the
        // date has gone meanwhile, the step ends without a window.
        if (const std::optional<CashData> reward = sale.TryActivateScheduleSale()) co_await Present(*reward, "bank_crystal_sale_schedule");
    }
};

const Installer bankCrystalSaleActivitiesInstaller("BankCrystalSaleActivities", [](Container& c) {
    c.Single<BankCrystalSaleActivateSaleFromScheduleActivity>().As<LobbyStep>();
    c.Single<BankCrystalSaleActivateSaleFromRewardActivity>().As<LobbyStep>();
    c.Single<BankCrystalSaleVisualDataProvider>().As<IItemVisualDataProvider>();
    c.Single<BankCrystalSaleTile>().As<IOfferTiles>();
});
}
}
