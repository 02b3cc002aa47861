/*
 * Feeds small documents of different versions through StateMigratorXML::Migrate and looks for
 * expected pieces in the JSON of the resulting state. A case passes through the steps for the
 * document, the tables that read it and the StateMigrator after them, so it tells the end of the
 * whole way rather than the result of one step. A second test takes the parsing of numbers and
 * dates by itself, on which those tables rely.
 */
#include "state/migration/StateMigratorXML.h"
#include "app/GameServices.h"
#include "core/files/EncryptionUtils.h"
#include "engine/Format.h"
#include "messages/PlayerState.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(StateMigratorXML, BringsEachPartToItsPlace) {
    // Must outlive the loop, since RestorePurchases asks the injected assets for the catalog.
    GameServices game;   // has the products of those days
    std::int32_t key = 0;
    // Sets key as well, so it has to run before the cases, which put both numbers into crystValue
    // and crystKey.
    const std::int32_t obscured = EncryptionUtils::GetExtraKeyEncryptedData(ObscuredInt(777, 5), key);
    // Version 0 shows how amounts add up: 2 purchases make 20 crystals, the removed progress
    // counts as level 0 and makes 10 more, and the last step adds 2, which is 32; level 30 makes
    // 600 coins. In version 1, 2 boxes and 1 box are still owed, and at 3 SuperStaff each that is
    // 9. The entry "gone" is no known ad and must vanish without costing its neighbour.
    const struct {
        int version;
        std::string before;
        std::vector<std::string_view> after;
    } cases[] = {
        // What the first versions made of them
        {0,
         R"(<purchases count="2"/><progress inner_level="30"/><balance coins="9" cryst="9"/>)",
         {R"("crystals":{"name":"crystals","value":32})", R"("coins":{"name":"coins","value":600})",
          R"("Rocket":{"name":"Rocket","value":5})", R"("currencies":{"0":{"value":50,"totalEarnedValue":50}})"}},
        {1,
         R"(<purchases><purchase name="helpers_box" count="3" compensated="1"/><purchase name="helpers_box" count="1"/></purchases>)",
         {R"("SuperStaff":{"name":"SuperStaff","value":9})", R"({"id":"helpers_box","compensated":3,)",
          R"({"id":"helpers_box","compensated":1,)"}},
        {6,
         R"(<progress><region><location/><location location="1" level="6"/></region></progress>)",
         {R"("SuperStaff":{"name":"SuperStaff","value":3})", R"("DoubleIncome":{"name":"DoubleIncome","value":3})"}},
        {8,
         R"(<chapter_chest><cash level="4"><booster name="SuperBellboy" value="2"/><coins>150</coins><rockettokens>1</rockettokens><x>y</x></cash></chapter_chest>)",
         {R"("currentRewardInfo":{"level":4,"oldRewardContent":{"items":{"SuperStaffBooster":2,"RocketTokens":1,"Coin-1":150}}})"}},
        {10, R"(<win_streak state="1" level_in_progress="True"><streak_start_level level="25"/></win_streak>)", {R"("winStreak":{})"}},
        {12,
         R"(<analytics enable_push="False"/><rate_us rater="True" version="1.7"/>)",
         {R"("rateUs":{"isRater":true,"lastVersion":"1.7"})", R"("voteUs":{"levelsPlayedSinceVoteOffered":15,"lastVersion":"1.7"})"}},
        {19, R"(<purchases count="0"/><progress level="12"/>)", {R"("offers":{"currentPlayerTier":1,)"}},
        {26,
         R"(<configs><configsMeta><configMeta type_key="AchievementsDataSet" link="Configs/AchievementsA" priority="2"/></configsMeta></configs>)",
         {R"("configsMetas":[{"typeKey":"AchievementsDataSet","baseMeta":{"link":"Configs/AchievementsA","priority":6}}])"}},
        // What they are today
        {31, Format(R"(<balance crystValue="{0}" crystKey="{1}"/>)", obscured, key), {R"("currencies":{"0":{"value":777,)"}},
        {31,
         R"(<advt watched_ads="7"><adtype name="bankads" count="2" start_time="1000" delta_time="5000"/><adtype name="gone"/></advt>)",
         {R"("adStates":{"9":{"name":"AD_TYPES_BANK_ADS","timer":{"delta":"5000","startTime":{"epochTimestamp":"1000000"}},"count":2}},"totalWatchedAds":7)"}},
        {31,
         R"(<buffs><buff name="Immortality" start_time="2026-05-20 08-30" delta_time="7200000"/></buffs>)",
         {R"("1":{"name":"BUFF_NAME_IMMORTALITY","timer":{"delta":"7200000","startTime":{"epochTimestamp":"1779265800000"}}})"}},
        {31,
         R"(<holidays><holiday name="xmas"><currencies><currency name="TreeToys" value="5" total_earned="9"/></currencies>
                <avail_upgrade_rewards>{"baseRewards": [3, 4]}</avail_upgrade_rewards></holiday></holidays>)",
         {R"("1":{"name":"CURRENCY_NAME_TREE_TOYS","value":5,"totalEarnedValue":9})", R"("availableUpgradeRewards":{"baseRewards":[3,4]})",
          R"("id":"xmas","active":true,"starterWindowShownAt":"-62135596800")"}},
        {31,
         R"(<win_streak state="1"><streak_start_level location="1" level="2"/><active_streak start_level="2">
                <level_rewards><cash level="5"><rocket>1</rocket></cash><cash level="3"><coins>20</coins></cash></level_rewards>
                <milestones><milestone level="4" orders="3"/></milestones></active_streak></win_streak>)",
         {R"("streakStartLevel":{"location":1,"level":2})", R"("prolongPrice":20,"prolongTime":30,"eventType":"Sports")",
          R"("levelRewards":[{"level":3,"reward":{"items":{"Coin-1":20}}},{"level":5,"reward":{"items":{"RocketBooster":1}}}])",
          R"("milestones":[{"level":4,"goldenOrdersCount":3}])"}},
        {31,
         R"(<achievements>{"WindowTutorFinished": true, "AchievementsProgress": [{"id": "a", "stage": 2, "counter": 4, "startDate": 5}]}</achievements>)",
         {R"("windowTutorFinished":true)",
          R"("a":{"id":"a","stage":2,"availableReward":{},"counter":4,"startDate":{"epochTimestamp":"5000"}})"}},
        {31,
         R"(<social facebookid="f" displayName="Mia"/>)",
         {R"("socialFacebook":{"currentUser":{"facebookId":"f","displayName":"Mia"}})"}},
    };
    for (const auto& c : cases) {
        const XmlDocument document = XmlUtils::LoadXmlDocumentFromText(Format(R"(<root version="{0}">{1}</root>)", c.version, c.before));
        // An ASSERT and not an EXPECT, because the next line dereferences it.
        ASSERT_TRUE(document) << c.before;
        const Shared<PlayerState> state = StateMigratorXML::Migrate(*document);
        ASSERT_TRUE(state) << c.before;
        const std::string all = state->ToJson();
        // The pieces are compared as text, so the order of the fields in the JSON and the absence
        // of spaces count.
        for (std::string_view part : c.after) EXPECT_NE(all.find(part), all.npos) << part << "\nis not in\n" << all.substr(0, 6000);
    }
}

TEST(StateMigratorXML, ReadsNumbersAndDatesAsTheyWereWritten) {
    // Spaces, a plus on either side, zero decimals and exponents are accepted; a comma is skipped
    // as a group mark, so "0,005" is 5.
    for (const char* five : {"5", " +5 ", "5.0", "0,005", "5+", "50e-1"}) EXPECT_EQ(XmlUtils::TryParse<int>(five), 5) << five;
    // Parentheses and a trailing minus both mean a negative number.
    for (const char* lessThanNothing : {"-5", "(5)", "5-"}) EXPECT_EQ(XmlUtils::TryParse<int>(lessThanNothing), -5) << lessThanNothing;
    // A fraction, a rest after the number or a value past the range of int gives nothing, not a
    // rounded or cut one: the low 32 bits of 4294967296 would be 0. The empty text must fail as
    // well, since a Row without a default depends on it.
    for (const char* none : {"", "-", "5.5", "5 6", "0x5", "nan", "4294967296", "()"}) EXPECT_FALSE(XmlUtils::TryParse<int>(none)) << none;
    // The dash between hours and minutes is how the saves write it, as in the buff above.
    EXPECT_EQ(XmlUtils::TryParse<DateTime>("2019-05-01 13-45"), DateTime(2019, 5, 1, 13, 45));
    // The day comes before the month here, and the year is not written.
    EXPECT_EQ(XmlUtils::TryParse<DateTime>("01/05 13:45"), DateTime(2026, 5, 1, 13, 45));
    EXPECT_FALSE(XmlUtils::TryParse<DateTime>("soon"));
}

}
