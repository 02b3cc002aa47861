/*
 * Turns won levels and rewards from the wallet into points of the race. Both ways end in
 * ApplyScore, which passes the points to the presents and the board, then tells the race and the
 * wallet's listeners. The figures of the last race level stay in the PrevLevel fields.
 */
#include "events/grandprix/GrandPrixScoreObserver.h"
#include "engine/Log.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "level/goals/ObjectivesController.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/CashData.h"
#include "state/wallet/WalletController.h"
#include "tournaments/state/TournamentController.h"

namespace velmora {

GrandPrixScoreObserver::GrandPrixScoreObserver() {
    WalletController& wallet = Inject();
    wallet.SubscribeExternalController(*this);
    Listen<&GrandPrixScoreObserver::OnLevelEnd>(played.OnEnd);
}

int GrandPrixScoreObserver::ObjectivesReward() const {
    int sum = 0;
    // A constraint pays when it is active in the level and its type has coins in the settings; a
    // null pointer means it has none. With 10 and 15 for two active ones the sum is 25.
    for (const ILevelConstraint* constraint :
         std::initializer_list<const ILevelConstraint*>{&objectives.NoExpired, &objectives.NoTrash, &objectives.NoBanished})
        if (const int* points = GeneralConfigs::ObjectivesCoins(constraint->Type()); points && constraint->IsActive()) sum += *points;
    return sum;
}

int GrandPrixScoreObserver::CurrentLevelScore() const {
    return played.Line() == "GrandPrix" ? std::max(0, played.Earned(ObjectiveType::ScorePoints)) : 0;
}

void GrandPrixScoreObserver::OnLevelEnd(bool isWon) {
    // Levels of other lines leave the figures of the last race level as they were.
    if (played.Line() != "GrandPrix") return;
    // A lost level sets all three to 0, and ApplyScore then stops at once. A won one with 40 from
    // orders and 25 from constraints gives 65. They are set before ApplyScore, so whoever it wakes
    // reads the new figures.
    PrevLevelBaseScore = isWon ? CurrentLevelScore() : 0;
    PrevLevelObjectivesReward = isWon ? ObjectivesReward() : 0;
    PrevLevelTotalScore = PrevLevelBaseScore + PrevLevelObjectivesReward;
    ApplyScore(PrevLevelTotalScore, {"sending_points", "level"});
}

void GrandPrixScoreObserver::ApplyScore(int score, const WalletFlowMessage& message) {
    if (score < 1) return;
    // The presents come first, because the message below reads their score as the new total, next
    // to the points just earned.
    presents.HandleScoreEarned(score);
    tournaments.HandleScoreEarned(TournamentMode::GrandPrix, score);
    race.OnFeatureScoreChanged();
    OnInventoryItemChanged({std::string(ItemIds::GrandPrixLeaderBoardScore), presents.GetScore(), score, message});
}

void GrandPrixScoreObserver::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    const int score = reward.GetItemAmount(ItemIds::GrandPrixLeaderBoardScore);
    // A negative amount is logged and dropped. An amount of 0 passes on and ends in ApplyScore.
    if (score < 0) return Log::Error("Negative score reward is not supported! RewardId: {0}. Source: {1}", reward.CashId, message.source);
    ApplyScore(score, message);
}

void GrandPrixScoreObserver::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    if (const int score = reward.GetItemAmount(ItemIds::GrandPrixLeaderBoardScore); score > 0)
        predicted.Add(ItemIds::GrandPrixLeaderBoardScore, score);
}

std::optional<int> GrandPrixScoreObserver::GetItemCount(std::string_view itemId, const WalletTarget&) {
    // Zero means the item is known here but has no balance to show; an empty answer means it is
    // not this controller's item.
    return itemId == ItemIds::GrandPrixLeaderBoardScore ? std::optional(0) : std::nullopt;
}

}
