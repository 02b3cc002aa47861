/*
 * Turns the end of a level into tournament points. The constructor listens for that end; a win is
 * scored for the kind of points set with SetTarget, and listeners of OnScoreEarned hear the result
 * if it isn't 0. SetTarget has to come first, or else the enum's zero value is the target.
 */
#include "tournaments/state/TournamentScoresAggregator.h"
#include "core/kinds/ObjectiveType.h"
#include "hotels/decor/HotelDecors.h"
#include "meta/levels/LevelInPlay.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

static ObjectiveType ObjectiveOf(TournamentTargetType points) {
    switch (points) {
        case TournamentTargetType::Likes: return ObjectiveType::Likes;
        case TournamentTargetType::Smiles: return ObjectiveType::Smile;
        case TournamentTargetType::Keys: return ObjectiveType::MatchKey;
        // Feedback, fuel and scores have no objective here.
        default: return ObjectiveType::None;
    }
}

TournamentScoresAggregator::TournamentScoresAggregator() { Listen<&TournamentScoresAggregator::OnLevelEnd>(level.OnEnd); }

int TournamentScoresAggregator::GetScore(TournamentTargetType points) const {
    const ObjectiveType type = ObjectiveOf(points);
    return level.IsIn(Hotels::NewestOfItsLine) ? decors.Multiply(type, level.Earned(type)) : 0;
}

int TournamentScoresAggregator::GetApproximateMaxScore(TournamentTargetType points) const {
    // This local hides the member of the same name, which GetScore reads.
    const LevelInfo* level = superHard.FindCurrentLevelInfo();
    if (!level) return 0;
    const int most = points == TournamentTargetType::Likes    ? level->ApproximateMaxLikes()
                     : points == TournamentTargetType::Smiles ? level->ApproximateMaxSmiles()
                     : points == TournamentTargetType::Keys   ? level->ApproximateMaxKey()
                                                              : 0;
    // The multiplier of the decors, which GetScore applies, isn't part of this estimate.
    return superHard.IsOnSuperHardLevel() ? SuperHardLevelController::MultiplyLevelReward(most) : most;
}

void TournamentScoresAggregator::OnLevelEnd(bool isWon) {
    if (const int score = isWon ? GetScore(target) : 0; score != 0) OnScoreEarned(score);
}

}
