#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/configs/ConfigDataSet.h"
#include "state/wallet/CashData.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

template <class T> class ApplicationConfig;
class TournamentsBonusHotelRewardsController;

/// What the server's prizes are in the game: the items of the record whose CashId is a prize's id. Only their ids count.
struct TournamentsDataSet : ConfigDataSet {
    std::vector<CashData> rewardsList;
    void Describe(Fields& f);
};

/// Turns prizes as the server names them into a reward of the game.
class TournamentRewardsMapping : public Object {
public:
    /// Without what has been taken.
    CashData ConvertRewards(const std::vector<Shared<tournaments::Reward>>& rewards) const;
    CashData ConvertRewards(const RewardList& rewards) const;

private:
    void AddItemsToReward(const tournaments::Reward& reward, CashData& to) const;
    ApplicationConfig<TournamentsDataSet>& tournamentsConfig = Inject();
    TournamentsBonusHotelRewardsController& hotelKeys = Inject();
};

}
