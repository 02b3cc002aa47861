/*
 * Runs a shop whose lots change with time or for crystals. On each lobby tick OnSecond checks the
 * saved layout and its age; TakeNewLayout draws another, restarts the wait and forgets the sales.
 * The save holds the layout's id, its start and the purchases per lot, while lots, prices and
 * stock are looked up in the config.
 */
#include "merge/MergeMarket.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "merge/SavedAttic.h"
#include "state/wallet/WalletController.h"
#include "ui/PayOrShowBank.h"

namespace velmora {

MergeMarket::MergeMarket() { Listen<&MergeMarket::OnSecond>(ticker.OnOneSecondTickOnlyLobby); }

DizerUzuzaStoreSaveData& MergeMarket::Saved() const { return SavedAttic(stateProvider).dizerUzuzaStoreSaveData.OrNew(); }

const std::vector<MergeStoreLotConfig>& MergeMarket::GetStoreLotConfigs() const {
    // Gives the returned reference something to point to when the saved id is not in the config.
    static const std::vector<MergeStoreLotConfig> nothing;
    const MergeStoreLotLayoutConfig* layout = model.EventConfig().storeConfig.inLayoutConfigs.Find(Saved().currentLayoutId);
    return layout ? layout->lots : nothing;
}

static DizerUzuzaStoreLotSaveData& Sales(DizerUzuzaStoreSaveData& saved, int lot) {
    const int index = saved.lotDatas.FindIndex([&](const DizerUzuzaStoreLotSaveData& each) { return each.index == lot; });
    if (index >= 0) return saved.lotDatas[index];
    DizerUzuzaStoreLotSaveData& sales = saved.lotDatas.Add();
    sales.index = lot;
    return sales;
}

int MergeMarket::GetRemainingLotStockAmount(int lot) const {
    const auto& lots = GetStoreLotConfigs();
    return lot < 0 || lot >= int(lots.size()) ? 0 : lots[lot].stockAmount - Sales(Saved(), lot).numberOfPurchases;
}

TimeSpan MergeMarket::GetRemainingTimeOfLayout() const {
    const TimeSpan whole = TimeSpan::FromSeconds(model.EventConfig().storeConfig.updateFreaquency);
    // With a wait of 3600 seconds, 600 gone leave 3000; a clock set back before the start leaves
    // 3600, not more. Overdue gives zero or less.
    return std::min(whole, whole - (time.DateTimeNowUtc() - DateTime(Saved().lastUpdateTimeTicks)));   // whatever the clock does
}

void MergeMarket::OnSecond() {
    if (!model.IsEventActive() || model.EventConfig().storeConfig.inLayoutConfigs.Count() == 0) return;
    // A start that lies in the future, after the clock was set back, is drawn to now; otherwise
    // the layout would stay until the clock had caught up.
    Saved().lastUpdateTimeTicks = std::min(Saved().lastUpdateTimeTicks, time.DateTimeNowUtc().Ticks());
    if (GetStoreLotConfigs().empty() || GetRemainingTimeOfLayout() <= TimeSpan()) TakeNewLayout();
}

void MergeMarket::TakeNewLayout() {
    // The current layout is left out unless it is the only one: of A, B and C with A on show, B or
    // C comes.
    std::vector<std::string> others;
    for (const auto& [id, layout] : model.EventConfig().storeConfig.inLayoutConfigs)
        if (id != Saved().currentLayoutId || model.EventConfig().storeConfig.inLayoutConfigs.Count() == 1) others.push_back(id);
    Saved().currentLayoutId = others.empty() ? "" : Random::Shared().ElementOf(others);
    Saved().lastUpdateTimeTicks = time.DateTimeNowUtc().Ticks();
    // Sales are kept by a lot's position, so old ones would count against the new lots.
    Saved().lotDatas.clear();
    StateChangedEvent::Fire();
    LayoutUpdated();
}

bool MergeMarket::TryPurchaseLot(int lot) {
    if (GetRemainingLotStockAmount(lot) <= 0) {
        Log::Info("DizerUzuza. StoreLayout. Can not purchase lot:'{0}'. It exceeds maximum amount of purchases.", lot);
        return false;
    }
    // Stock above zero also proves that the index is in range.
    const MergeStoreLotConfig& config = GetStoreLotConfigs()[lot];
    const WalletFlowMessage message{"merge", "buyout_chip"};
    if (!PayOrShowBank(config.Price(), message)) return false;
    ++Sales(Saved(), lot).numberOfPurchases;
    return wallet.Payroll({{config.chipId, 1}}, message);
}

bool MergeMarket::TryUpdateWithNewRandomLayout() {
    if (!PayOrShowBank({{ItemIds::Crystals, GetUpdatePrice()}}, {"merge", "shop_reload"})) return false;
    TakeNewLayout();
    return true;
}

}
