#pragma once
#include "engine/task/Task.h"
#include "merge/MergeModel.h"
#include "meta/levels/LevelInPlay.h"

namespace velmora {

class AdsController;
class SuperHardLevelController;
struct LevelInfo;

/// Where ingredients come from: won levels, films, crystals.
class MergeIngredients : public Object {
public:
    MergeIngredients();

    const MergeIngredientsConfig& Config() const { return model.EventConfig().ingredientsConfig; }
    /// What the level that is played, or else the next one, brings when it is won; 0: it does not count.
    int GetCurrentLevelWinAmount() const;
    int LastWinIngredientsIncome() const { return lastIncome; }   // 0 after one that brought none
    /// Won, and not seen in the lobby yet.
    int UnShownIngredientsIncome() const;
    void SetIncomeShown();

    bool IsAdsIngredientsReady() const;
    Task<bool> TryShowRewardedAdForPurchasingIngredients();
    bool TryPurchaseIngredientsByCrystals();

private:
    void OnLevelEnd(const Level_End& level);
    int AmountFor(const LevelInfo& info) const;

    MergeModel& model = Inject();
    LevelInPlay& level = Inject();
    IStateProvider& stateProvider = Inject();
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
    AdsController& ads = Inject();
    WalletController& wallet = Inject();
    int lastIncome = 0;
};

}
