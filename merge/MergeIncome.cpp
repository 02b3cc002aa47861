/*
 * Brings ingredients and chips to the player: ingredients for won levels, for ads and for
 * crystals, and chips from a store whose lots change with time. Both controllers keep their state
 * in the player's saved data, reached through Saved(). Purchases first go through PayOrShowBank(),
 * and goods are paid out only if it returns true. OnSecond() keeps the store's layout current, and
 * a paid reload uses the same TakeNewLayout().
 */
#include "merge/MergeIncome.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "messages/DizerUzuzaData.h"
#include "messages/PlayerState.h"
#include "shop/ads/AdsController.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"

namespace velmora {

bool PayOrShowBank(int crystals, const WalletFlowMessage& message) { return PayOrShowBank({{ItemIds::Crystals, crystals}}, message); }

bool PayOrShowBank(const CashData& price, const WalletFlowMessage& message) {
    WalletController& wallet = Inject();
    // An empty price succeeds without a debit. A true result means the price is settled; false
    // tells the caller to give nothing.
    if (wallet.CanAfford(price)) return price.IsEmpty() || wallet.Debit(price, message);
    IBankUIProvider::ShowBank("merge");
    return false;
}

// Ingredients

MergeIngredientsController::MergeIngredientsController() { Listen<&MergeIngredientsController::OnLevelEnd>(); }

DizerUzuzaEventModelSaveData& MergeIngredientsController::Saved() const {
    return stateProvider.State().dizerUzuza.OrNew().modelData.OrNew().currentEventSaveData.OrNew();
}

int MergeIngredientsController::AmountFor(const LevelInfo& info) const {
    // Either mark makes a level count as hard. While the event rests the amount is 0.
    const bool isHard = info.IsHard || superHard.IsSuperHardLevelInfo(&info);
    return model.IsEventActive() ? Config().GetWinAmount(info.GetLevelId().level, progress.CurrentProgress().Id(), isHard) : 0;
}

int MergeIngredientsController::GetCurrentLevelWinAmount() const {
    // During a level that level decides, otherwise the one that comes next.
    const bool counts = level.IsPlaying() ? level.IsIn(Hotels::NewestAndNotRenovated) : level.IsNextIn(Hotels::NewestAndNotRenovated);
    const LevelInfo* info = superHard.FindCurrentLevelInfo();
    return counts && info ? AmountFor(*info) : 0;
}

void MergeIngredientsController::OnLevelEnd(const Level_End& end) {
    // Set anew at each level end, so a loss or a level in another hotel puts it back to 0.
    lastIncome = end.Win && level.IsIn(Hotels::NewestAndNotRenovated) ? AmountFor(*end.LevelInfo) : 0;
    if (!lastIncome) return;
    // Adds up until SetIncomeShown() clears it: wins of 3 and 4 leave 7 to be shown.
    Saved().lastShownIngredientsIncome += lastIncome;
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, lastIncome}}, {std::string(progress.CurrentProgress().Id()), "game_play"});
    StateChangedEvent::Fire();
}

int MergeIngredientsController::UnShownIngredientsIncome() const { return Saved().lastShownIngredientsIncome; }
void MergeIngredientsController::SetIncomeShown() {
    Saved().lastShownIngredientsIncome = 0;
    StateChangedEvent::Fire();
}

bool MergeIngredientsController::IsAdsIngredientsReady() const { return ads.IsAdAvailableAndLoaded(AdTypes::DizerUzuzaIngredientsIncome); }

Task<bool> MergeIngredientsController::TryShowRewardedAdForPurchasingIngredients() {
    // The ingredients are paid only after the ad reports success.
    if (!co_await ads.Watch(AdTypes::DizerUzuzaIngredientsIncome)) co_return false;
    wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, Config().ingredientsForWatchingAd}}, {"merge", "ads"});
    co_return true;
}

bool MergeIngredientsController::TryPurchaseIngredientsByCrystals() {
    if (!PayOrShowBank(Config().priceOfPurchasingIngredientsByCrystals, {"merge", "buyout_ingredient"})) return false;
    return wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, Config().ingredientsForPurchasingByCrystals}}, {"merge", "purchase"});
}

// The market

MergeStoreController::MergeStoreController() { Listen<&MergeStoreController::OnSecond>(ticker.OnOneSecondTickOnlyLobby); }

DizerUzuzaStoreSaveData& MergeStoreController::Saved() const {
    return stateProvider.State().dizerUzuza.OrNew().modelData.OrNew().currentEventSaveData.OrNew().dizerUzuzaStoreSaveData.OrNew();
}

const std::vector<MergeStoreLotConfig>& MergeStoreController::GetStoreLotConfigs() const {
    // Static, because a reference to it is returned and must outlive the call.
    static const std::vector<MergeStoreLotConfig> nothing;
    const MergeStoreLotLayoutConfig* layout = model.EventConfig().storeConfig.inLayoutConfigs.Find(Saved().currentLayoutId);
    return layout ? layout->lots : nothing;
}

// Finds the record of a lot or adds one. A record is known by its index field and not by its
// place: if lot 4 is asked for first, it lies at place 0.
static DizerUzuzaStoreLotSaveData& Sales(DizerUzuzaStoreSaveData& saved, int lot) {
    const int index = saved.lotDatas.FindIndex([&](const DizerUzuzaStoreLotSaveData& each) { return each.index == lot; });
    if (index >= 0) return saved.lotDatas[index];
    DizerUzuzaStoreLotSaveData& sales = saved.lotDatas.Add();
    sales.index = lot;
    return sales;
}

int MergeStoreController::GetRemainingLotStockAmount(int lot) const {
    const auto& lots = GetStoreLotConfigs();
    // A lot outside the layout has no stock, which also makes TryPurchaseLot() refuse it. For a
    // valid lot the question alone adds a sales record if there was none.
    return lot < 0 || lot >= int(lots.size()) ? 0 : lots[lot].stockAmount - Sales(Saved(), lot).numberOfPurchases;
}

TimeSpan MergeStoreController::GetRemainingTimeOfLayout() const {
    const TimeSpan whole = TimeSpan::FromSeconds(model.EventConfig().storeConfig.updateFreaquency);
    // With 3600 seconds in all and a last update that seems 600 seconds ahead, the difference is
    // 4200 and the limit makes it 3600. After 4000 seconds it is -400, which OnSecond() takes as
    // run out.
    return std::min(whole, whole - (time.DateTimeNowUtc() - DateTime(Saved().lastUpdateTimeTicks)));   // whatever the clock does
}

void MergeStoreController::OnSecond() {
    if (!model.IsEventActive() || model.EventConfig().storeConfig.inLayoutConfigs.Count() == 0) return;
    // If the clock was set back, the saved time comes down to now; otherwise the layout would stay
    // until the clock had caught up.
    Saved().lastUpdateTimeTicks = std::min(Saved().lastUpdateTimeTicks, time.DateTimeNowUtc().Ticks());
    if (GetStoreLotConfigs().empty() || GetRemainingTimeOfLayout() <= TimeSpan()) TakeNewLayout();
}

void MergeStoreController::TakeNewLayout() {
    std::vector<std::string> others;
    // Leaves out the present layout, so that a change shows something new, unless it is the only
    // one there is.
    for (const auto& [id, layout] : model.EventConfig().storeConfig.inLayoutConfigs)
        if (id != Saved().currentLayoutId || model.EventConfig().storeConfig.inLayoutConfigs.Count() == 1) others.push_back(id);
    Saved().currentLayoutId = others.empty() ? "" : Random::Shared().ElementOf(others);
    Saved().lastUpdateTimeTicks = time.DateTimeNowUtc().Ticks();
    // Sales are kept by lot index, so old ones would count against the new lots. This comes before
    // LayoutUpdated(), whose listeners then find full stock.
    Saved().lotDatas.clear();
    StateChangedEvent::Fire();
    LayoutUpdated();
}

bool MergeStoreController::TryPurchaseLot(int lot) {
    if (GetRemainingLotStockAmount(lot) <= 0) {
        Log::Info("DizerUzuza. StoreLayout. Can not purchase lot:'{0}'. It exceeds maximum amount of purchases.", lot);
        return false;
    }
    // A remaining stock above 0 has proved that the index lies within the list.
    const MergeStoreLotConfig& config = GetStoreLotConfigs()[lot];
    const WalletFlowMessage message{"merge", "buyout_chip"};
    if (!PayOrShowBank(config.Price(), message)) return false;
    // Counted after the payment, so a refused one takes nothing from the stock.
    ++Sales(Saved(), lot).numberOfPurchases;
    return wallet.Payroll({{config.chipId, 1}}, message);
}

bool MergeStoreController::TryUpdateWithNewRandomLayout() {
    // The old layout stays, with its sales and its time, if the price is not paid.
    if (!PayOrShowBank(GetUpdatePrice(), {"merge", "shop_reload"})) return false;
    TakeNewLayout();
    return true;
}

}
