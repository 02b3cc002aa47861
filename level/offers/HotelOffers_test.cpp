/*
 * Runs hotel offers in a test shop or a started game, and provides samples of their windows. The
 * fixtures put small data sets in place before a shop is made; a test then lets time run, presses
 * an offer and looks at the wallet, the upgrades and the facades. Running the shop matters: offers
 * begin and end in its steps, while questions such as IsForSale answer at once. Several tests
 * leave a payment open, move the clock or make a second shop, to see that a hotel is paid once and
 * as it was shown.
 */
#include "core/time/TimeController.h"
#include "hotels/map/HotelMapOpenHotelWindow.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "level/offers/HotelOfferWindows.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradeShop.h"
#include "level/upgrades/UpgradesController.h"
#include "shop/OfferTiles.h"
#include "shop/TestShop.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/StartedGame.h"
#include "ui/lobby/ActivityBlocker.h"
#include "ui/windows/WindowManager.h"
#include "ui/windows/WindowSample.h"

namespace velmora {
namespace {

/// For a sample: begins this schedule, and is the id under which it runs.
template <class Facade> struct Launched {
    const char* schedule;
    // The conversion does the work, so the schedule begins when the sample's argument is turned
    // into a string, not when the constant is made.
    operator std::string() const {
        Facade& facade = Inject();
        RenovationHotelFacade& renovation = Inject();
        renovation.Reset();   // a window before this one may have sold the house
        facade.DebugLaunch(schedule, TimeSpan::FromHours(47));
        // The id under which it runs may carry a date, so it is looked up by the plain id of its
        // schedule. If the schedule did not begin, the result is empty.
        for (const HotelOffers::ActiveOffer& offer : facade.ActiveOffers())
            if (offer.ScheduleData->scheduleId == schedule) return offer.ScheduleId;
        return "";
    }
};
const std::string source = "test";
const WindowSample<HotelSaleOfferWindow> coral("map", Launched<BonusHotelSaleOfferFacade>{"coral_map"}, source),
    coralDays("clock", Launched<BonusHotelSaleOfferFacade>{"coral_days"}, source);
const WindowSample<AlternativeHotelSaleOfferWindow> stardust("map", Launched<AlternativeHotelSaleOfferFacade>{"stardust_map"}, source),
    stardustDays("clock", Launched<AlternativeHotelSaleOfferFacade>{"stardust_days"}, source);
const WindowSample<RenovationHotelSaleOfferWindow> maple("map", Launched<RenovationHotelSaleOfferFacade>{"maple_map"}, source),
    mapleDays("clock", Launched<RenovationHotelSaleOfferFacade>{"maple_days"}, source);
const WindowSample<HotelOpenOfferWindow> furniture("", Launched<HotelOpenOfferFacade>{"furnish_regrata"}, source);
const WindowSample<GroupSalePremiumHotelOfferWindow> train("", Launched<GroupSalePremiumHotelOfferFacade>{"grand_tour"}, source);
const WindowSample<HotelSaleOfferInfoWindow> bonusInfo("bonus", std::string("Bonus")), uniqueInfo("unique", std::string("Alternative")),
    renovationInfo("renovation", std::string("Renovation"));

bool Owns(TestShop& shop, std::string_view hotel) { return shop.Get<WalletController>().GetItemCount(hotel) > 0; }
// Counts different hotels, not pieces: each of the three adds 1 at most, even if the wallet holds
// two of it.
int CountHotels(TestShop& shop) { return Owns(shop, "CoralPalace") + Owns(shop, "Stardust") + Owns(shop, "MapleManor"); }
void Give(TestShop& shop, std::string_view item) { shop.Get<WalletController>().Payroll({{item, 1}}, {"test"}); }

// The argument is the offer's type, or the type, a colon and an id, as in "HotelSaleOffer:map".
bool IsActive(TestShop& shop, std::string offer) {
    const ConditionContainers asked{{.conditionList = {{.type = "Offer", .subtype = "Active", .argValue = std::move(offer)}}}};
    return shop.Get<ConditionProvider>().AreAllConditionsMet(asked);
}
// Asks all providers of tiles but counts those of one type, so the tiles for the train and the
// boat do not disturb the number.
int CountTiles(TestShop& shop) {
    std::vector<OfferTile> tiles;
    for (IOfferTiles& each : shop.GetAll<IOfferTiles>()) each.AddTiles(tiles);
    return int(std::ranges::count(tiles, OfferType::HotelSaleOffer, &OfferTile::type));
}

// The schedule and its one offer get the same id. There are no conditions and no filter, so
// nothing but its own kind can hold it back.
HotelOfferScheduleData Sells(std::string id, int hours, std::vector<HotelOfferLotData> lots, CashData price) {
    HotelOfferScheduleData schedule;
    schedule.scheduleId = id;
    schedule.duration = hours;
    schedule.offerDictionary[id] = {.offerId = id, .price = std::move(price), .lotsData = std::move(lots)};
    return schedule;
}

struct HotelOffersTest : testing::Test {
    /// A sale on the map, another one for ten hours, and of the same hotel.
    static HotelSaleOfferDataSet Sales() {
        HotelSaleOfferDataSet data;
        for (auto [id, subType] : {std::pair("map", HotelSaleOfferSubType::Map), {"clock", HotelSaleOfferSubType::Scheduled}}) {
            HotelSaleOfferScheduleData& sale = data.offerSchedules.emplace_back();
            // The cast assigns the base part alone; the two fields that a sale adds are set below.
            // Both sales give CoralPalace, so whatever sells or pays that hotel must reach both.
            static_cast<HotelOfferScheduleData&>(sale) = Sells(id, 10, {{.lotId = "hotel", .reward = {{"CoralPalace", 1}}}}, Priced(id, 2));
            sale.hotelName = "CoralPalace";
            sale.subType = subType;
        }
        return data;
    }
    /// Two hotels by chance. A second group costs crystals.
    static GroupSalePremiumHotelOfferDataSet Groups() {
        GroupSalePremiumHotelOfferDataSet data;
        RandomRewardConfigItem place{.itemsCount = 1, .altItemName = "RocketBooster", .altItemCount = 1};
        // Three hotels for the two lots of the train and the one of the boat. The train leaves one
        // out, so there is a spare one when a drawn hotel is lost.
        for (const char* hotel : {"CoralPalace", "Stardust", "MapleManor"}) place.rewardGroup.items.push_back({hotel, 1, false});
        data.randomRewardConfigs.push_back({.id = "hotel", .items = {place}});
        data.offerSchedules.push_back(
            Sells("train", 10, {{.lotId = "one", .randomReward = "hotel"}, {.lotId = "two", .randomReward = "hotel"}}, Priced("train", 7)));
        // The lot ids go on from the train's, since Check refuses the same id in two schedules.
        // The price is in crystals, so no store payment has to be waited for.
        data.offerSchedules.push_back(Sells("boat", 10, {{.lotId = "three", .randomReward = "hotel"}}, {{ItemIds::Crystals, 1}}));
        return data;
    }
    GivenData<HotelSaleOfferDataSet> sales{Sales()};
    GivenData<GroupSalePremiumHotelOfferDataSet> groups{Groups()};
    GivenDates<HotelOffersScheduleSet> dates{"", TimeSpan(), 0};
};

TEST_F(HotelOffersTest, RunBesideEachOtherAndEndOnce) {
    TestShop shop;
    shop.Run(1.5);
    auto& sales = shop.Get<BonusHotelSaleOfferFacade>();
    EXPECT_EQ(sales.ActiveOffers().size(), 2u);
    EXPECT_TRUE(IsActive(shop, "HotelSaleOffer:map"));
    EXPECT_EQ(CountTiles(shop), 1) << "the map's has no clock";
    EXPECT_TRUE(sales.TryGetActiveHotelRewardOffer("CoralPalace", HotelSaleOfferSubType::Map));
    // The map's sale runs too and has not been shown either, yet it is not offered here: once
    // "clock" is marked, nothing is left.
    EXPECT_EQ(sales.GetNotShownActiveOffer()->ScheduleId, "clock");
    sales.SetShownOffer("clock");
    EXPECT_FALSE(sales.GetNotShownActiveOffer());

    // Back 100 hours and on 11 leaves the clock 89 hours before the sale began. With its old start
    // it would have 99 hours left; it is over only if the start was moved back with the clock,
    // since 11 hours are more than its ten.
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(-100));   // a clock that is set back makes no sale longer
    shop.Run(1.5);
    shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(11));
    shop.Run(2.5);
    EXPECT_EQ(CountTiles(shop), 0);
    EXPECT_FALSE(IsActive(shop, "HotelSaleOffer")) << "the map's counts only by its id";
    EXPECT_TRUE(sales.FindActive("map")) << "it ends when the hotel is sold";
    EXPECT_FALSE(sales.FindActive("clock")) << "each comes once";
    // Nothing runs between the gift and the question, so IsForSale has to look at the wallet
    // itself. The offer is taken off the list in the steps that follow.
    Give(shop, "CoralPalace");
    EXPECT_FALSE(sales.IsForSale("map")) << "nobody pays for what he has got a moment ago";
    shop.Run(2.5);
    EXPECT_TRUE(sales.ActiveOffers().empty());
}

TEST_F(HotelOffersTest, AreNotSoldAgainWhileTheirPaymentIsOnItsWay) {
    TestShop shop;
    shop.Run(1.5);
    auto& sales = shop.Get<BonusHotelSaleOfferFacade>();
    shop.Press("clock");
    // Leaves the payment open: the hotel is not there yet, but the money may still come.
    shop.Tap("laterButton");
    EXPECT_EQ(CountTiles(shop), 0);
    EXPECT_FALSE(sales.IsForSale("clock"));
    EXPECT_FALSE(sales.IsForSale("map")) << "it is the same hotel";
    // Chance decides whether the train carries CoralPalace, so the test asks first and expects the
    // opposite: with that hotel on board it is not for sale, without it it is.
    const bool isOnTrain =
        shop.Get<OffersController>().Reward(*shop.Get<OffersController>().GetOfferById("train")).GetItemAmount("CoralPalace");
    EXPECT_NE(shop.Get<GroupSalePremiumHotelOfferFacade>().IsForSale("train"), isOnTrain);
    // Plenty of keys, so that a lack of them cannot be why the button does not answer.
    shop.Get<WalletController>().Payroll({{ItemIds::BonusHotelKey, 100}}, {"test"});
    shop.Get<WindowManager>().ShowWindow<HotelMapOpenHotelWindow>("map", std::string("CoralPalace"));
    shop.Run(1);
    EXPECT_FALSE(TapByName(shop.Get<Scenes>().Stage(), "openHotelButton")) << "nor for keys";
    // Long enough for the open payment to arrive. It brings the hotel, closes the window that
    // would have opened it for keys, and ends both sales.
    shop.Run(12);
    EXPECT_TRUE(Owns(shop, "CoralPalace"));
    EXPECT_FALSE(shop.Get<WindowManager>().TryGetOpenedWindow<HotelMapOpenHotelWindow>());
    EXPECT_TRUE(sales.ActiveOffers().empty());
}

/// Without a word about them they go on.
TEST_F(HotelOffersTest, EndWhenTheyAreSwitchedOffAndMayComeAgain) {
    TestShop shop;
    shop.Run(1.5);
    ASSERT_TRUE(shop.Get<BonusHotelSaleOfferFacade>().FindActive("clock"));
    // Answers every setting that is asked for with the same text, so whichever key the facade
    // uses, it is switched off.
    struct Off : RemoteSettingsProvider {
        Task<std::string> GetStringAsync(std::string) override { co_return R"({"Enabled": false})"; }
    } settings;
    {
        // A second facade on the same save stands for the next start of the game; it gets the
        // provider from this inner container. The answer comes a little later, so the offers still
        // stand at first and are gone after one step.
        Container later;
        later.Single(settings).As<IRemoteSettingsProvider>();
        BonusHotelSaleOfferFacade nextStart;
        EXPECT_FALSE(nextStart.ActiveOffers().empty());
        shop.Run(0.05);
        nextStart.Step();
        EXPECT_TRUE(nextStart.ActiveOffers().empty());
    }
    // The shop's own facade was not switched off and begins the sale again. Being switched off
    // does not use a schedule up, unlike running out of time in the first test.
    shop.Run(1.5);
    EXPECT_TRUE(shop.Get<BonusHotelSaleOfferFacade>().FindActive("clock"));
}

/// The player presses, the time runs out while the store asks, and the game is killed.
TEST_F(HotelOffersTest, PayTheHotelsThatWereShownHoweverLateTheMoneyComes) {
    // Kept outside the first shop, to be compared with what the later ones pay.
    CashData shown;
    {
        TestShop shop;
        shop.Run(1.5);
        shown = shop.Get<OffersController>().Reward(*shop.Get<OffersController>().GetOfferById("train"));
        EXPECT_EQ(shown.ItemsCount(), 2) << "no hotel comes twice";
        // Asking again must not draw again, or the player would see other hotels than he pays for.
        EXPECT_EQ(shown, shop.Get<OffersController>().Reward(*shop.Get<OffersController>().GetOfferById("train")));
        shop.Press("train");
        // Eleven hours are past the ten of the train, so without the open payment it would have
        // ended here.
        shop.Get<TimeController>().DebugMove(TimeSpan::FromHours(11));
        shop.Run(2);
        EXPECT_TRUE(shop.Get<GroupSalePremiumHotelOfferFacade>().FindActive("train")) << "it waits for the payment";
        shop.Tap("laterButton");
        EXPECT_EQ(CountHotels(shop), 0);
    }
    // The first turn receives the payment that the closed shop left open. The second shows that
    // the payment is not made again: still two hotels and one purchase.
    for (int start = 0; start < 2; ++start) {
        TestShop shop;
        shop.Run(12);
        EXPECT_EQ(CountHotels(shop), 2);
        for (const auto& [hotel, amount] : shown.Items()) EXPECT_TRUE(Owns(shop, hotel)) << hotel;
        EXPECT_EQ(shop.Purchases().count, 1);
        EXPECT_FALSE(shop.Get<GroupSalePremiumHotelOfferFacade>().FindActive("train"));
    }
}

TEST_F(HotelOffersTest, ReplaceADrawnHotelThatThePlayerGotElsewhere) {
    TestShop shop;
    shop.Run(1.5);
    auto& offers = shop.Get<OffersController>();
    const CashData before = offers.Reward(*offers.GetOfferById("train"));
    // The train has two lots with different hotels, so there is a second item to take.
    const std::string first = before.Items().begin()->key, second = (before.Items().begin() + 1)->key;
    Give(shop, first);
    const CashData after = offers.Reward(*offers.GetOfferById("train"));
    EXPECT_EQ(after.GetItemAmount(first), 0);
    EXPECT_EQ(after.GetItemAmount(second), 1) << "what is still to be had stays";
    // Two of these may be owned already, which does no harm. With all three in the wallet neither
    // the train nor the boat has anything to give.
    for (const char* hotel : {"CoralPalace", "Stardust", "MapleManor"}) Give(shop, hotel);
    shop.Run(2.5);
    EXPECT_TRUE(shop.Get<GroupSalePremiumHotelOfferFacade>().ActiveOffers().empty()) << "nothing is left to sell";
}

TEST_F(HotelOffersTest, ForCrystalsEndAtOnceAndLeaveTheOthersAlone) {
    TestShop shop;
    shop.Run(1.5);
    // One crystal is the exact price of the boat.
    Give(shop, ItemIds::Crystals);
    auto& offers = shop.Get<OffersController>();
    const CashData train = offers.Reward(*offers.GetOfferById("train"));
    // There is no Run after this, so the hotel must be paid and the offer ended within the press
    // itself.
    shop.Press("boat");
    EXPECT_EQ(CountHotels(shop), 1);
    EXPECT_FALSE(shop.Get<GroupSalePremiumHotelOfferFacade>().FindActive("boat"));
    // The boat takes one of three hotels. If it was one of the train's two, that one is replaced
    // and one stays; if it was the third, both stay. So the count is 1 or 2, and 0 would mean that
    // the train was drawn anew.
    int kept = 0;
    const CashData now = offers.Reward(*offers.GetOfferById("train"));
    for (const auto& [hotel, amount] : now.Items()) kept += train.GetItemAmount(hotel);
    EXPECT_GE(kept, 1);
}

struct FurnitureTest : testing::Test {
    static HotelOpenOfferDataSet Furniture() {
        HotelOpenOfferDataSet data;
        HotelOpenOfferScheduleData& schedule = data.offerSchedules.emplace_back();
        // A duration of 0 means no end here, not an end at once: the first test expects
        // DateTime::Max. The cast fills the base part, and the hotel is named below.
        static_cast<HotelOfferScheduleData&>(schedule) =
            Sells("beds", 0, {{.lotId = "all", .reward = {{ItemIds::HotelOpenOfferUpgrades, 5}}}}, Priced("beds", 3));
        schedule.targetBranch = "Core";
        schedule.targetLevelId = {0, 1, 0};
        for (const char* upgrade : {"Reception", "Room", "JuiceBar"}) data.hotelUpgrades.push_back({upgrade, "Core", {0, 1, 0}});
        return data;
    }
    static ProgressStrategy& Core(TestShop& shop) { return *shop.Get<ProgressControllerFacade>()["Core"]; }
    // Looks at the first tier in the hotel that the offer furnishes. The upgrade must have an
    // entry in the save, as the result of At is used unchecked.
    static UpgradeTierState Tier(TestShop& shop, const char* upgrade) {
        return UpgradeShop::GetTierState(Core(shop).GetUpgrades(0, 1)->At(upgrade), 1);
    }
    GivenData<HotelOpenOfferDataSet> data{Furniture()};
    GivenDates<HotelOffersScheduleSet> dates{"", TimeSpan(), 0};
};

TEST_F(FurnitureTest, BringsWhatIsMissingAlsoWhenThePlayerHasMovedOn) {
    TestShop shop;
    auto& offers = shop.Get<HotelOpenOfferFacade>();
    shop.Run(1.5);
    EXPECT_TRUE(offers.ActiveOffers().empty()) << "he is in another hotel";
    // Two levels past the offer's {0, 1, 0}: it begins from that level on, not just at it.
    Core(shop).DebugSetLevel({0, 1, 2});
    shop.Run(1.5);
    ASSERT_TRUE(offers.CurrentHotelActiveOffer());
    EXPECT_EQ(offers.CurrentHotelActiveOffer()->End, DateTime::Max);
    Core(shop).GetUpgrades(0, 1)->OrNew("Room").packed = 1;   // bought, and not unpacked yet
    EXPECT_FALSE(offers.IsBrought("Room"));
    EXPECT_TRUE(offers.IsBrought("JuiceBar"));

    shop.Press("beds_beds");
    // The player leaves while the purchase is under way. The offer is no longer the current one,
    // but what it brings must still go to hotel (0, 1) and not to where he stands.
    Core(shop).SetCurrentLocation(0, 0);
    EXPECT_FALSE(offers.CurrentHotelActiveOffer());
    shop.Tap("buyButton");
    for (const char* upgrade : {"Reception", "Room", "JuiceBar"}) EXPECT_EQ(Tier(shop, upgrade), UpgradeTierState::OnItsWay) << upgrade;
    // Room had one packed before the purchase. A 2 here would mean that the offer paid no heed to
    // what was there.
    EXPECT_EQ(Core(shop).GetUpgrades(0, 1)->At("Room").packed, 1) << "it is not brought twice";
    EXPECT_TRUE(offers.ActiveOffers().empty());
}

TEST_F(FurnitureTest, IsNotSoldForCoinsWhileItsPaymentIsOnItsWay) {
    TestShop shop;
    Core(shop).DebugSetLevel({0, 1, 2});
    shop.Run(1.5);
    // The coins go to the hotel on Core where he plays, and are plenty, so that a refusal below
    // cannot come from an empty purse.
    shop.Get<WalletController>().Payroll({{ItemIds::Coins, 10'000}}, {"test"}, {.branch = "Core", .currentHotel = true});
    auto& upgrades = shop.Get<UpgradesController>();
    shop.Press("beds_beds");
    // Refused as soon as the purchase has begun; otherwise he could pay coins for what the store
    // is about to bring.
    EXPECT_FALSE(upgrades.RaiseTier("Room"));
    shop.Tap("HideButton");
    EXPECT_TRUE(upgrades.RaiseTier("Room")) << "he has not bought them";
    // The second time the payment stays open instead of being dropped. Reception is asked for now,
    // because Room has been raised in the meantime.
    shop.Press("beds_beds");
    shop.Tap("laterButton");
    EXPECT_FALSE(upgrades.RaiseTier("Reception"));
    shop.Run(12);
    EXPECT_EQ(Tier(shop, "Reception"), UpgradeTierState::OnItsWay);
}

TEST_F(FurnitureTest, ComesAlsoIntoASaveThatIsNotSoFar) {
    // The offer begins at level 4 and its upgrades at level 3, while the save has not come to that
    // hotel. The reward is paid straight into the wallet, without an offer that runs, and must
    // still find its place.
    HotelOpenOfferDataSet later = Furniture();
    later.offerSchedules[0].targetLevelId.level = 4;
    for (HotelOpenOfferUpgradeData& each : later.hotelUpgrades) each.targetLevelId.level = 3;
    // Stands before the shop, so that the shop starts with this data and not with the fixture's.
    GivenData<HotelOpenOfferDataSet> given(later);
    TestShop shop;
    shop.Get<WalletController>().Payroll(shop.Get<OffersController>().GetOfferById("beds_beds")->DefaultReward, {"test"});
    for (const char* upgrade : {"Reception", "Room", "JuiceBar"}) EXPECT_EQ(Tier(shop, upgrade), UpgradeTierState::OnItsWay) << upgrade;
}

TEST_F(FurnitureTest, IsOverWhenNothingIsMissing) {
    TestShop shop;
    Core(shop).DebugSetLevel({0, 1, 0});
    shop.Run(1.5);
    auto& offers = shop.Get<HotelOpenOfferFacade>();
    ASSERT_TRUE(offers.CurrentHotelActiveOffer());
    // Sets the tiers in the save directly, past any purchase, so the offer has to notice by itself
    // that nothing is missing.
    for (const char* upgrade : {"Reception", "Room", "JuiceBar"}) Core(shop).GetUpgrades(0, 1)->OrNew(upgrade).tier = 1;
    shop.Run(2.5);
    EXPECT_TRUE(offers.ActiveOffers().empty());
    // Room is missing again, but the offer counts as having been there and does not return.
    Core(shop).GetUpgrades(0, 1)->At("Room").tier = 0;
    shop.Run(1.5);
    EXPECT_TRUE(offers.ActiveOffers().empty()) << "it comes once";
}

struct FurnitureInLobby : StartedGame {
    bool Reminds() { return scenes.Stage().FindNode("journalSummoner")->FindNode("notifier")->IsActive(); }
};

/// Who closes the offer that came by itself finds it again in the journal.
TEST_F(FurnitureInLobby, FliesIntoTheJournalAndRemindsOfItself) {
    // Keeps the lobby from opening windows by itself, so that the one below is opened by the test
    // and at a known moment.
    ActivityBlocker alone("test");
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 0});
    auto& offers = game.Get<HotelOpenOfferFacade>();
    Frames(2);
    ASSERT_TRUE(offers.CurrentHotelActiveOffer());
    EXPECT_FALSE(Reminds());
    const std::string id = offers.CurrentHotelActiveOffer()->ScheduleId;
    // The same arguments with which the lobby step opens it. The reminder is expected after this
    // window is closed, not as soon as the offer runs.
    game.Get<WindowManager>().ShowWindow<HotelOpenOfferWindow>("lobby", id, std::string("auto_show"));
    Frames(2);
    EXPECT_TRUE(TapByName(scenes.Stage(), "CloseButton"));
    Frames(2);
    EXPECT_TRUE(game.Get<WindowManager>().IsFree());
    EXPECT_TRUE(Reminds());
    EXPECT_TRUE(TapByName(scenes.Stage(), "journalButton"));
    Frames(1);
    // Opening the journal is enough to put the reminder out; nothing has to be bought.
    EXPECT_FALSE(Reminds());
}

/// What counts most gives the colour.
TEST_F(FurnitureInLobby, ColoursTheJournalsRows) {
    ActivityBlocker alone("test");
    ProgressStrategy& core = *game.Get<ProgressControllerFacade>()["Core"];
    core.DebugSetLevel({0, 1, 0});
    Frames(2);
    // The offer's data names JuiceBar too, but owning it must weigh more than being part of the
    // offer.
    core.GetUpgrades(0, 1)->OrNew("JuiceBar").tier = 1;
    // The second argument selects Reception. The offer brings it as well, so its row shows that
    // the selection goes before the offer's colour.
    game.Get<WindowManager>().ShowWindow<JournalWindow>("test", std::string("Reception"));
    Frames(2);
    const auto skinOf = [this](const char* upgrade) {
        return game.Get<WindowManager>().CurrentWindow()->node->FindNode(upgrade)->box.skin;
    };
    EXPECT_EQ(skinOf("Reception"), "gold") << "it is selected";
    EXPECT_EQ(skinOf("Room"), "lilac") << "the offer brings it, and it earns stars";
    EXPECT_EQ(skinOf("JuiceBar"), "mint") << "it is there already";
}

}
}
