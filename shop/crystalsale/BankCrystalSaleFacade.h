#pragma once
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "messages/BankCrystalSaleData.h"
#include "shop/OfferKind.h"
#include "shop/crystalsale/BankCrystalSaleDataSet.h"
#include "state/wallet/BankCrystalSaleUtils.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class AnalyticsController;
class BankCrystalSaleWalletController;
class IStateProvider;
class OffersFiltersController;
class PurchasesController;
class PurchasingAnalyticsController;
class TimeController;
struct Window_Show;
template <class T> class ApplicationConfig;

/// For some minutes or some purchases, the bank's packs of crystals bring more of them.
///
/// An item begins it, which any reward may hold. It waits in the save until the lobby has a moment for it.
/// OnRunningChanged tells of sales, items and dates.
class BankCrystalSaleFacade : public StateControllerBase, public OfferKind {
public:
    void PostLoad() override;

    // The sale that runs
    bool HasActiveSale() const;
    TimeSpan TimeLeft() const;
    int MultiplierPercent() const;   // 100: none runs
    int TotalPurchaseCount() const;
    int PurchasesLeft() const;   // without those that are to be paid later
    bool CanUseSale(const Offer& offer) const;   // it brings more now

    // What the player has to begin one with
    bool IsFeatureEnabled() const { return remote.State() == SwitchState::On; }
    /// One that begins a sale, or makes the running one longer.
    std::optional<BankCrystalSaleItemData> TryGetAvailableToStartSaleItem() const;
    bool CanActivateSale(const BankCrystalSaleItemData& item) const;
    /// Uses up one such item.
    bool TryActivateSale(const BankCrystalSaleItemData& item);
    void AddSaleItem(std::string_view itemId, const WalletFlowMessage& message);
    void RemoveSaleItem(std::string_view itemId);
    int GetSaleItemCount(const BankCrystalSaleItemData& item) const;

    // At its dates
    /// Of the date that is now, unless he has had it, or the sale that runs is another one.
    std::optional<CashData> TryGetScheduleReward() const;
    /// Gives that, with all that is in it, and begins the sale. Nothing: there is none.
    std::optional<CashData> TryActivateScheduleSale();

    // For testers
    void DeactivateActiveSale();
    void DebugClear();   // also his items, and which dates he has had

    std::string_view KindName() const override { return "BankCrystalSale"; }
    void ModifyReward(const Offer& offer, CashData& reward) override;
    std::string GetSaleIdByOffer(const Offer& offer) const override;
    void OfferPurchased(const Offer& offer) override;

private:
    BankCrystalSaleData& Saved() const;
    Shared<BankCrystalSaleActiveSaleData> Active() const { return Saved().activeSaleData; }
    std::string SaleId() const;
    const LiveopsConfigData* ActiveSchedule() const;
    void NoteReceived(const std::string& scheduleId);
    Task<> AskRemoteSettings();
    void KeepWithinClock();
    void Tick();
    void OnWindowShow(const Window_Show& event);
    void TellChange();

    RemoteSwitch remote{"BankCrystalSale"};
    EventSchedule schedule;
    std::string lastSchedule;   // as it was told
    BankCrystalSaleWalletController& items = Inject();
    ApplicationConfig<BankCrystalSaleDataSet>& config = Inject();
    IStateProvider& state = Inject();
    OffersFiltersController& filters = Inject();
    TimeController& time = Inject();
    AnalyticsController& analytics = Inject();
    Lazy<PurchasesController> purchases = Inject();
    Lazy<PurchasingAnalyticsController> purchaseAnalytics = Inject();
};

/// Takes the items out of all that the player is given.
class BankCrystalSaleWalletController : public IExternalWalletController {
public:
    BankCrystalSaleWalletController();
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    Lazy<BankCrystalSaleFacade> sale = Inject();
};

}
