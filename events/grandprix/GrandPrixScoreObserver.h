#pragma once
#include "engine/object/Inject.h"
#include "meta/levels/LevelInPlay.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class GrandPrixPersonalRewardsModel;
class GrandPrixServerDataModel;
class ObjectivesController;
class TournamentController;

/// The points of the race: each order of its levels brings some, and so does what a level forbids. They count once it is won. Rewards may
/// hold points too.
class GrandPrixScoreObserver : public IExternalWalletController {
public:
    GrandPrixScoreObserver();

    int CurrentLevelScore() const;   // after a level what that had brought
    int PrevLevelTotalScore = 0;     // of the last one, when it was won
    int PrevLevelBaseScore = 0, PrevLevelObjectivesReward = 0;

    void ApplyScore(int score, const WalletFlowMessage& message);

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget&) override;

private:
    int ObjectivesReward() const;
    void OnLevelEnd(bool isWon);

    LevelInPlay& played = Inject();
    GrandPrixServerDataModel& race = Inject();
    GrandPrixPersonalRewardsModel& presents = Inject();
    TournamentController& tournaments = Inject();
    ObjectivesController& objectives = Inject();
};

}
