#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/AccountEvents.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "messages/BonusHotelData.h"
#include "messages/PlayerState.h"
#include "messages/RenovationHotelData.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/Player.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

struct SpecialHotels : StartedGame {
    SpecialHotels() { Frames(0.3); }
    int Count(std::string_view item) { return wallet.GetItemCount(item); }
    void Give(std::string_view item, int count) { wallet.Payroll({{item, count}}, {"test"}); }
    void GoTo(std::string_view branch, std::string_view hotel) {
        progress.SwitchProgressStrategy(branch);
        game.Get<WindowManager>().HideAllWindows();
        LoadScene(hotel);
    }

    WalletController& wallet = game.Get<WalletController>();
    IProgressControllerFacade& progress = game.Get<IProgressControllerFacade>();
    BonusHotelFacade& bonus = game.Get<BonusHotelFacade>();
    RenovationHotelFacade& renovation = game.Get<RenovationHotelFacade>();
    PlayerState& state = game.Get<IStateProvider>().State();
};

TEST_F(SpecialHotels, ArePaidOnceHoweverOftenThePlayerPresses) {
    const int price = renovation.GetHotelPrice("MapleManor");
    const CashData keys{{ItemIds::RenovationHotelBlueprint, price}};
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", keys)) << "he has none";
    EXPECT_FALSE(renovation.IsEventActive());
    Give(ItemIds::RenovationHotelBlueprint, 2 * price + 1);
    EXPECT_TRUE(renovation.IsEventActive()) << "who can pay for a hotel has the branch";
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", {})) << "nothing is free";
    EXPECT_FALSE(renovation.TryAddTicket("Regrata", keys));
    EXPECT_TRUE(renovation.TryAddTicket("MapleManor", keys));
    EXPECT_FALSE(renovation.TryAddTicket("MapleManor", keys));
    EXPECT_EQ(Count(ItemIds::RenovationHotelBlueprint), price + 1);
    EXPECT_EQ(Count("MapleManor"), 1);
    EXPECT_TRUE(progress["Renovation"]->IsLocationReady(0, 0));

    const int crystals = bonus.GetHotelCrystalPrice("CoralPalace");
    EXPECT_FALSE(bonus.TryUnlockHotelForCrystals("CoralPalace")) << "the bank opens";
    Give(ItemIds::Crystals, crystals);
    const int before = Count(ItemIds::Crystals);
    EXPECT_TRUE(bonus.TryUnlockHotelForCrystals("CoralPalace"));
    EXPECT_FALSE(bonus.TryUnlockHotelForCrystals("CoralPalace"));
    EXPECT_EQ(Count(ItemIds::Crystals), before - crystals);
}

TEST_F(SpecialHotels, MayBeAReward) {
    state.bonusHotelData.OrNew().hasHotelTickets.Set("CoralPalace", false);   // as an old save may have it
    Give("CoralPalace", 5);
    EXPECT_EQ(Count("CoralPalace"), 1);
    EXPECT_TRUE(bonus.IsEventActive());
}

/// Another device has not got as far.
TEST_F(SpecialHotels, AreLeftWhenAnotherSaveTakesOver) {
    Give("CoralPalace", 1);
    Give("MapleManor", 1);
    GoTo("Renovation", "MapleManor");
    state.bonusHotelData = {};
    EventManager::Fire(ResolveConflict{});
    EXPECT_EQ(progress.CurrentProgress().Id(), "Renovation") << "only his own branch concerns him";
    state.renovationHotelData = {};
    EventManager::Fire(ResolveConflict{});
    EXPECT_EQ(progress.CurrentProgress().Id(), "Core");
}

TEST_F(SpecialHotels, HaveLevelsAndCoinsOfTheirOwn) {
    const LevelId core = progress["Core"]->CurrentLevelId();
    const int coins = Count(ItemIds::Coins);
    for (auto [branch, hotel] : {std::pair("Bonus", "CoralPalace"), {"Alternative", "Stardust"}, {"Renovation", "MapleManor"}}) {
        Give(hotel, 1);
        GoTo(branch, hotel);
        Player player;
        Task<> playing = player.Play(10);
        for (int minute = 0; minute < 30 && progress.CurrentProgress().CurrentLevelId().level < 8; ++minute) Frames(60);
        playing.Stop();
        EXPECT_GE(progress.CurrentProgress().CurrentLevelId().level, 8) << hotel;
    }
    EXPECT_EQ(progress["Core"]->CurrentLevelId(), core);
    EXPECT_EQ(Count(ItemIds::Coins), coins);
}

}
