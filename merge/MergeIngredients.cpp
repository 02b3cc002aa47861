/*
 * Pays ingredients into the wallet from three sources: a won level, a watched film and crystals.
 * The level's end starts the first, and its amount is kept twice: in lastIncome for the windows
 * around the level, and in the save until SetIncomeShown clears it. AmountFor gives both the
 * forecast and the payment, so the two follow one rule.
 */
#include "merge/MergeIngredients.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "merge/SavedAttic.h"
#include "shop/ads/AdsController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include "ui/PayOrShowBank.h"

namespace velmora {

MergeIngredients::MergeIngredients() { Listen<&MergeIngredients::OnLevelEnd>(); }

int MergeIngredients::AmountFor(const LevelInfo& info) const {
    const bool isHard = info.IsHard || superHard.IsSuperHardLevelInfo(&info);
    return model.IsEventActive() ? Config().GetWinAmount(info.GetLevelId().level, progress.CurrentProgress().Id(), isHard) : 0;
}

int MergeIngredients::GetCurrentLevelWinAmount() const {
    // While a level is played its own hotel decides, otherwise that of the next level; without a
    // level info the answer is 0.
    const bool counts = level.IsPlaying() ? level.IsIn(Hotels::NewestAndNotRenovated) : level.IsNextIn(Hotels::NewestAndNotRenovated);
    const LevelInfo* info = superHard.FindCurrentLevelInfo();
    return counts && info ? AmountFor(*info) : 0;
}

void MergeIngredients::OnLevelEnd(const Level_End& end) {
    // A loss or a level elsewhere writes 0 here too, so the amount of an earlier win does not
    // linger.
    lastIncome = end.Win && level.IsIn(Hotels::NewestAndNotRenovated) ? AmountFor(*end.LevelInfo) : 0;
    if (!lastIncome) return;
    // Adds up over several wins: 5 and then 3 leave 8 unseen, while lastIncome is 3.
    SavedAttic(stateProvider).lastShownIngredientsIncome += lastIncome;
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, lastIncome}}, {std::string(progress.CurrentProgress().Id()), "game_play"});
    StateChangedEvent::Fire();
}

int MergeIngredients::UnShownIngredientsIncome() const { return SavedAttic(stateProvider).lastShownIngredientsIncome; }
void MergeIngredients::SetIncomeShown() {
    SavedAttic(stateProvider).lastShownIngredientsIncome = 0;
    StateChangedEvent::Fire();
}

bool MergeIngredients::IsAdsIngredientsReady() const { return ads.IsAdAvailableAndLoaded(AdTypes::DizerUzuzaIngredientsIncome); }

Task<bool> MergeIngredients::TryShowRewardedAdForPurchasingIngredients() {
    if (!co_await ads.Watch(AdTypes::DizerUzuzaIngredientsIncome)) co_return false;
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, Config().ingredientsForWatchingAd}}, {"merge", "ads"});
    co_return true;
}

bool MergeIngredients::TryPurchaseIngredientsByCrystals() {
    // The price is taken first; without it no ingredients are given out.
    if (!PayOrShowBank({{ItemIds::Crystals, Config().priceOfPurchasingIngredientsByCrystals}}, {"merge", "buyout_ingredient"}))
        return false;
    return wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, Config().ingredientsForPurchasingByCrystals}}, {"merge", "purchase"});
}

}
