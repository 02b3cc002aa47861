/*
 * Tests how codes from outside turn into gifts and how these are taken. The fixture's tests feed
 * JSON or link parameters to BonusesController, read the result through GetBonuses, take it with
 * GainBonus or note it with DeferredShow, and then look at the wallet, the saved state or the
 * platform's file. The last test goes round the controller and asks a CommonBonusProvider
 * directly, with a table of codes made on the spot.
 */
#include "core/IStateProvider.h"
#include "engine/Format.h"
#include "engine/file/Base64.h"
#include "engine/file/File.h"
#include "messages/BonusState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/BonusesWindowController.h"
#include "platform/bonuses/BonusesController.h"
#include "platform/bonuses/BonusesDataSet.h"
#include "shop/OffersController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowSample.h"

using namespace velmora;

namespace {

// The immortality amount is in seconds, so 3600 is one hour. The second sample has fewer items and
// neither title nor body.
const WindowSample<BonusesWindowController> gift("gift", BonusesWindowModel{.Items = {{ItemIds::Coins, 200},
                                                                                      {ItemIds::Crystals, 25},
                                                                                      {"SuperStaffBooster", 2},
                                                                                      {"RocketTokens", 3},
                                                                                      {"ImmortalityBuff", 3600}},
                                                                            .Title = "Bonuses/BonusesWindow/TitleBlogger",
                                                                            .Body = "Bonuses/BonusesWindow/TextBodyBlogger"}),
    few("few", BonusesWindowModel{.Items = {{ItemIds::Coins, 200}, {ItemIds::Crystals, 25}, {"ImmortalityBuff", 3600}}});

struct Gifts : StartedGame {
    int Crystals() { return wallet.GetItemCount(ItemIds::Crystals); }
    // GetBonuses groups the gifts by window; they are joined here into one list, so that a test
    // can count them whatever window they share.
    std::vector<RewardingBonus> Waiting(bool deferred = false) {
        std::vector<RewardingBonus> all;
        for (const auto& [window, gifts] : bonuses.GetBonuses(deferred)) all.insert(all.end(), gifts.begin(), gifts.end());
        return all;
    }
    BonusesController& bonuses = game.Get<BonusesController>();
    WalletController& wallet = game.Get<WalletController>();
};

}

TEST_F(Gifts, ArePaidOnceHoweverOftenThePlatformSendsThem) {
    // A withdrawal names in cnt the key of the gift it takes back, here "late". Two gifts are left
    // waiting, yet the wallet grows by the 7 of "good" alone: an amount of -9 must not take
    // crystals away.
    const std::string sent = R"({"Bonuses": {"good": {"code": "I=Crystal", "cnt": "7"}, "broken": {"code": "I=", "cnt": "5"},
                                 "thief": {"code": "I=Crystal", "cnt": "-9"}, "late": {"code": "I=Crystal", "cnt": "1"},
                                 "withdrawal": {"code": "delete", "cnt": "late"}}})";
    // ParsePelkJson gets only the text, so the same text is put into the file where the test later
    // looks for what is left.
    WriteWhole(folder / "server_data.json", sent);
    const int before = Crystals();
    bonuses.ParsePelkJson(sent);
    const std::vector<RewardingBonus> gifts = Waiting();
    ASSERT_EQ(gifts.size(), 2);
    bonuses.GainBonus(gifts);
    // The same list is handed in twice, yet the sum must grow by 7 and not by 14.
    bonuses.GainBonus(gifts);
    EXPECT_EQ(Crystals(), before + 7);
    Frames(1);
    const JsonDocument rest(ReadWhole(folder / "server_data.json").value_or(""));
    EXPECT_FALSE(rest.Root()["Bonuses"]["good"]) << "the platform knows that it has arrived";
    // An entry whose code names no item is left in the file, with its count.
    EXPECT_EQ(rest.Root()["Bonuses"]["broken"]["cnt"].GetText(), "5");

    bonuses.ParsePelkJson(sent);
    EXPECT_TRUE(Waiting().empty()) << "it did not hear so";
    // A gift already taken stays taken, even when it comes again together with its own withdrawal.
    bonuses.ParsePelkJson(R"({"Bonuses": {"withdrawal": {"code": "delete", "cnt": "good"}, "good": {"code": "I=Crystal", "cnt": "7"}}})");
    EXPECT_TRUE(Waiting().empty()) << "too late withdrawn";
    // Once a message names none of the gifts any more, their records leave the saved state too.
    bonuses.ParsePelkJson(R"({"Bonuses": {}})");
    EXPECT_TRUE(game.Get<IStateProvider>().State().bonuses->bonusesInfos.empty());
}

TEST_F(Gifts, ThatAreStillLockedAreAnnouncedOnce) {
    bonuses.ParsePelkJson(R"({"Bonuses": {"later": {"code": "blogger", "object_id": "1"}}})");
    EXPECT_TRUE(Waiting().empty());
    ASSERT_EQ(Waiting(true).size(), 1);
    bonuses.DeferredShow(Waiting(true));
    EXPECT_TRUE(Waiting(true).empty());
    game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 5});
    // Announcing the gift has not used it up: with the level reached, it waits among the direct
    // ones.
    ASSERT_EQ(Waiting().size(), 1);
    EXPECT_EQ(Waiting()[0].Cash, (CashData{{ItemIds::Crystals, 20}, {"RocketBooster", 1}, {"DjinnTonicBooster", 1}}));
}

TEST_F(Gifts, OfTheLinkThatBroughtThePlayerComeWithTheFirstStart) {
    OrderedMap<std::string, std::string> link{
        {"is_first_launch", "true"}, {"install_time", "today"}, {"deep_link_value", ToBase64(R"({"code": "blogger", "object_id": "0"})")}};
    // The same link is read at three starts. The comparison start == 0 counts as 1 in the first
    // round and as 0 after it, so one gift is expected and then none.
    for (int start = 0; start < 3; ++start) {
        bonuses.ParseAttributionBonus(link);
        EXPECT_EQ(Waiting().size(), start == 0);
        bonuses.GainBonus(Waiting());
    }
    // Without an install time, the same link must not pass for a new one.
    link["install_time"] = "";
    bonuses.ParseAttributionBonus(link);
    EXPECT_TRUE(Waiting().empty());
}

TEST_F(Gifts, GiveWhatTheirCodeStandsFor) {
    const std::string handful = "CrystalsHandful";
    CashData restored = game.Get<OffersController>().Reward(*game.Get<OffersController>().GetOfferById(handful));
    // An offer without a reward would let its case below pass without proving anything.
    ASSERT_FALSE(restored.IsEmpty());
    restored.CashId.clear();
    // A count from outside is capped, so 200000 gives 100000 crystals, while 200000 written in the
    // table is paid in full. "20 pieces" is no number and gives nothing, " +2 " gives 2, and a
    // count of -1 gives nothing. Buffs go from minutes to seconds: 30 becomes 1800. Coins belong
    // to the hotel of the level; if that level is unknown, CoinRegion decides, and with neither
    // there are no coins.
    const struct {
        BonusesData data;
        int count;
        CashData expected;
    } cases[] = {
        {{.Crystal = "cnt"}, 200000, {{ItemIds::Crystals, 100000}}},
        {{.Crystal = "200000"}, 1, {{ItemIds::Crystals, 200000}}},
        {{.Crystal = "20 pieces", .boosters = {{BoosterName::Rocket, " +2 "}, {BoosterName::SuperStaff, "cnt"}}}, -1, {{"RocketBooster", 2}}},
        {{.buffs = {{BuffName::Immortality, "30"}, {BuffName::InstantDelivery, "cnt"}}}, 5, {{"ImmortalityBuff", 1800}, {"InstantDeliveryBuff", 300}}},
        {{.SetNotLessLevel = "0-1-015", .Coin = "cnt"}, 500, {{"Branch[Core]_Hotel[Regrata]_Coin-2", 500}}},
        {{.SetNotLessLevel = "0-99-001", .Coin = "9", .CoinRegion = 0}, 1, {{"Coin0", 9}}},
        {{.Coin = "9"}, 1, {}},
        {{.OfferId = handful}, 1, restored},
        {{.OfferId = "unheard of"}, 1, {}},
    };
    BonusesDataSet known;
    for (const auto& one : cases) {
        known.data.push_back(one.data);
        // The number is the index of the case: the first code is "gift/0", which the state below
        // asks for with code "gift" and objectId 0.
        known.data.back().Code = Format("gift/{0}", known.data.size() - 1);
    }
    ApplicationConfig<BonusesDataSet> config(known);
    Container doubles;
    doubles.Single(config);
    CommonBonusProvider provider;
    for (int i = 0; i < int(known.data.size()); ++i) {
        BonusState state;
        state.code = "gift";
        state.objectId = i;
        state.cnt = cases[i].count;
        const RewardingBonus bonus = provider.GetRewardingBonus(state);
        EXPECT_EQ(bonus.Cash, cases[i].expected) << i;
        // This holds for the unknown offer as well, though it yields no cash.
        EXPECT_EQ(bonus.OfferRestored, !cases[i].data.OfferId.empty());
    }
}
