/*
 * Checks that the saved state can hold what the content gives, and that it survives a restart. One
 * test walks the JSON assets, pays out each record of items it meets and expects no logged error;
 * the other starts the services twice on one persistent folder and looks in the second run for a
 * number set in the first. Both end by deleting that folder.
 */
#include "app/GameServices.h"
#include "core/IStateProvider.h"
#include "core/events/ConfigEvents.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Owned.h"
#include "engine/record/Json.h"
#include "engine/task/Background.h"
#include "events/cards/CardCollectionsModel.h"
#include "expedition/TestIsland.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/GameState.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletController.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// All services of the game and its own content, without a scene.
class WholeGame : public GameServices {
public:
    // Runs before the base class is destroyed, so background work ends while the services it may
    // use still exist.
    ~WholeGame() { Background::WaitForAll(); }

    // Runs for real seconds, not for a number of frames. Background work is finished before each
    // frame, so that the frame can use its results.
    void Play(double seconds) {
        GameState::TryCreate();
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Get<GameState>().Update();
        }
    }
    PlayerState& State() { return Get<IStateProvider>().State(); }
};

}

static void PayOutAll(Json value, const std::string& file, WalletController& wallet) {
    if (value["items"].IsRecord()) {
        // The names are read as the file has them and then translated by ItemOf into the ids the
        // wallet is paid with.
        CashData named, reward;
        FromJson(value, named);
        for (const auto& [id, amount] : named.Items()) reward.Add(ExpeditionStock::ItemOf(id), amount);
        // The bare id is set to 0 and one offer bound to a hotel is added, whatever the amount
        // was.
        if (reward.GetItemAmount(ItemIds::HotelOpenOfferUpgrades)) {   // its offer names the hotel
            reward.SetItemAmount(ItemIds::HotelOpenOfferUpgrades, 0);
            reward.Add(Format("Branch[Core]_Hotel[Alpenglow]_{0}", ItemIds::HotelOpenOfferUpgrades), 1);
        }
        wallet.Payroll(reward, {file});
    }
    // A record that was paid is searched as well, so rewards nested inside rewards are paid too.
    for (Json inner : value) PayOutAll(inner, file, wallet);
}

TEST(SavedGame, KeepsAllThatItsContentCostsOrGives) {
    {
        IslandPlayer player(Folders::Persistent());   // what an island gives is kept there
        player.game.Get<CardCollectionsModel>().SetOn(true);   // so are pictures
        WalletController& wallet = player.wallet;
        // The sum before the payouts; without a rise above it, the test could pass by finding no
        // rewards at all.
        const int coins = wallet.Commons.ActualCoins();
        LogRecorder log;
        for (const std::string& file : FilesIn(Folders::Assets()))
            if (file.ends_with(".json") && file.find("LateArrival") == std::string::npos && file.find("Sandbank") == std::string::npos)   // another island's goods
                PayOutAll(JsonDocument(*ReadWhole(Folders::Assets() + "/" + file)).Root(), file, wallet);
        EXPECT_EQ(log.errors, 0) << log.text;
        EXPECT_GT(wallet.Commons.ActualCoins(), coins) << "no reward was found";
    }
    // Stands after the block, when the player who used the folder is gone.
    DeleteFolder(Folders::Persistent());
}

TEST(SavedGame, BeginsEmptyAndIsFoundByTheNextStart) {
    // Made before the game, so that it hears the first events of the start.
    EventRecorder events;
    events.Only<State_Init, EndDownloadRemoteConfigs, State_Loaded>();
    events.Show<&State_Loaded::FirstLoad>();
    LogRecorder log;
    {
        WholeGame game;
        game.Play(5);
        EXPECT_EQ(events.Take(), "State_Init, EndDownloadRemoteConfigs, State_Init, State_Loaded(True)");
        ASSERT_TRUE(game.Get<GameState>().ControllersPostLoaded());
        EXPECT_EQ(log.errors, 0) << log.text;

        game.State().progress->winCount = 7;
        // Changing the field tells nobody. The event announces the change, and the two seconds
        // leave time to write it before the first game ends.
        StateChangedEvent::Fire();
        game.Play(2);
    }
    WholeGame game;
    game.Play(5);
    // FirstLoad is True here as well: it speaks of the first load in this run, not of a new
    // player.
    EXPECT_EQ(events.Take(), "State_Init, EndDownloadRemoteConfigs, State_Init, State_Loaded(True)");
    EXPECT_EQ(game.State().progress->winCount, 7);
    DeleteFolder(Folders::Persistent());
}

}
