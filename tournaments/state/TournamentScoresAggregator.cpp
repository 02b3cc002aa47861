#include "tournaments/state/TournamentScoresAggregator.h"
#include "core/events/LevelEvents.h"
#include "hotels/decor/HotelDecors.h"
#include "level/orders/OrderReward.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

static ObjectiveType ObjectiveOf(TournamentTargetType points) {
    switch (points) {
        case TournamentTargetType::Likes: return ObjectiveType::Likes;
        case TournamentTargetType::Smiles: return ObjectiveType::Smile;
        case TournamentTargetType::Keys: return ObjectiveType::MatchKey;
        default: return ObjectiveType::None;
    }
}

TournamentScoresAggregator::TournamentScoresAggregator() {
    Listen<Level_Complete, &TournamentScoresAggregator::OnLevelComplete>();
    Listen<&TournamentScoresAggregator::OnOrderReward>();
    Listen<Level_Started, &TournamentScoresAggregator::OnLevelStarted>();
}

void TournamentScoresAggregator::OnLevelStarted() {
    earned = {};
    isOnLastLocation = progress.CurrentProgress().IsOnLastLocation();
    isSuperHard = superHard.IsOnSuperHardLevel();
}

void TournamentScoresAggregator::OnOrderReward(const ObjectivesRewardController_OrderReward_Recieved& e) {
    if (!isOnLastLocation || !e.Reward) return;
    for (const ObjectiveType type : {ObjectiveType::Smile, ObjectiveType::MatchKey, ObjectiveType::Likes})
        earned[type] += (*e.Reward)[type];
}

int TournamentScoresAggregator::GetScore(TournamentTargetType points) const {
    const int amount = earned.Get(ObjectiveOf(points));
    return decors.Multiply(ObjectiveOf(points), isSuperHard ? SuperHardLevelController::MultiplyLevelReward(amount) : amount);
}

int TournamentScoresAggregator::GetApproximateMaxScore(TournamentTargetType points) const {
    const LevelInfo* level = superHard.FindCurrentLevelInfo();
    if (!level) return 0;
    const int most = points == TournamentTargetType::Likes    ? level->ApproximateMaxLikes()
                     : points == TournamentTargetType::Smiles ? level->ApproximateMaxSmiles()
                     : points == TournamentTargetType::Keys   ? level->ApproximateMaxKey()
                                                              : 0;
    return superHard.IsOnSuperHardLevel() ? SuperHardLevelController::MultiplyLevelReward(most) : most;
}

void TournamentScoresAggregator::OnLevelComplete() {
    if (const int score = isOnLastLocation ? GetScore(target) : 0; score != 0) OnScoreEarned(score);
}

}
