/*
 * Offers the lots of the current layout by position. Stock and remaining time are worked out from
 * save and config on each call, so listeners of LayoutUpdated have to read them anew.
 */
#pragma once
#include "engine/time/DateTime.h"
#include "merge/MergeModel.h"

namespace velmora {

class Ticker;
class TimeController;
namespace state::dizer_uzuza {
struct DizerUzuzaStoreSaveData;
}

/// The flea market on the landing: other things every few hours, each in small numbers.
class MergeMarket : public Object {
public:
    MergeMarket();

    const std::vector<MergeStoreLotConfig>& GetStoreLotConfigs() const;
    // 0 for a position outside the layout.
    int GetRemainingLotStockAmount(int lot) const;
    // Zero or below once the next layout is due.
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
