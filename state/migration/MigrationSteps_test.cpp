/*
 * Runs saved states through the migration and compares what comes out. The first test writes parts
 * of a state as JSON, gives them an old version and looks for a piece of JSON in the result, so
 * that several steps are tried together in their real order. The second calls BoosterStateMigrator
 * directly, for players at different levels.
 */
#include "engine/Format.h"
#include "messages/BoosterName.h"
#include "messages/BoosterState.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/WalletState.h"
#include "state/migration/BoosterStateMigrator.h"
#include "state/migration/StateMigrator.h"
#include "state/progress/LevelIdUtils.h"
#include <gtest/gtest.h>

namespace velmora {

/// What the parts of a saved state become, beside all that stays.
static std::string Migrated(int version, std::string_view parts, std::string_view shown) {
    PlayerState state;
    state.MergeFromJson(parts);
    // Set after the JSON is read, so that the case alone decides the version and with it which
    // steps run.
    state.stateVersion = version;
    // Every step from that version on runs, not just the one a case is about. Parts that other
    // steps add are why only a piece of the result is compared.
    EXPECT_TRUE(StateMigrator::Migrate(state));
    const std::string all = state.ToJson();
    // Gives back the expected piece when it is found, so the comparison holds. Otherwise the whole
    // state comes back, and the failed check prints what the migration really made.
    return all.find(shown) == all.npos ? all : std::string(shown);
}

// A step runs if its number is the state's version or higher. The balance at version 42 moves to
// the wallet, while the same balance at 43 stays, because Wallet has the number 42.
TEST(MigrationSteps, MoveEachPartOnceAndForGood) {
    // The case at 54 goes through several expedition steps in a row: the shipwreck gets its start
    // time, both saves are queued by time, the resources get names and Current gets its adData.
    // The shipwreck comes second in the input but first in the Queue, as 1679032800000 is less
    // than 1682899200000. Resource 86 lies past the last name, so no locationResource appears for
    // it.
    const struct {
        int version;
        // The expected piece must match ToJson to the letter, including the order of fields.
        // Fields at their default are left out, enums appear by name and 64-bit numbers stand in
        // quotes.
        std::string_view before, after;
    } cases[] = {
        {42, R"({"progress": {"regions": [{"coins": 100}, {}, {"coins": 250}]}, "balance": {"cryst": 40},
                 "boosters": {"boosterStates": {"5": {"name": 5, "count": 2}}}, "buffs": {"buffStates": {"1": {"name": 1}}},
                 "wardrobe": {"customItems": {"hat": {"itemId": "hat"}}}, "profile": {"boughtAvatars": ["cat"]},
                 "holidaysEvents": {"holidays": {"xmas": {"currencies": {"TreeToys": {"earnedValue": 5, "totalEarned": 9}, "Nuts": {}}}}}})",
         R"("wallet":{"coins":{"0":100,"1":0,"2":250},"currencies":{"0":{"value":40,"totalEarnedValue":40},)"
         R"("1":{"name":"CURRENCY_NAME_TREE_TOYS","value":5,"totalEarnedValue":9}},)"
         R"("boosters":{"5":{"name":"BOOSTER_NAME_ROCKET","count":2}},"buffs":{"1":{"name":"BUFF_NAME_IMMORTALITY"}},)"
         R"("wardrobeItems":{"hat":{"itemId":"hat"}},"avatarItems":["cat"]})"},
        {42, R"({"chest": {"currentRewardInfo": {"oldRewardContent": {"items": {"Coin": 10, "Coin-1": 3, "Crystal": 2}}}}})",
         R"("items":{"Coin-1":10,"CrystalCurrency":2})"},
        {43, R"({"balance": {"cryst": 40}})", R"("balance":{"cryst":40})"},   // it has been through that
        {52, R"({"worldCruise": {"EventDates": [{"Blocks": {"3": {"Flags": {"world_cruise_starting_tutor": true, "other": true}}}}]}})",
         R"(,"Flags":{"world_cruise_starting_tutor":true}})"},
        {52, R"({"worldCruise": {"EventDates": [{"Blocks": {"3": {"Flags": {"IsShownLobbyWidget": true}}}}], "Flags": {"other": false}}})",
         R"(,"Flags":{"other":false}})"},
        {54,
         R"({"expedition": {"EventId": "second", "flags": {"Hint)"
         "\u0421"
         R"(utDownBushCutscene": true}, "expeditions": {
                    "second": {"EventId": "second", "EventStartDate": {"epochTimestamp": "1682899200000"},
                               "warehouseData": {"resources": [{"resource": 23}, {"resource": 85}, {"resource": 86}]}},
                    "event1_shipwreck": {"EventId": "event1_shipwreck", "StartNotified": true}}}})",
         R"("expedition":{"flags":{"HintCutDownBushCutscene":true},"EventId":"second","Current":{"warehouseData":{"resources":)"
         R"([{"resource":23,"locationResource":"Crystal"},{"resource":85,"locationResource":"aerial"},{"resource":86}]},)"
         R"("EventId":"second","EventStartDate":{"epochTimestamp":"1682899200000"},"adData":{}},)"
         R"("Queue":[{"EventId":"event1_shipwreck","StartNotified":true,"EventStartDate":{"epochTimestamp":"1679032800000"}},)"
         R"({"EventId":"second","EventStartDate":{"epochTimestamp":"1682899200000"}}]})"},
        {64, R"({"bonusHotelData": {"isUnlock": true, "unlockedHotels": ["exp_001_Holland_2"]},
                 "offers": {"expressOffer": {"expressOffers": {"0-0-000": {"offerPrefixId": "a"}, "1-0-000": {}}}}})",
         R"("bonusExpressOffers":{"0-0-000":{"levelId":"0-0-000","offerId":"qzr_bonus_express_id_0_0","purchased":true,"offerPrefixId":"a"}})"},
        {67, R"({"expedition": {"Current": {"EventId": "expedition_new_christmas", "battlePass": {}}, "flags": {"a": true},
                                "Queue": [{"EventId": "expedition_new_christmas"}, {"EventId": "other"}]}})",
         R"("expedition":{"Queue":[{"EventId":"other"}]})"},
        {67, R"({"expedition": {"Current": {"EventId": "expedition_new_christmas", "battlePass": {"expeditionId": "x"}}}})",
         R"("expedition":{"Current":{"EventId":"expedition_new_christmas","battlePass":{"expeditionId":"x"}}})"},
        {72, R"({"expedition": {"wallet": {"ExpeditionEnergy": 7, "ExpeditionBattlePassToken": 12, "ExpeditionBattlePassTicket": 1}}})",
         R"("expeditionSupportOfferState":{"owed":{"ExpeditionBattlePassToken":12,"ExpeditionBattlePassTicket":1}})"},
    };
    // The version is printed with a failure to tell which case it was, though some cases share
    // one.
    for (const auto& c : cases) EXPECT_EQ(Migrated(c.version, c.before, c.after), c.after) << c.version;
}

// Each level is chosen to sit on or just past a lesson's own level. At {0, 0, 6} only objective 2
// counts, since its lesson is at {0, 0, 5}; those of SuperStaff and the hotel chooser are at {0,
// 0, 6} itself and need {0, 0, 7}.
TEST(MigrationSteps, LessonsOfBoostersCountAsShownToWhoIsPastTheirLevel) {
    const struct {
        LevelId level;
        // Names of marked boosters, then "map" for the hotel chooser, then the objectives, each
        // followed by a space.
        std::string_view shown;
    } cases[] = {{{0, 0, 5}, ""},
                 {{0, 0, 6}, "2 "},
                 {{0, 0, 7}, "SuperStaff map 2 "},
                 {{0, 1, 0}, "SuperStaff Rocket map 2 3 "},
                 {{0, 1, 6}, "SuperStaff DoubleIncome Rocket map 2 3 "}};
    for (const auto& c : cases) {
        PlayerState state;
        // The wallet has only boosters 1, 2 and 5. The last two cases are also past the lessons of
        // SuperStation and DjinnTonic, which must not appear because the player doesn't own them.
        state.MergeFromJson(R"({"wallet": {"boosters": {"1": {"name": 1}, "2": {"name": 2}, "5": {"name": 5}}},
                                "progress": {"regionsMap": {"0": {"locations": [{}, {}]}}}})");
        // The level goes into the second location and the first stays empty, so a search that took
        // the first would fail here.
        state.progress->regionsMap.At(0).locations[1].levelId = LevelIdUtils::ConvertToLevelIdData(c.level);
        BoosterStateMigrator::BoostersAvailability(state);
        std::string shown;
        for (auto [id, booster] : state.wallet->boosters)
            if (booster.tutorShown) shown += Format("{0} ", booster.name);
        if (state.progress->hotelChooserTutorShown) shown += "map ";
        for (const auto& [objective, isShown] : state.progress->objectivesTutors) shown += Format("{0} ", objective);
        EXPECT_EQ(shown, c.shown) << c.level.ToString();
    }
}

}
