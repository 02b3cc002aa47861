#pragma once
#include "core/ILiveFeature.h"
#include "core/StateController.h"
#include "engine/task/Task.h"
#include "engine/time/DateTime.h"
#include "merge/MergeModel.h"
#include "meta/levels/LevelInPlay.h"

namespace velmora {

class AdsController;
class SuperHardLevelController;
class Ticker;
class TimeController;
struct LevelInfo;
namespace state::dizer_uzuza {
struct DizerUzuzaStoreSaveData;
}

/// Pays in crystals, or shows the bank to who has too few.
bool PayOrShowBank(int crystals, const WalletFlowMessage& message);
bool PayOrShowBank(const CashData& price, const WalletFlowMessage& message);

/// Where ingredients come from: won levels, films, crystals.
class MergeIngredientsController : public Object {
public:
    MergeIngredientsController();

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
    state::dizer_uzuza::DizerUzuzaEventModelSaveData& Saved() const;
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

/// The flea market on the landing: other things every few hours, each in small numbers.
class MergeStoreController : public Object {
public:
    MergeStoreController();

    const std::vector<MergeStoreLotConfig>& GetStoreLotConfigs() const;
    int GetRemainingLotStockAmount(int lot) const;
    TimeSpan GetRemainingTimeOfLayout() const;
    int GetUpdatePrice() const { return model.EventConfig().storeConfig.updateCrystalPrice; }
    bool TryPurchaseLot(int lot);
    bool TryUpdateWithNewRandomLayout();
    CallbackList<> LayoutUpdated;

private:
    state::dizer_uzuza::DizerUzuzaStoreSaveData& Saved() const;
    void OnSecond();
    void TakeNewLayout();

    MergeModel& model = Inject();
    IStateProvider& stateProvider = Inject();
    TimeController& time = Inject();
    Ticker& ticker = Inject();
    WalletController& wallet = Inject();
};

}
