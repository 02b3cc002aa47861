/*
 * Plays a new game through a won level, a lost level, an upgrade and a purchase, then compares the
 * analytics events written to `analytics.txt` with a fixed list. The fixture switches the event
 * log on before the game is built, signs in, and moves the player between lobby and levels.
 * `Heard()` turns the raw log into the form of `written`, with changing values masked and the
 * services that got the same event gathered on one line. A second test checks how a level's place
 * in a branch is turned into running hotel and level numbers.
 */
#include "engine/Random.h"
#include "hotels/access/HotelAccessSaveProvider.h"
#include "level/session/PgsGameStatsReporter.h"
#include "level/upgrades/JournalWindow.h"
#include "platform/accounts/CloudAccounts.h"
#include "platform/cloud/FolderSaveServer.h"
#include "shop/purchases/PurchaseButton.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/PlayedLevel.h"
#include "tests/Player.h"
#include "ui/lobby/ActivityBlocker.h"
#include <regex>
#include <sstream>

namespace velmora {

/// Each event, and who hears it in these words.
static const std::string written = R"(
GameStarted {} to SocialNetwork
custom_GameStarted {} to Pelk
app_open {} to AdMediation
currencyEarned {"currencyType":"CrystalCurrency","amount":#} to GameServices
level_start {"attempt":"#","lose_condition":"","type":"gold","amount":"#","smart_balance_enabled":"False","dodoz_multiplier":"#","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to RemoteAnalytics Pelk Attribution AdMediation
level_win {"attempt":"#","timeleft":"#","goal_percent":"#","second_chance":"#","type":"gold","amount":"#","smart_balance_enabled":"False","is_early_completion":"True","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to RemoteAnalytics Pelk Attribution
level_win {"attempt":#,"timeleft":#,"goal_percent":#,"second_chance":#,"type":"gold","amount":#,"smart_balance_enabled":"False","is_early_completion":"True","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to SocialNetwork
level_complete {"attempt":"#","timeleft":"#","goal_percent":"#","second_chance":"#","type":"gold","amount":"#","smart_balance_enabled":"False","is_early_completion":"True","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to AdMediation
level_boosters {"result":"win","attempt":"#","wardrobe":"#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
level_orders {"fast_orders":"#","finish_double_fast":"#","start_double_fast":"#","medium_orders":"#","finish_double_medium":"#","start_double_medium":"#","slow_orders":"#","finish_double_slow":"#","start_double_slow":"#","expired_orders":"#","expired_double_oders":"#","result":"win","banished_guest":"#","attempt":"#","granprix_show":"1:#, 2:#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
level_scores {"result":"win","scores_gold":"#","scores_early_completion_gold":"#","scores_likes":"#","scores_smiles":"#","scores_matches":"#","scores_keys":"#","scores_fireworks":"#","scores_pearl":"#","attempt":"#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
currencyEarned {"currencyType":"Coin","amount":#} to GameServices
progressUpdate {"currentProgress":#} to GameServices
mainLevelCompleted {"levelNumber":#,"duration":#,"isWin":"True","attempt":#,"likesEarned":#,"smilesEarned":#,"feedbacksEarned":#,"matchesEarned":#,"goldEarned":#} to GameServices
currencyEarned {"currencyType":"Coin","amount":#} to GameServices
level_start {"attempt":"#","lose_condition":"expired","type":"gold","amount":"#","smart_balance_enabled":"True","dodoz_multiplier":"#","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to RemoteAnalytics Pelk Attribution AdMediation
level_lose {"attempt":"#","timeleft":"#","goal_percent":"#","second_chance":"#","type":"gold","amount":"#","smart_balance_enabled":"True","lose_condition":"expired","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to RemoteAnalytics Pelk Attribution
level_lose {"attempt":#,"timeleft":#,"goal_percent":#,"second_chance":#,"type":"gold","amount":#,"smart_balance_enabled":"True","lose_condition":"expired","tournament_name":"none",PROGRESS,PURSE,"hotel":"OldNewYork"} to SocialNetwork
level_boosters {"result":"lose","attempt":"#","wardrobe":"#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
level_orders {"fast_orders":"#","finish_double_fast":"#","start_double_fast":"#","medium_orders":"#","finish_double_medium":"#","start_double_medium":"#","slow_orders":"#","finish_double_slow":"#","start_double_slow":"#","expired_orders":"#","expired_double_oders":"#","result":"lose","banished_guest":"#","attempt":"#","granprix_show":"1:#, 2:#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
level_scores {"result":"lose","scores_gold":"#","scores_early_completion_gold":"#","scores_likes":"#","scores_smiles":"#","scores_matches":"#","scores_keys":"#","scores_fireworks":"#","scores_pearl":"#","attempt":"#",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
mainLevelCompleted {"levelNumber":#,"duration":#,"isWin":"False","attempt":#,"likesEarned":#,"smilesEarned":#,"feedbacksEarned":#,"matchesEarned":#,"goldEarned":#} to GameServices
currencyEarned {"currencyType":"Coin","amount":#} to GameServices
upgradeCompleted {"hotelNumber":#,"hotelType":"Core","upgradeId":"0-0|Reception"} to GameServices
upgrade_bought {"upgrade_id":"0-0|Reception","upgrade_tier":"#","status":"null",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
upgrade_received {"upgrade_id":"0-0|Reception","upgrade_tier":"#","status":"null",PROGRESS} to RemoteAnalytics Pelk Attribution AdMediation
real_purchase {"transaction_id":"#","product_id":"CrystalsPurse","internal_product_id":"CrystalsPurse","product_type":"BigBankOffer","first_purchase":"True","payer_tier":"#","category":"core_gameplay","balance_hard":"#","balance_soft":"#","level":"0-0-007","payment_number":"#","first_payment_date":"#","source":"lobby_to_bank","sub_source":"big_bank","is_sale":"False","type":"default",PROGRESS,"currency_code":"USD","localized_price":"#"} to Attribution RemoteAnalytics Pelk
purchase {"transaction_id":"#","product_id":"CrystalsPurse","internal_product_id":"CrystalsPurse","product_type":"BigBankOffer","first_purchase":"True","payer_tier":"#","category":"core_gameplay","balance_hard":"#","balance_soft":"#","level":"0-0-007","payment_number":"#","first_payment_date":"#","source":"lobby_to_bank","sub_source":"big_bank","is_sale":"False","type":"default",PROGRESS,"currency_code":"USD","localized_price":"#"} to AdMediation
first_purchase {"transaction_id":"#","product_id":"CrystalsPurse","internal_product_id":"CrystalsPurse","product_type":"BigBankOffer","first_purchase":"True","payer_tier":"#","category":"core_gameplay","balance_hard":"#","balance_soft":"#","level":"0-0-007","payment_number":"#","first_payment_date":"#","source":"lobby_to_bank","sub_source":"big_bank","is_sale":"False","type":"default",PROGRESS,"currency_code":"USD","localized_price":"#"} to Attribution RemoteAnalytics Pelk
first_purchase {"transaction_id":"#","product_id":"CrystalsPurse","internal_product_id":"CrystalsPurse","product_type":"BigBankOffer","first_purchase":"True","payer_tier":#,"category":"core_gameplay","balance_hard":#,"balance_soft":#,"level":"0-0-007","payment_number":#,"first_payment_date":#,"source":"lobby_to_bank","sub_source":"big_bank","is_sale":"False","type":"default",PROGRESS,"currency_code":"USD","localized_price":#} to SocialNetwork
total_revenue {"revenue_type":"Purchase","currency":"USD","value":"#",PROGRESS} to Attribution
total_revenue {"revenue_type":"Purchase","currency":"USD","value":#,PROGRESS} to RemoteAnalytics Pelk
total_revenue_usd {"revenue_type":"Purchase","currency":"USD","value":#,PROGRESS} to RemoteAnalytics Pelk
currencyEarned {"currencyType":"CrystalCurrency","amount":#} to GameServices
purchasing_audit {"level":"0-0-007","offer_id":"CrystalsPurse","internal_product_id":"CrystalsPurse","source":"from_button","window":"ShopWindow","payout_status":"True","transaction_status":"success",PROGRESS} to RemoteAnalytics Pelk
)";

namespace {

/// Only developers have a list of what the services hear.
struct Developer {
    // The last argument makes the call replace a value the environment already has.
    Developer() { setenv("VELMORA_DEVELOPER", "1", 1); }
    // Bases are destroyed in reverse order, so the variable is still set while `PlayedLevel` shuts
    // down.
    ~Developer() { unsetenv("VELMORA_DEVELOPER"); }
};

// The order of the bases matters: `Developer` comes first, so its variable is set before
// `PlayedLevel` builds the game. Swapped, the game would start without it.
struct Statistics : Developer, PlayedLevel {
    Statistics() {
        MakeFolder(folder / "cloud");
        // The server is chosen before the login below, and its folder lies inside the test's
        // temporary one, so runs don't share what is stored there.
        FolderSaveServer::Choose(folder / "cloud", game.Get<Preferences>());
        game.Get<CloudAccounts>()["GameServices"].TryLogin("test", true);   // its statistics are only for those who are signed in
        // Gives what the login has started a second of frames before a test begins.
        Frames(1);
    }
    // Brings the player to the lobby with `level` as the current level, completing those before it
    // without playing them. Levels count from 0, and only the level number is compared, so `level`
    // must be one that the current hotel reaches. If the player is already there or further, this
    // only returns to the lobby.
    void GoTo(int level) {
        windows.HideAllWindows();
        Frames(1);
        hotel->StartMenu();
        Frames(1);
        // Windows are hidden once more, as entering the lobby may have opened some since the first
        // time.
        windows.HideAllWindows();
        Frames(1);
        ProgressStrategy& progress = game.Get<ProgressControllerFacade>().CurrentProgress();
        while (progress.CurrentLevelId().level < level) progress.CompleteLevel(true);
    }
    /// The same of what was heard. Numbers are "#", as each level goes otherwise; other events are left out.
    std::string Heard() {
        // Without a log the text is empty and the result is a lone line break, so the comparison
        // fails with a readable difference.
        std::istringstream all(ReadWhole(folder / "analytics.txt").value_or(""));
        std::vector<std::pair<std::string, std::string>> events;
        // A line holds a service, an event's name and its parameters. `getline` keeps the space
        // before the parameters, so "Pelk app_open {}" gives the parameters " {}", and name and
        // parameters can be joined as they are.
        for (std::string service, name, parameters; all >> service >> name && std::getline(all, parameters);) {
            // The line break before and the brace after make this a match of the whole name:
            // "purchase" isn't found inside "first_purchase". An event whose name isn't in
            // `written` at all therefore can't fail the test.
            if (written.find("\n" + name + " {") == written.npos) continue;
            // Quotes are optional because some services get numbers as text and others as plain
            // numbers. `number` puts back the signs around the digits, so `"amount":"250"` becomes
            // `"amount":"#"` but `"amount":250,` becomes `"amount":#,`, and that difference is
            // still checked. An id such as "0-0-007" stays whole, since its digits aren't enclosed
            // by such signs on both sides.
            static const std::regex progress(R"("branch":.*unfocus":"?\d+"?)"), purse(R"("gold_current":.*_current":"?\d+"?)"),
                number(R"(([":])-?\d+(\.\d+)?([",}]))"), id(R"("transaction_id":"[^"]*")");
            // The progress and purse fields must be folded before the numbers are masked, because
            // both patterns end in digits and would no longer match a "#".
            std::string event = name + std::regex_replace(parameters, progress, "PROGRESS");
            event = std::regex_replace(std::regex_replace(event, purse, "PURSE"), id, R"("transaction_id":"#")");
            event = std::regex_replace(event, number, "$1#$3");
            // Only the last event is compared, so neighbours that are equal after masking share a
            // line, while the same event heard later starts a new one. `currencyEarned` for coins
            // is thus listed more than once.
            if (events.empty() || events.back().first != event) events.emplace_back(event, "");
            events.back().second += " " + service;
        }
        // Starts with a line break because the raw string `written` does.
        std::string told = "\n";
        for (const auto& [event, hearers] : events) told += event + " to" + hearers + "\n";
        return told;
    }
    // As a member it is in place before the constructor's body runs, and is held until the fixture
    // is destroyed.
    ActivityBlocker nothingPopsUp{"test"};
};

}

/// What analysts compare players by, whatever else the game tells.
TEST_F(Statistics, HearTheSameOfEachNewPlayer) {
    game.Get<HotelAccessSaveProvider>().SetShownFirstOpenJournalWindowTutor();
    // Seeded after the game has started and before the player acts, so that draws from the shared
    // generator begin from the same state each run.
    Random::Shared() = Random(7);
    Player player;
    // The task advances only while `Frames` runs, and is stopped before `GoTo` so that the player
    // doesn't act in the lobby.
    Task<> playing = player.Play(1);
    Frames(120);
    playing.Stop();
    GoTo(7);
    hotel->StartLevel();
    Frames(4);
    // This level is meant to be lost: the list expects `level_lose` with the condition "expired"
    // from it.
    playing = player.LookOn();
    Frames(210);
    playing.Stop();
    // A lost level stays the current one, so no level is completed here and the purchase events
    // still carry "0-0-007".
    GoTo(7);

    // Coins for the upgrade, paid before the journal opens.
    game.Get<WalletController>().Payroll({{"Coin", 1000}}, {"test", ""});
    windows.ShowWindow<JournalWindow>("test", std::string("Reception"));
    Frames(1);
    Tap("upgradeButton");
    Frames(1);
    windows.HideAllWindows();
    Frames(1);
    Tap("plus");
    Tap("btn");
    // Several offers have such a button, so the right one is told by its parent's name, which is
    // also the `product_id` expected in the events. If none had it, nothing would be tapped and
    // those events would be missing below.
    for (const Ref<PurchaseButton>& button : scenes.Stage().FindAll<PurchaseButton>(false))
        if (button->node->Parent()->name == "CrystalsPurse") TapButton(scenes.Stage(), *button);
    Frames(1);
    Tap("buyButton");
    Frames(2);
    // One comparison covers the wording, the order of the events and the order of the services
    // that heard each.
    EXPECT_EQ(Heard(), written);
}

/// Hotels and levels are counted through all regions of a branch.
TEST_F(Statistics, KnowHowFarSomebodyIsInTheWholeStory) {
    HotelLocationInfosProvider& hotels = *game.Get<HotelLocationInfosFacade>()["Core"];
    // Makes a plain pair of the result, so that `EXPECT_EQ` can compare both numbers at once.
    const auto index = [&hotels](LevelId level) {
        const auto [hotel, number] = PgsGameStatsReporter::IndexOf(hotels, level);
        return std::pair(hotel, number);
    };
    // Ids count from 0 and the results from 1: hotel 0 becomes 1, and level 4 becomes 5.
    EXPECT_EQ(index({0, 0, 4}), std::pair(1, 5));
    // Story levels run from 0 up to the first cycled one, so its number is also how many the first
    // hotel has. Were it 30, level 4 of the second hotel would be number 35.
    const int first = hotels.GetLocationInfo(0, 0)->FirstCycledLevel().level;
    EXPECT_EQ(index({0, 1, 4}), std::pair(2, first + 5));
    int all = 0;
    for (const auto& [number, region] : hotels.GetRegions()) all += int(region.Locations.size());
    // Region 998 comes after all the listed ones, so every hotel counts as passed: with 12 hotels
    // the expected number is 13.
    EXPECT_EQ(index({998, 0, 0}).first, all + 1);
}

}
