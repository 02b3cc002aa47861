#pragma once
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"

namespace velmora {

struct BonusHotelFacade;

struct TournamentsBonusHotelRewardsPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "TournamentsBonusHotelRewards";
    static constexpr int LocalVersion = 0;
    bool TutorCompleted = false;
    void Describe(Fields& f) { f(FIELDS(TutorCompleted)); }
};

/// Keys of bonus hotels among the prizes of tournaments.
class TournamentsBonusHotelRewardsController : public Object {
public:
    TournamentsBonusHotelRewardsController() { remote.Ask(); }
    /// False: nobody gets such keys. Before anybody has said so they are paid.
    bool IsEnabled() const { return remote.State() != SwitchState::Off; }
    /// And the player has something to open with them.
    bool IsEventActive() const;

    bool IsTutorCompleted() { return seen.Data().TutorCompleted; }
    void SetTutorCompleted() { seen.Set(&TournamentsBonusHotelRewardsPersistentData::TutorCompleted, true); }

private:
    RemoteSwitch remote{"TournamentsBonusHotelRewards"};
    PersistentDataProvider<TournamentsBonusHotelRewardsPersistentData> seen;
    BonusHotelFacade& hotels = Inject();
};

}
