#pragma once
#include "level/offers/HotelOffers.h"
#include "level/upgrades/IUpgradePayments.h"
#include "messages/ActiveHotelOpenOfferState.h"
#include "messages/HotelOpenOfferState.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class HotelLocationInfosFacade;
class LocationDataProvider;
class UpgradeShop;
class WalletController;
template <class T> class ApplicationConfig;

class HotelOpenOfferFacade;

/// Gives "HotelOpenOfferUpgrades", which nobody keeps: what that hotel lacks is on its way at once.
class HotelOpenOfferUpgradesWalletController : public IExternalWalletController {
public:
    explicit HotelOpenOfferUpgradesWalletController(const HotelOpenOfferFacade& offers);

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    void Deliver(const std::string& branch, const std::string& hotel);

    const HotelOpenOfferFacade& offers;
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    ProgressControllerFacade& progress = Inject();
    Lazy<LocationDataProvider> locations = Inject();
    TimeController& time = Inject();
};

/// Furnishes the hotel that is played: all upgrades at once that the player still lacks. It is over when he lacks none.
class HotelOpenOfferFacade : public SavedHotelOffers<state::offers::HotelOpenOfferState>, public IUpgradePayments {
public:
    explicit HotelOpenOfferFacade(ApplicationConfig<HotelOpenOfferDataSet>& config = Inject());

    /// What runs in the hotel where the player is.
    std::optional<ActiveOffer> CurrentHotelActiveOffer() const;
    /// The upgrades that such an offer brings into a hotel at that level.
    std::vector<std::string> GetAffectedUpgradeIds(std::string_view branch, LevelId level) const;
    /// From this level of a hotel on it is sold.
    int FirstLevelOf(std::string_view branch, LevelId hotel) const;
    /// Whether the offer of the hotel that is played would bring it.
    bool IsBrought(const std::string& upgradeId) const;
    bool IsStillToBePaid(const std::string& upgradeId) const override;

    /// The player has closed the window without buying: the journal reminds him until he has opened it. Not in the save.
    bool ContainsWidgetNotification(const std::string& scheduleId) const { return reminder == scheduleId; }
    void SetWidgetNotification(std::string scheduleId);

private:
    state::offers::HotelOpenOfferState& State() const override;
    static const HotelOpenOfferScheduleData& Furniture(const HotelOfferScheduleData& schedule) {
        return static_cast<const HotelOpenOfferScheduleData&>(schedule);
    }
    bool IsHere(const HotelOfferScheduleData& schedule) const;
    bool IsAnyMissing(const HotelOfferScheduleData& schedule) const;
    bool CanBegin(const HotelOfferScheduleData& schedule) const override { return IsHere(schedule) && IsAnyMissing(schedule); }
    /// Elsewhere nobody can say.
    bool IsOver(const ActiveOffer& offer) const override { return IsHere(*offer.ScheduleData) && !IsAnyMissing(*offer.ScheduleData); }
    bool CountsAsPurchased() const override { return false; }
    DateTime EndOf(const HotelOfferScheduleData& schedule, DateTime start, const LiveopsConfigData& dates) const override;
    std::string PurchaseId(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const override {
        return schedule.scheduleId + "_" + offer.offerId;
    }
    CashData RewardOf(const HotelOfferScheduleData& schedule, const HotelOfferData& offer) const override;

    const HotelOpenOfferDataSet& data;
    UpgradeShop& shop = Inject();
    HotelOpenOfferUpgradesWalletController upgrades{*this};
    std::string reminder;
};

}
