#pragma once
#include "meta/levels/LevelInPlay.h"
#include "state/configs/ApplicationConfig.h"
#include "tournaments/local/PersonalRewards.h"

namespace velmora {

class GrandPrixServerDataModel;
class GrandPrixStarProgress;
struct GrandPrixConfigDataSet;

/// The presents on the way of a Grand Prix. Whose house has all its stars gets richer ones.
class GrandPrixPersonalRewardsModel : public PersonalRewardsModel {
public:
    explicit GrandPrixPersonalRewardsModel(ApplicationConfig<GrandPrixConfigDataSet>& settings = Inject());

    /// Who has all his presents makes room for the next race.
    void FinishRace();

private:
    explicit GrandPrixPersonalRewardsModel(const GrandPrixConfigDataSet& settings);
    PersonalTournament Tournament() const override;
    Record& Saved() const override;
    RewardManiaProfile SavedMania() const override;
    CashData GetPersonalReward(const PersonalRewardConfig& reward) const override;
    CashData GetRewardManiaReward(const PersonalRewardConfig& reward) const override;
    void OnRaceChanged();

    const RandomPersonalRewardPackProvider packs;
    GrandPrixServerDataModel& race = Inject();
    LevelInPlay& played = Inject();
    Lazy<GrandPrixStarProgress> stars = Inject();
};

}
