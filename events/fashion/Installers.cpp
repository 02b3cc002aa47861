/*
 * Puts the objects of the fashion event into the container and gives the event two wallet rules of
 * its own. One wallet listens to payments and turns a paid hard buff at once into a factor of the
 * daily quests, without keeping a count. The other decides for the event's regions whether more
 * coins are added. The installer at the end binds both beside the event's models, hotel and shop.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverHotel.h"
#include "events/fashion/FashionFeverShop.h"
#include "events/fashion/FashionFeverUIPersistentData.h"
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// What doubles the next reward of each task is no thing that one keeps: it acts as soon as it is paid.
class FashionFeverQuestsWallet : public IExternalWalletController {
public:
    FashionFeverQuestsWallet() { wallet.SubscribeExternalController(*this); }

    // A reward without the buff, or with a count below one, changes nothing and tells nobody.
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        const int count = reward.GetItemAmount(ItemIds::WechselBuffHard);
        if (count < 1) return;
        tasks->factors.AddHardBuff(count);
        OnInventoryItemChanged(ItemCountDiff{std::string(ItemIds::WechselBuffHard), 0, count, message});
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        predicted.Add(ItemIds::WechselBuffHard, reward.GetItemAmount(ItemIds::WechselBuffHard));
    }
    // Zero says that the item belongs here but is not in stock; nullopt says that it is not this
    // wallet's.
    std::optional<int> GetItemCount(std::string_view item, const WalletTarget&) override {
        return item == ItemIds::WechselBuffHard ? std::optional(0) : std::nullopt;
    }

private:
    WalletController& wallet = Inject();
    Lazy<FashionFeverDailyQuestsModel> tasks = Inject();
};

/// Coins of the event's hotels buy only one thing: more than that costs nobody can have.
class FashionFeverCoinsWalletController : public ICoinsWalletControllerBehavior {
public:
    bool IsTargetRegion(int region) const override {
        const FashionFeverDataSet& data = config->DataSet();
        return data.minLevel.region <= region && region <= data.maxLevel.region;
    }
    // The price is compared before the addition, so one sum may go past it: at a price of 100, 90
    // and 50 more make 140, and after that 140 stays 140.
    int CalcCoinAddResult(int current, int added) const override {
        return current < config->DataSet().wechselsBuffPriceSoft ? current + added : current;
    }

private:
    Lazy<ApplicationConfig<FashionFeverDataSet>> config = Inject();
};

const Installer installer("FashionFeverInstaller", [](Container& c) {
    BindLiveEvent<FashionFeverModel>(c);
    c.Single<FashionFeverDailyQuestsMilestonesModel>();
    c.Single<FashionFeverDailyQuestsModel>();
    BindEventHotel<FashionFeverHotel>(c);
    c.Single<FashionFeverShopStateController>();
    c.Single<FashionFeverQuestsWallet>();
    c.Single<FashionFeverCoinsWalletController>().As<ICoinsWalletControllerBehavior>();
    c.Single<FashionFeverUIPersistentDataProvider>();
    // The quests wallet subscribes in its constructor, so a buff paid before it is made would not
    // reach it.
    AtStart<FashionFeverDailyQuestsModel, FashionFeverShopStateController, FashionFeverQuestsWallet>(c);
});

}

}
