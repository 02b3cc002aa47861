#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "messages/RaceTournamentData.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/wallet/OneItemWallet.h"
#include "tournaments/contest/Contest.h"

namespace velmora {

namespace {

LevelId UnlockLevel() {
    ApplicationConfig<AvailabilityDataSet>& availability = Inject();
    return availability.DataSet().TryGetFeatureAvailabilityData("RaceTournament").value_or(LevelId::MaxValue);
}

std::string Me() {
    GameServerAuth& auth = Inject();
    return auth.UserId();
}

ContestSave Saved(PlayerState& state) {
    RaceTournamentData& saved = state.raceTournamentData.OrNew();
    return {saved.lastTournamentId, saved.lastTournamentEndTime, saved.hasTutorShown, saved.hasTutorShownOnTournamentRestart,
            saved.tournamentSyncRewards};
}

/// Points come with rewards like any other item. They can't be spent.
class RacePoints : public OneItemWallet {
public:
    RacePoints() : OneItemWallet(std::string(ItemIds::RaceTournamentPoints)) {}
    int Count() const override { return race.Score(); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        if (const int points = reward.GetItemAmount(itemId); points > 0 && race.Current()) race.AddScore(points, message);
    }
    bool CanAfford(const CashData& price, const WalletTarget&) override {
        if (price.GetItemAmount(itemId) == 0) return true;
        return Log::Error("Debit operation is not supported for an item with id {0}", itemId), false;
    }
    bool Debit(const CashData& price, const WalletFlowMessage&, const WalletTarget& target) override { return CanAfford(price, target); }

private:
    void Save(int) override {}
    RaceTournamentFacade& race = Inject();
};

/// Brings the race to life with the player's state.
struct RaceTournamentResolver {
    RaceTournamentFacade& race = Inject();
    RacePoints& points = Inject();
};

const OwedRewards owed("RaceTournament", [] {
    RaceTournamentFacade& race = Inject();
    return race.Owed();
});

const Installer installer("RaceTournamentInstaller", [](Container& c) {
    c.Single<RaceTournamentFacade>();
    c.Single<RacePoints>();
    c.Single<RaceTournamentResolver>();
});

}

RaceTournamentFacade::RaceTournamentFacade()
    : Contest({.gate = {.key = "ZAD_RaceTournament", .unlockLevel = &UnlockLevel, .group = "race_tournament"},
               .file = PersistentDataFileName::RaceTournament,
               .points = ItemIds::RaceTournamentPoints,
               .source = "race_tournement",
               .state = "get_race_tournament_state",
               .league = "get_race_tournament_league",
               .write = "write_race_tournament_record",
               .collect = "collect_race_tournament_reward",
               .activate = "activate_race_tournament_rewards",
               .board = &ContestState::UsersLeaderboard,
               .me = &Me,
               .own = &ContestState::UsersLeaderboard,
               .saved = &Saved}) {}

}
