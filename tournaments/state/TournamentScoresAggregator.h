#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class HotelDecors;
class IProgressControllerFacade;
class SuperHardLevelController;
struct ObjectivesRewardController_OrderReward_Recieved;

/// What a level brings in each kind of points. Only levels of the newest hotel count.
class TournamentScoresAggregator : public Object {
public:
    TournamentScoresAggregator();

    CallbackList<int> OnScoreEarned;   // once for each won level that has brought points of the target

    /// Of these points a tournament is about.
    void SetTarget(TournamentTargetType newTarget) { target = newTarget; }
    /// Of the level that is played; afterwards still of the last one.
    int GetScore(TournamentTargetType points) const;
    /// What the next level may bring.
    int GetApproximateMaxScore(TournamentTargetType points) const;

private:
    void OnLevelStarted();
    void OnOrderReward(const ObjectivesRewardController_OrderReward_Recieved& e);
    void OnLevelComplete();

    OrderedMap<ObjectiveType, int> earned;
    TournamentTargetType target{};
    bool isOnLastLocation = false, isSuperHard = false;
    IProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
    HotelDecors& decors = Inject();
};

}
