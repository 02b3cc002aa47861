/*
 * Tries out chests against a working wallet, from drawing their content to paying it. A small game
 * is set up with a fixed list of chests and a controller that keeps pins; the tests then pay
 * rewards into the wallet and look at the crystals and pins that arrive. The last test leaves
 * chests aside and checks how random rewards deal with items that a player can have only once.
 */
#include "engine/LogRecorder.h"
#include "meta/rewards/ChestItems.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/CurrenciesWalletController.h"
#include "state/wallet/WalletController.h"
#include "ui/items/UICashDataProvider.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// Makes one step of a random reward: `count` draws from a single group, with `amount` of
// `otherwise` for each draw that finds nothing left to give.
RandomRewardConfigItem Drawn(int count, std::vector<RandomRewardGroupConfigItem> from, std::string otherwise = "", int amount = 0) {
    return {{std::move(from)}, count, std::move(otherwise), amount};
}

struct Chests : IChestItems {
    Chests() {
        datas["Plain"].innerConstantReward = {{"CrystalCurrency", 5}, {"Pin", 1}};
        // Three Plain in here still give 5 crystals, not 15, because a chest is unpacked once
        // whatever its amount: 5 + 1 = 6.
        datas["Outer"].innerConstantReward = {{"Plain", 3}, {"CrystalCurrency", 1}};
        datas["Lucky"].innerRandomRewardConfig = {"lucky", {Drawn(1, {{"CrystalCurrency", 10, true}, {"CrystalCurrency", 20, true}})}};
        // Holds itself, so unpacking has to stop at a chest that is already being unpacked; what
        // is left is the 2 crystals.
        datas["Snake"].innerConstantReward = {{"Snake", 1}, {"CrystalCurrency", 2}};
        datas["Empty"] = {};
        datas["Mixed"].innerConstantReward = {{"CrystalCurrency", 3}, {"Empty", 1}, {"Lucky", 1}};
    }
    const OrderedMap<std::string, ChestItemConfig>& ChestItemDatas() const override { return datas; }
    OrderedMap<std::string, ChestItemConfig> datas;
};

/// Keeps pins, of which there is one each.
struct Pins : IExternalWalletController {
    void Payroll(const CashData& reward, const WalletFlowMessage&, const WalletTarget&) override { owned.Add(reward); }
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        // Answering nullopt leaves other ids to other controllers; a count of 0 would claim them
        // as pins that nobody has.
        return id.ends_with("Pin") ? std::optional(owned.GetItemAmount(id)) : std::nullopt;
    }
    CashData owned;
};

struct Wallets : TestProgress {
    Wallets() {
        AddHotel("Core", "Harbour", 0, 0);
        container.Single(chests).As<IChestItems>();
        container.Single<WalletController>();
        container.Single<CurrenciesWalletController>();
        container.Single<RandomRewardProvider>();
        container.Single<ChestItemsController>();
        container.Single<ChestItemWalletController>();
        Load();
        container.Get<CurrenciesWalletController>();
        container.Get<ChestItemWalletController>();
        container.Get<WalletController>().SubscribeExternalController(pins);
        container.Get<WalletController>().PostLoad();
    }
    Chests chests;
    Pins pins;
};

// Members are made in the order they are declared: the log is there before the game is built, and
// the three references come last because they are taken from the game's container.
struct ChestItems : testing::Test {
    // Pays one chest and gives the growth in crystals, so that tests can open several in a row
    // without starting afresh.
    int Opened(std::string_view chest) {
        const int before = wallet.Commons.CurrentCrystals();
        wallet.Payroll({{chest, 1}}, {"test", ""});
        return wallet.Commons.CurrentCrystals() - before;
    }
    LogRecorder log;
    Wallets game;
    WalletController& wallet = game.container.Get<WalletController>();
    ChestItemsController& chests = game.container.Get<ChestItemsController>();
    RandomRewardProvider& draws = game.container.Get<RandomRewardProvider>();
};

}

TEST_F(ChestItems, AreUnpackedWhereverTheyArePaid) {
    EXPECT_EQ(Opened("Plain"), 5);
    EXPECT_EQ(Opened("Outer"), 6) << "a chest in a chest, once";
    // One pin came from Plain itself and one from the Plain inside Outer.
    EXPECT_EQ(game.pins.owned.GetItemAmount("Pin"), 2);
    // Stands before Snake is opened, so it speaks only for the setup and the first two chests.
    EXPECT_EQ(log.errors, 0) << log.text;
    EXPECT_EQ(Opened("Snake"), 2) << "one in itself has an end";
    EXPECT_EQ(Opened("Empty"), 0);
    EXPECT_FALSE(wallet.CanAfford({{"Plain", 1}})) << "no price";
}

TEST_F(ChestItems, GiveWhatWasShown) {
    chests.RegisterRandomInnerItemRewards({{"Lucky", 1}});
    const int shown = chests.TryGetInnerReward("Lucky")->GetCrystals();
    // Registering again must keep the first draw. If it drew anew, Mixed could pay 3 + 20 after 10
    // had been shown.
    chests.RegisterRandomInnerItemRewards({{"Lucky", 1}});
    EXPECT_EQ(Opened("Mixed"), 3 + shown) << "one that is empty takes nothing from the others";
    // Opening Mixed used up the draw for Lucky. Registering the outer chest has to reach the Lucky
    // inside it and draw again.
    chests.RegisterRandomInnerItemRewards({{"Mixed", 1}});
    const int second = chests.TryGetInnerReward("Lucky")->GetCrystals();
    EXPECT_EQ(Opened("Lucky"), second);
    EXPECT_FALSE(chests.TryGetInnerReward("Lucky")) << "the next one is drawn anew";
}

TEST_F(ChestItems, DrawsGiveNobodyASecondUniqueItem) {
    const RandomRewardConfig pins{"pins", {Drawn(3, {{"RedPin", 1}, {"BluePin", 1}}, "CrystalCurrency", 10)}};
    // A drawn reward carries the id of its configuration, and the comparison expects it, so it is
    // set on the expected items too.
    auto reward = [](CashData items) { return items.CashId = "pins", items; };
    // Three draws from two pins: both pins come once, and the third draw falls back to 10
    // crystals. Creating a reward alone reserves nothing, as BluePin can still be drawn below.
    EXPECT_EQ(draws.CreateReward(pins), reward({{"RedPin", 1}, {"BluePin", 1}, {"CrystalCurrency", 10}}));
    wallet.Payroll({{"RedPin", 1}}, {"test", ""});
    const CashData kept = draws.LoadOrAddSavedReward("Offer", "first", pins);
    // RedPin is owned by now, so BluePin is the only one left and two of the three draws fall
    // back: 2 * 10 = 20.
    EXPECT_EQ(kept, reward({{"BluePin", 1}, {"CrystalCurrency", 20}}));
    EXPECT_EQ(draws.LoadOrAddSavedReward("Offer", "first", pins), kept);
    // The constant part is added to the saved draw: 5 + 20 = 25 crystals.
    EXPECT_EQ(draws.UniversalReward({{"CrystalCurrency", 5}}, "Offer", "first", pins), reward({{"BluePin", 1}, {"CrystalCurrency", 25}}));
    EXPECT_EQ(draws.UniversalReward({{"CrystalCurrency", 5}}, "", "first", pins), (CashData{{"CrystalCurrency", 5}}));
    EXPECT_EQ(draws.CreateReward(pins).GetItemAmount("BluePin"), 0) << "it waits elsewhere";
    // Dropping the saved reward sets BluePin free, which is still not owned, so it can be drawn
    // again.
    draws.ResetAllSavedRewards("Offer");
    EXPECT_EQ(draws.CreateReward(pins).GetItemAmount("BluePin"), 1);
}

}
