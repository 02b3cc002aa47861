#pragma once
#include "core/settings/RemoteSwitch.h"
#include "expedition/Expedition.h"
#include "expedition/logbook/ExpeditionBattlePassModel.h"

namespace velmora {

/// Something that stamps buy.
struct ExpeditionBattlePassTokenShopLotData {
    CashData reward, price;
};

/// The logbooks: each expedition has its own, if it has one at all. They sleep until "ExpeditionBattlePassRemote" is there.
///
/// What is paid for never gets lost: stamps and tickets wait for their expedition's logbook, or for another one when that has closed.
class ExpeditionBattlePassController : public Object {
public:
    ExpeditionBattlePassController();
    Expeditions& expeditions = Inject();
    ExpeditionBattlePassModel main{expeditions.main}, temporary{expeditions.temporary};

    /// Of the expedition that is in play.
    ExpeditionBattlePassModel& InPlay();
    bool IsActive() { return InPlay().IsActive(); }

    // What comes from outside may name its expedition: "Default" or "Temporary".
    ExpeditionBattlePassModel* OfType(std::string_view expeditionType);   // null: there is no such type
    void ReceiveTokens(ExpeditionBattlePassModel& wanted, int amount, const WalletFlowMessage& message);
    /// One that its expedition has already, or that comes too late for it, is for another logbook.
    void ReceiveTicket(ExpeditionBattlePassModel& wanted, const WalletFlowMessage& message);

    // The shop
    std::vector<ExpeditionBattlePassTokenShopLotData> CurrentLotDatas();
    bool TryBuyLot(const ExpeditionBattlePassTokenShopLotData& lot);

private:
    Task<> Start();
    void OpenMain() { Open(main); }
    void OpenTemporary() { Open(temporary); }
    void Open(ExpeditionBattlePassModel& logbook);
    ExpeditionBattlePassModel* TakerOf(std::string_view item, ExpeditionBattlePassModel& wanted);   // null: it has to wait
    void PayOwed();

    RemoteSwitch remote{"ExpeditionBattlePassRemote"};
    WalletController& wallet = Inject();
};

}
