#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class HotelDecors;
class LevelInPlay;
class SuperHardLevelController;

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
    void OnLevelEnd(bool isWon);

    TournamentTargetType target{};
    LevelInPlay& level = Inject();
    SuperHardLevelController& superHard = Inject();
    HotelDecors& decors = Inject();
};

}
