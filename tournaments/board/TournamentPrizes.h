#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "messages/tournament-grpc-model/model.h"
#include "state/wallet/CashData.h"
#include <map>

namespace velmora {

class GivingOutAwardsController;
class TournamentController;
class TournamentRewardsMapping;
class WalletController;
class WindowManager;

/// Hands out what tournaments owe the player.
class TournamentPrizes : public Object {
public:
    /// What the places of a tournament bring, by the last place of each bracket: for a Leaderboard.
    std::map<int, CashData> OfPlaces(const tournaments::Tournament& tournament) const;
    CashData ForQualifying(const tournaments::Tournament& tournament) const;
    CashData OfGift(const tournaments::RewardList& gift) const;

    // They credit at once what he has not taken yet, and end when he has seen it. False: there was nothing.
    Task<bool> PayForQualifying(std::string tournamentId);
    /// For a score that all together have reached.
    Task<bool> PayGift(std::string tournamentId, int score);
    Task<bool> PayAll(std::string tournamentId);

    struct Won {
        CashData prize, late;   // for his place; what he had not fetched in time
    };
    /// The same, for whoever shows it himself.
    Won Credit(const std::string& tournamentId);

private:
    std::string_view LeagueIn(const tournaments::Tournament& tournament) const;
    Task<bool> Pay(std::string tournamentId, std::vector<Shared<tournaments::Reward>> rewards, std::string source, std::string shownAs,
                   std::string reportedAs = "");

    TournamentController& tournaments = Inject();
    TournamentRewardsMapping& mapping = Inject();
    WalletController& wallet = Inject();
    GivingOutAwardsController& awards = Inject();
    WindowManager& windows = Inject();
};

}
