/*
 * Writes saves in the old XML form into an empty folder, starts the whole game on them and checks
 * what the player owns and which files remain. StartOfTheGame runs the game for a given time,
 * after which Belongings sums up hotel and goods in one line to compare. A good save must be taken
 * over just once, a broken one replaced by its backup, and a senseless one left untouched while a
 * new game begins.
 */
#include "app/GameServices.h"
#include "core/IStateProvider.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Base64.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/task/Background.h"
#include "messages/CompensationInfoState.h"
#include "messages/CompensationState.h"
#include "messages/CurrencyState.h"
#include "messages/LocationState.h"
#include "messages/OfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/UpgradeState.h"
#include "messages/WalletState.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"
#include <gtest/gtest.h>

namespace velmora {

/// A player of the first games: his second hotel, four upgrades, all kinds of goods.
static constexpr std::string_view firstGames = R"(<?xml version="1.0" encoding="utf-8"?>
<root version="20">
  <!-- written by hand -->
  <balance cryst="84"/>
  <progress region="0" location="1" level="3">
    <region name="Italy" coins="1,230" region="0" location="1" level="3">
      <location name="OldNewYork" region="0" location="0" level="10" start_time_income="1779268000" delta_time_income="14402000">
        <upgrade name="Reception" tier="2"/>
        <upgrade name="JuiceBar" tier="1" shownTier="0"/>
      </location>
      <location name="Regrata" region="0" location="1" level="3" fail_count="2"/>
    </region>
  </progress>
  <lives lives="3"/>
  <boosters>
    <booster name="SuperBellboy" count="2"/>
    <booster name="SuperStaff" count="3"/>
    <booster name="rocket" count="4" tokens="1"/>
    <booster name="SuperCoon" count="9"/>
    <booster count="9"/>
  </boosters>
  <offers player_tier="3" last_dropdown="1779267600"><cyclic name="welcome" step="2" has_been_seen="True"/></offers>
  <achievements>{"AchievementsProgress": [{</achievements>
  <profile user_name="Mia" user_name_set=" true "/>
</root>
)";

namespace {

class StartOfTheGame : public GameServices {
public:
    explicit StartOfTheGame(double seconds = 5) {
        GameState::TryCreate();
        // The time is real, while each frame counts as 1/60 second, so the number of frames
        // differs from run to run. Background work is waited for before each frame, then the state
        // is updated.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Get<GameState>().Update();
        }
    }
    // Runs before the services of the base class are destroyed, so no background task outlives
    // what it may use.
    ~StartOfTheGame() { Background::WaitForAll(); }

    /// The hotel and the goods, as the game itself counts them.
    std::string Belongings() {
        auto& wallet = Get<WalletController>();
        auto& boosters = Get<BoostersController>();
        return Format("{0}: {1} coins, {2} crystals, {3} helpers, {4} rockets",
                      Get<ProgressControllerFacade>().CurrentProgress().CurrentLevelId().ToString(), wallet.Commons.ActualCoins(),
                      wallet.Commons.CurrentCrystals(), boosters.GetBoosterCount(BoosterName::SuperStaff),
                      boosters.GetBoosterCount(BoosterName::Rocket));
    }
    PlayerState& State() { return Get<IStateProvider>().State(); }
};

struct OldSave : testing::Test {
    // The test framework makes a new fixture for each test, so each begins in a folder of its own,
    // without saves from the one before.
    OldSave() { Folders::SetPersistent(folder / ""); }
    std::string File(const char* name) { return Folders::Persistent() + "/" + name; }

    LogRecorder log;
    TemporaryFolder folder;
};

// The 5 helpers are the 2 SuperBellboy and 3 SuperStaff together, and "1,230" is read as 1230 in
// spite of its comma. The 9 SuperCoon and the 9 without a name appear nowhere, nor do they log an
// error.
constexpr const char* richMia = "0-1-003: 1230 coins, 84 crystals, 5 helpers, 4 rockets";

}

TEST_F(OldSave, GoesOnInItsHotelWithItsGoodsOnce) {
    WriteWhole(File("save.xml"), firstGames);
    {
        StartOfTheGame game;
        EXPECT_EQ(game.Belongings(), richMia);
        const auto& first = game.State().progress->regionsMap.At(0).locations[0];
        // Reception has no shownTier in the old save and gets its tier, 2. JuiceBar states 0 and
        // keeps it, although its tier is 1.
        EXPECT_EQ(first.upgrades.At("Reception").shownTier, 2);
        EXPECT_EQ(first.upgrades.At("JuiceBar").shownTier, 0);
        EXPECT_EQ(game.State().offers->cyclicOffer->step, 2);
        EXPECT_EQ(game.State().compensation->compensationInfos.At("immortal").value, 30);
        EXPECT_EQ(log.errors, 1) << log.text;   // the achievements, which were cut off
        EXPECT_NE(log.text.find("Achievements state migration error!"), std::string::npos);
        EXPECT_EQ(ReadWhole(File("save.xml.old")), firstGames);
        // 84 and 16 make 100, a sum that the old save cannot give. It shows below which of the two
        // saves was read.
        game.Get<WalletController>().Payroll({{ItemIds::Crystals, 16}}, {"test", ""});
        game.Get<GameState>().ForceSavePlayerState();
    }
    WriteWhole(File("save.xml"), firstGames);   // it could not be put aside, or came back
    // The game's own save wins: with the XML taken over again there would be 84 crystals. The old
    // file is then left where it is.
    EXPECT_EQ(StartOfTheGame().Belongings(), "0-1-003: 1230 coins, 100 crystals, 5 helpers, 4 rockets");
    EXPECT_TRUE(HasFile(File("save.xml")));
}

TEST_F(OldSave, IsFoundInItsBackupToo) {
    // Cut off in the middle of its first tag, so only the Base64 backup beside it can supply the
    // goods.
    WriteWhole(File("save.xml"), "<root version=");
    WriteWhole(File("save.xml.bac"), ToBase64(firstGames));
    EXPECT_EQ(StartOfTheGame(1).Belongings(), richMia);
    for (const char* file : {"save.xml", "save.xml.bac"}) EXPECT_FALSE(HasFile(File(file)));
}

TEST_F(OldSave, StaysAsItIsWhenItMakesNoSense) {
    std::string deep = R"(<balance cryst="84"/>)", end;
    // Wraps the balance in 10,000 elements, so a reader that calls itself once for each level
    // would have to go that deep.
    for (int i = 0; i < 10'000; ++i) {
        deep.insert(0, "<a>");
        end += "</a>";
    }
    deep = "<root>" + deep + end + "</root>";
    const std::string damaged[] = {"", "<root version=\"20\"><balance cryst=\"84\"", "AAAA",
                                   "<!DOCTYPE root [<!ENTITY a \"84\">]><root><balance cryst=\"&a;\"/></root>", deep};
    for (const std::string& text : damaged) {
        WriteWhole(File("save.xml"), text);
        // A new player's 50, not the 84 that some of these texts contain: nothing is taken from a
        // damaged save, not even its readable part.
        EXPECT_EQ(StartOfTheGame(2).State().wallet->currencies.At(0).value, 50);
        EXPECT_EQ(ReadWhole(File("save.xml")), text);
        // Without this the next round would find the save of this one and go on from it, and the
        // next damaged text would not be put to the test.
        for (const char* file : {"save.dat", "save.dat.bac"}) DeleteFile(File(file));
    }
    EXPECT_EQ(log.errors, 0) << log.text;
}

}
