#include "core/IStateProvider.h"
#include "engine/file/Base64.h"
#include "engine/file/File.h"
#include "messages/BonusState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/BonusesWindowController.h"
#include "platform/bonuses/BonusesController.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowSample.h"

using namespace velmora;

namespace {

const WindowSample<BonusesWindowController> gift("gift", BonusesWindowModel{.Items = {{ItemIds::Coins, 200},
                                                                                      {ItemIds::Crystals, 25},
                                                                                      {"SuperStaffBooster", 2},
                                                                                      {"RocketTokens", 3},
                                                                                      {"ImmortalityBuff", 3600}},
                                                                            .Title = "Bonuses/BonusesWindow/TitleBlogger",
                                                                            .Body = "Bonuses/BonusesWindow/TextBodyBlogger"});

struct Gifts : StartedGame {
    int Crystals() { return wallet.GetItemCount(ItemIds::Crystals); }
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
    const std::string sent = R"({"Bonuses": {"good": {"code": "I=Crystal", "cnt": "7"}, "broken": {"code": "I=", "cnt": "5"},
                                 "thief": {"code": "I=Crystal", "cnt": "-9"}, "late": {"code": "I=Crystal", "cnt": "1"},
                                 "withdrawal": {"code": "delete", "cnt": "late"}}})";
    WriteWhole(folder / "server_data.json", sent);
    const int before = Crystals();
    bonuses.ParsePelkJson(sent);
    const std::vector<RewardingBonus> gifts = Waiting();
    ASSERT_EQ(gifts.size(), 2);
    bonuses.GainBonus(gifts);
    bonuses.GainBonus(gifts);
    EXPECT_EQ(Crystals(), before + 7);
    Frames(1);
    const JsonDocument rest(ReadWhole(folder / "server_data.json").value_or(""));
    EXPECT_FALSE(rest.Root()["Bonuses"]["good"]) << "the platform knows that it has arrived";
    EXPECT_EQ(rest.Root()["Bonuses"]["broken"]["cnt"].GetText(), "5");

    bonuses.ParsePelkJson(sent);
    EXPECT_TRUE(Waiting().empty()) << "it did not hear so";
    bonuses.ParsePelkJson(R"({"Bonuses": {"withdrawal": {"code": "delete", "cnt": "good"}, "good": {"code": "I=Crystal", "cnt": "7"}}})");
    EXPECT_TRUE(Waiting().empty()) << "too late withdrawn";
    bonuses.ParsePelkJson(R"({"Bonuses": {}})");
    EXPECT_TRUE(game.Get<IStateProvider>().State().bonuses->bonusesInfos.empty());
}

TEST_F(Gifts, ThatAreStillLockedAreAnnouncedOnce) {
    bonuses.ParsePelkJson(R"({"Bonuses": {"later": {"code": "blogger", "object_id": "1"}}})");
    EXPECT_TRUE(Waiting().empty());
    ASSERT_EQ(Waiting(true).size(), 1);
    bonuses.DeferredShow(Waiting(true));
    EXPECT_TRUE(Waiting(true).empty());
    game.Get<IProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 5});
    ASSERT_EQ(Waiting().size(), 1);
    EXPECT_EQ(Waiting()[0].Cash, (CashData{{ItemIds::Crystals, 20}, {"RocketBooster", 1}, {"DjinnTonicBooster", 1}}));
}

TEST_F(Gifts, OfTheLinkThatBroughtThePlayerComeWithTheFirstStart) {
    OrderedMap<std::string, std::string> link{
        {"is_first_launch", "true"}, {"install_time", "today"}, {"deep_link_value", ToBase64(R"({"code": "blogger", "object_id": "0"})")}};
    for (int start = 0; start < 3; ++start) {
        bonuses.ParseAttributionBonus(link);
        EXPECT_EQ(Waiting().size(), start == 0);
        bonuses.GainBonus(Waiting());
    }
    link["install_time"] = "";
    bonuses.ParseAttributionBonus(link);
    EXPECT_TRUE(Waiting().empty());
}
