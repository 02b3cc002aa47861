/*
 * Plays the sale and delivery of upgrades against a small hotel whose prices and times each test
 * makes up itself. A purchase is paid, stays on its way while its timer runs, then lies packed in
 * the save, and raises the tier once it is unpacked. The tests move the clock and the tick by hand
 * and compare what is saved with what the shop reports, since the two can differ. Tests that buy
 * offer their items first and then call Start, which builds the wallet, the shop and the
 * controller. The rest cover advice, looks that depend on tiers, and level locks.
 */
#include "level/upgrades/UpgradesController.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "engine/animator/AnimationEvents.h"
#include "engine/object/Scenes.h"
#include "level/upgrades/EventUpgradeTierChanged.h"
#include "level/upgrades/RecommendationController.h"
#include "level/upgrades/UpgradeableValues.h"
#include "messages/UpgradeState.h"
#include "shop/express/ExpressOffersController.h"
#include "state/progress/TestProgress.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/BuffsWalletOperationsController.h"
#include "state/wallet/CurrenciesWalletController.h"
#include "state/wallet/RegionCoinsWalletController.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

// The members are built in the order they are declared: hotel is made by game, so it must come
// after it. Since noExpress stands before game, it outlives the container it is registered in.
struct Upgrades : testing::Test {
    // The fields go in this order, so {100, 30} costs 100 coins and takes half an hour. With
    // unlocksAtLevel at -1 no level gives the tier and it has to be bought, while {0, 0, 0} is
    // there from level 0 on.
    struct Tier {
        int price, minutes = 0, unlocksAtLevel = -1, recommended = -1;
    };

    // Tiers are numbered by their place in the list: the first is tier 0, and an item the player
    // lacks altogether has tier -1.
    void Offer(std::string id, std::initializer_list<Tier> tiers) {
        UpgradeItemData& item = hotel.BalanceDictionary["Default"].UpgradesList.emplace_back();
        item.ItemId = id;
        for (const Tier& each : tiers) {
            UpgradeTierData& tier = item.Tiers.emplace_back();
            tier.Price = {{"Coin", each.price}};
            tier.DeliveryTime = each.minutes;
            tier.UnlocksAtLevel = each.unlocksAtLevel;
            tier.RecommendationOrder = each.recommended;
        }
    }
    // Sets up a player who owns exactly these coins and crystals at this level. The controllers
    // are registered before the game loads, and the shop and upgrades refs can be used only after
    // this has run.
    void Start(int coins, int crystals = 0, int level = 0) {
        game.container.Single<WalletController>();
        game.container.Single<RegionCoinsWalletController>();
        game.container.Single<CurrenciesWalletController>();
        game.container.Single<BuffController>();
        game.container.Single<BuffsWalletOperationsController>();
        game.container.Single<UpgradeShop>().As<IUpgradeTiers>();
        game.container.Single(noExpress);
        game.container.Single<ExpressOffersController>();
        game.container.Single<UpgradesController>();
        game.Load();
        game.Core().DebugSetLevel({0, 0, level});
        game.container.Get<RegionCoinsWalletController>();
        game.container.Get<CurrenciesWalletController>();
        game.container.Get<BuffsWalletOperationsController>();
        Wallet().PostLoad();
        // Pays out the difference to what the wallet already holds, so the balance ends at the
        // wanted number whatever it began with.
        Wallet().Payroll({{"Coin", coins - Coins()}, {ItemIds::Crystals, crystals - Crystals()}}, {"test", ""});
        shop = &game.container.Get<UpgradeShop>();
        upgrades = &game.container.Get<UpgradesController>();
        EventManager::Fire(Game_MainMenuControllerEnabled());
    }
    // Moves the clock and then ticks once, as nothing ticks by itself here. Wait(0) is a tick
    // alone, at the time it is now.
    void Wait(float hours) {
        game.container.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
        game.container.Get<Ticker>().OnOneSecondTickOnlyLobby();
    }
    /// "1+1" is the second tier and one that waits to be unpacked; "..." is on its way.
    std::string Saved(std::string_view id) {
        // Reads the save itself and not GetTier, which cuts the number down to what the level and
        // the list of tiers allow.
        const UpgradeState& saved = *shop->GetUpgradeData(id);
        return std::to_string(saved.tier) + (saved.packed ? "+" + std::to_string(saved.packed) : "") +
               (OffTimerDataUtils::IsActive(*saved.timer) ? "..." : "");
    }
    WalletController& Wallet() { return game.container.Get<WalletController>(); }
    int Coins() { return Wallet().GetItemCount("Coin"); }
    int Crystals() { return Wallet().GetItemCount(ItemIds::Crystals); }

    ApplicationConfig<ExpressOffersDataSet> noExpress{ExpressOffersDataSet()};
    TestProgress game;
    LocationInfo& hotel = game.AddHotel("Core", "Harbour", 0, 0);
    Ref<UpgradeShop> shop;
    Ref<UpgradesController> upgrades;
    EventRecorder events;
};

}

TEST(UpgradeTier, ComesSoonerForAnAd) {
    const UpgradeTierData tier{.SpeedupAbsolute = 60, .SpeedupRelative = 25, .SkipDeliveryByAdMinTime = 30};
    // The fixed 60 minutes and a quarter of the time left are added up, but no more is taken off
    // than is left. For 600 minutes that is 60 + 150 = 210; for 60 it would be 75, so all 60 go.
    const double cases[][2] = {{20, 20}, {30, 30}, {60, 60}, {600, 210}};   // minutes left, and what it takes off
    for (const auto& [left, less] : cases) EXPECT_EQ(tier.GetSpeedupTime(TimeSpan::FromMinutes(left)), TimeSpan::FromMinutes(less)) << left;
}

// Follows one tier through every state. The waits add up to 24 and then 36 minutes, on either side
// of the 30 it takes. A packed tier does not count yet: the shop still says 0, and buying is
// refused until CleanFinishedUpgrades has run.
TEST_F(Upgrades, AreBoughtDeliveredAndUnpacked) {
    Offer("sofa", {{0, 0, 0}, {100, 30}, {200}});
    Start(250);
    events.Only<Upgrades_DeliveryLaunched, Upgrades_TimerChange, Upgrades_UpgradeDelivered, Upgrades_UpgradeTierChange>();
    // Drops what was recorded up to here, so that the list compared below begins with the
    // purchase.
    events.Take();
    EXPECT_TRUE(upgrades->RaiseTier("sofa"));
    EXPECT_EQ(Coins(), 150);
    EXPECT_FALSE(upgrades->RaiseTier("sofa")) << "it is on its way";
    Wait(0.4f);
    EXPECT_EQ(Saved("sofa"), "0...");
    Wait(0.2f);
    EXPECT_EQ(Saved("sofa"), "0+1");
    EXPECT_EQ(shop->GetTier("sofa"), 0);
    EXPECT_FALSE(upgrades->RaiseTier("sofa")) << "it would pay for the same tier again";
    auto finished = upgrades->CleanFinishedUpgrades();
    ASSERT_EQ(finished.size(), 1u);
    EXPECT_EQ(finished[0].oldTier, 0);
    EXPECT_EQ(shop->GetTier("sofa"), 1);
    EXPECT_EQ(events.Take(), "Upgrades_DeliveryLaunched, Upgrades_TimerChange, Upgrades_UpgradeDelivered, Upgrades_UpgradeTierChange");
    EXPECT_FALSE(upgrades->HasFinishedUpgrades());

    EXPECT_FALSE(upgrades->RaiseTier("sofa")) << "150 coins are not 200";
    EXPECT_EQ(Coins(), 150);
}

// With the clock two days back, a plain difference of times would leave 48.5 hours to wait or to
// pay off. The time left is held to the 30 minutes of the tier instead.
TEST_F(Upgrades, TakeNoLongerWhenTheClockIsSetBack) {
    Offer("sofa", {{0, 0, 0}, {100, 30}});
    Start(100);
    EXPECT_TRUE(upgrades->RaiseTier("sofa"));
    game.container.Get<TimeController>().DebugMove(TimeSpan::FromHours(-48));
    EXPECT_EQ(upgrades->GetTimeLeft(*shop->GetUpgradeData("sofa")), TimeSpan::FromMinutes(30)) << "crystals pay for no more";
    // Lets the controller see the earlier time before any more of it passes. From then on the full
    // half hour counts: 24 minutes are too few, 36 are enough.
    Wait(0);
    Wait(0.4f);
    EXPECT_EQ(Saved("sofa"), "0...");
    Wait(0.2f);
    EXPECT_EQ(Saved("sofa"), "0+1");
}

// Three purchases, but the lamp hears only of its own two, hence "12"; had the sofa's tier reached
// it too, it would read "112".
TEST_F(Upgrades, AreToldToTheirThingsInTheHotel) {
    struct Lamp : Component {
        void Show(int tier) { shown += std::to_string(tier); }
        std::string shown;
    };
    Offer("lamp", {{0, 0, 0}, {10}, {10}});
    Offer("sofa", {{0, 0, 0}, {10}});
    Start(100);
    // Makes the method known under the name "Lamp.Show", by which the JSON below calls it.
    AnimationEvents::Add<&Lamp::Show>();
    game.container.Single<Scenes>();
    Node& room = game.container.Get<Scenes>().Kept().AddChild("room");
    Lamp& lamp = room.Add<Lamp>();
    FromJson(R"({"upgradeId": "lamp", "onUpgradeTierChanged": [{"call": "Lamp.Show"}]})", room.Add<EventUpgradeTierChanged>());
    for (const char* id : {"lamp", "sofa", "lamp"}) {
        EXPECT_TRUE(upgrades->RaiseTier(id));
        // The tiers take no time but still arrive packed. Unpacking is what raises the tier and
        // tells the lamp, and without it the second lamp could not be bought.
        upgrades->CleanFinishedUpgrades();
    }
    EXPECT_EQ(lamp.shown, "12");
}

TEST_F(Upgrades, ChooseALookTogether) {
    Offer("desk", {{0}, {0}, {0}});
    Offer("room", {{0}, {0}, {0}});
    Start(0);
    UpgradeableIcon flowers;
    // The looks are listed with the first key running fastest: place = desk + 3 * room, so desk 2
    // and room 1 give 2 + 3 = 5, "21".
    FromJson(R"({"upgradeKeys": ["desk", "room"], "tiers": ["00", "10", "20", "01", "11", "21"], "unavailable": "none"})", flowers);
    struct Case {
        int desk, room;
        // The last three leave the table. Desk 1 and room 2 would be place 7, and the last look is
        // taken; a room of -1 counts as 0, but a desk of -1 gives the "unavailable" look.
        const char* look;
    } cases[] = {{0, 0, "00"}, {2, 0, "20"}, {0, 1, "01"}, {2, 1, "21"}, {1, 2, "21"}, {1, -1, "10"}, {-1, 1, "none"}};
    for (const Case& each : cases) {
        shop->GetUpgradeData("desk")->tier = each.desk;
        shop->GetUpgradeData("room")->tier = each.room;
        EXPECT_EQ(flowers.Value(), each.look) << each.desk << " " << each.room;
    }
}

// Whatever number is saved, the tier read stays between -1 and the last one, here 2. The largest
// int is among the cases because adding 1 to it for the next tier would overflow unless it is cut
// down first. For -5 the tier is -1 and the next is 0.
TEST_F(Upgrades, OfADamagedSaveCanBeLookedAt) {
    Offer("sofa", {{0, 0, 0}, {100}, {100}});
    Start(100);
    const int cases[][2] = {{std::numeric_limits<int>::max(), 2}, {4, 2}, {-5, -1}, {std::numeric_limits<int>::min(), -1}};
    for (const auto& [saved, tier] : cases) {
        shop->GetUpgradeData("sofa")->tier = saved;
        EXPECT_EQ(shop->GetTier("sofa"), tier) << saved;
        EXPECT_EQ(shop->GetItem("sofa")->NextTier(), std::min(tier + 1, 2)) << saved;
    }
}

TEST_F(Upgrades, ComeAtOnceForCrystals) {
    Offer("sofa", {{0, 0, 0}, {100, 95}});
    Start(40, 10);
    // One crystal more than the player has: the whole purchase fails, and the 40 coins must not be
    // gone either.
    EXPECT_FALSE(upgrades->RaiseTierForHard("sofa", 40, 11));
    EXPECT_EQ(Coins(), 40);
    EXPECT_TRUE(upgrades->RaiseTierForHard("sofa", 40, 1));
    EXPECT_EQ(Coins(), 0);
    EXPECT_TRUE(upgrades->PayoffTimer("sofa"));
    // Of 10 crystals, 1 stood in for coins and 8 paid off the timer. That only ends the way: the
    // tier is packed like any other, and with no timer running a second payoff is refused.
    EXPECT_EQ(Crystals(), 1) << "8 for 95 minutes";
    EXPECT_EQ(Saved("sofa"), "0+1");
    EXPECT_FALSE(upgrades->PayoffTimer("sofa"));
}

// The buff treats the two purchases differently. The one already on its way is installed as soon
// as the buff begins, while one bought during it skips its hour but still waits to be unpacked.
TEST_F(Upgrades, ComeAtOnceWhileABuffLasts) {
    Offer("sofa", {{0, 0, 0}, {10, 60}, {10, 60}});
    Start(100);
    EXPECT_TRUE(upgrades->RaiseTier("sofa"));
    Wallet().Payroll({{"InstantDeliveryBuff", 1800}}, {"test", ""});
    Wallet().Payroll({{"InstantDeliveryBuff", 1800}}, {"test", ""});
    // The count of a buff is the seconds it has left, so two of 1800 add up to 3600. The tolerance
    // allows for time that passes meanwhile.
    EXPECT_NEAR(Wallet().GetItemCount("InstantDeliveryBuff"), 3600, 2) << "the second makes it longer";
    EXPECT_EQ(Saved("sofa"), "1") << "what was on its way stands there at once";
    EXPECT_TRUE(upgrades->RaiseTier("sofa"));
    EXPECT_EQ(Saved("sofa"), "1+1");
}

// The id makes the difference: a sofa that also takes no time ends as "0+1" after its first
// purchase, this one as "1". Its second tier is packed like the others.
TEST_F(Upgrades, ThatTeachAreInstalledAtOnce) {
    Offer("ny_soap", {{0, 0, 0}, {10}, {10}});
    Start(100);
    EXPECT_TRUE(upgrades->RaiseTier("ny_soap"));
    EXPECT_EQ(Saved("ny_soap"), "1");
    EXPECT_TRUE(upgrades->RaiseTier("ny_soap"));
    EXPECT_EQ(Saved("ny_soap"), "1+1");
}

// Tier 1 belongs to level 5, so at level 3 it can be neither had nor bought. When the level falls
// to 2, the shop reports 0 at once, but the save keeps its 1 until PushAutoUnlocks is told to
// force it down.
TEST_F(Upgrades, ComeByThemselvesWithTheirLevel) {
    Offer("sofa", {{0, 0, 1}, {0, 0, 5}, {100}});
    Start(1000, 0, 3);
    EXPECT_EQ(shop->GetTier("sofa"), 0);
    EXPECT_FALSE(upgrades->RaiseTier("sofa")) << "money for what can't be used yet";
    game.Core().DebugSetLevel({0, 0, 5});
    upgrades->PushAutoUnlocks();
    EXPECT_EQ(shop->GetTier("sofa"), 1);
    game.Core().DebugSetLevel({0, 0, 2});
    EXPECT_EQ(shop->GetTier("sofa"), 0) << "saved is more than the level allows";
    upgrades->PushAutoUnlocks();
    EXPECT_EQ(Saved("sofa"), "1");
    upgrades->PushAutoUnlocks(true);
    EXPECT_EQ(Saved("sofa"), "0");
}

// The item is built without a saved state, so its tier follows from the level alone. At level 4
// the sofa is already there, but the journal opens it only at 5.
TEST_F(Upgrades, AreLockedInTheJournalUntilTheLevelAfterTheirs) {
    Offer("sofa", {{0, 0, 4}, {100}});
    for (auto [level, tier, isLocked] : {std::tuple(3, -1, true), {4, 0, true}, {5, 0, false}}) {
        SCOPED_TRACE(level);
        UpgradeShop::Item item(nullptr, hotel.Balance().UpgradesList[0], 0, level);
        EXPECT_EQ(item.Tier(), tier);
        EXPECT_EQ(item.IsJournalLocked(), isLocked);
    }
}

// The order runs across items: lamp 0, sofa 1 and 2, lamp 3. The lamp's first tier takes 5
// minutes, so its second can't be advised when its turn comes, and the advice is empty. RaiseTier
// then fails and ends the loop, which leaves the second space at the end.
TEST_F(Upgrades, AreAdvisedInTheHotelsOrder) {
    Offer("sofa", {{0, 0, 0}, {10, 0, -1, 1}, {10, 0, -1, 2}});
    Offer("lamp", {{0, 0, 0}, {10, 5, -1, 0}, {10, 0, -1, 3}});
    Start(1000);
    std::string advised;
    while (true) {
        std::string next = shop->RecommendedUpgrade();
        advised += next + " ";
        if (!upgrades->RaiseTier(next)) break;
        upgrades->CleanFinishedUpgrades();
    }
    EXPECT_EQ(advised, "lamp sofa sofa  ") << "the lamp is still on its way";
    Wait(1);
    upgrades->CleanFinishedUpgrades();
    EXPECT_EQ(shop->RecommendedUpgrade(), "lamp");
}

TEST_F(Upgrades, ThatOnlyWaitToBeUnpackedAreNotAdvised) {
    Offer("sofa", {{0, 0, 0}, {10, 0, -1, 0}});
    Start(100);
    EXPECT_EQ(shop->RecommendedUpgrade(), "sofa");
    EXPECT_TRUE(upgrades->RaiseTier("sofa"));
    EXPECT_EQ(Saved("sofa"), "0+1");
    EXPECT_EQ(shop->RecommendedUpgrade(), "");
}

// Looks down from level 5 for advice in the wanted state. The kind advised at level 5 goes first,
// even if another kind is nearer: a coin upgrade of level 2 wins over a time upgrade of level 4.
// Only when that kind has none does the other count.
TEST(CriticalRecommendation, IsTheNearestUpgradeThatIsLacking) {
    using Kind = RecommendationUpgradeType;
    using State = UpgradeTierState;
    struct Advice {
        int level;
        Kind kind;
        State state;
    };
    const struct {
        const char* what;
        std::vector<Advice> advice;
        int missing, onItsWay;   // -1: none
    } cases[] = {
        {"nothing is advised", {}, -1, -1},
        {"that of the level itself", {{5, Kind::Coin, State::Missing}, {4, Kind::Coin, State::Missing}}, 5, -1},
        {"an earlier one of its kind",
         {{5, Kind::Coin, State::Owned}, {4, Kind::Time, State::Missing}, {2, Kind::Coin, State::Missing}},
         2,
         -1},
        {"one of the other kind", {{5, Kind::Coin, State::Owned}, {4, Kind::Time, State::Missing}, {2, Kind::Coin, State::OnItsWay}}, 4, 2},
        {"any, when the level has none", {{3, Kind::Time, State::Missing}, {2, Kind::Coin, State::Missing}}, 3, -1},
        {"none beyond the level", {{6, Kind::Coin, State::Missing}, {5, Kind::Coin, State::OnItsWay}}, -1, 5},
    };
    for (const auto& each : cases) {
        auto find = [&](State state) {
            const auto found = FindCriticalRecommendation(5, state, [&](int level) -> std::optional<CriticalRecommendationLevelInfo> {
                // The level is handed over as the tier, so the tier of the result tells which
                // level's advice was chosen.
                for (const Advice& one : each.advice)
                    if (one.level == level) return {{"", level, one.kind, one.state}};
                return {};
            });
            return found ? found->Tier : -1;
        };
        EXPECT_EQ(find(State::Missing), each.missing) << each.what;
        EXPECT_EQ(find(State::OnItsWay), each.onItsWay) << each.what;
    }
}

}
