#pragma once
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "hotels/special/ExternalBranchHotelWalletController.h"
#include "state/progress/ExternalBranchHotelSaveProvider.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/LocationInfo.h"
#include "state/wallet/CashData.h"

namespace velmora {

class ConditionProvider;
class DependenciesOfOptionalFeatures;
class HotelLocationInfosFacade;
class ProgressControllerFacade;
class WalletController;
class WalletEventsHelper;

/// What this device has shown of a branch.
struct BonusHotelPersistentData : PersistentDataBase {
    static constexpr int LocalVersion = 0;
    // In files each of these two has the name of the other.
    bool wasFirstHotelShown = false;
    bool wasFirstOpeningShown = false;
    int bonusHotelCountShown = 0;              // on the map
    std::string expeditionUnlockedHotelName;   // to this one a lesson leads first

    void Describe(Fields& f) {
        f("isFirstOpeningBonusHotelActivityShown", wasFirstHotelShown);
        f("isShownFirstAvailableForDisplayBonusHotel", wasFirstOpeningShown);
        f(FIELDS(bonusHotelCountShown, expeditionUnlockedHotelName));
    }
};

/// A line of special hotels beside the core game. Each is entered with a ticket, which the branch's own keys buy, or crystals,
/// or which is a reward: its id is the hotel's name. The remote setting of the branch turns it on.
class ExternalBranchHotelFacadeBase : public Object {
public:
    explicit ExternalBranchHotelFacadeBase(std::string_view id);
    /// Null for the core game.
    static ExternalBranchHotelFacadeBase* Find(std::string_view branch);

    const HotelBranch& branch;
    std::string_view BranchId() const { return branch.id; }
    PersistentDataProvider<BonusHotelPersistentData> shown{branch.file};

    // The branch
    bool IsRemoteDataEnabled() const { return remote.State() == SwitchState::On; }
    /// The player may see it, and all that it needs is here.
    bool IsEventActive() const;
    bool IsAnyConditionsMet();
    CallbackList<> StateRefreshed;
    /// The player looks for it.
    void ExternalTryCheckUnlock();

    // Its hotels
    bool IsTicketId(std::string_view item) const { return bool(FindHotel(item)); }
    bool HasTicket(const std::string& hotel) const { return saved.HasTicket(hotel); }
    bool HasAnyTicket() const { return saved.HasAnyTicket(); }
    void SetHasTicket(const std::string& hotel, bool active);
    CallbackList<bool, std::string> HasTicketChanged;

    bool IsHotelConditionsMet(const std::string& hotel);
    /// Once its conditions were met it stays on the map.
    bool IsHotelAvailableForDisplay(const std::string& hotel);
    bool IsHotelUnlock(const std::string& hotel) { return IsHotelAvailableForDisplay(hotel) || HasTicket(hotel); }
    CallbackList<> AvailableForDisplayHotelChanged;

    // What they cost
    int GetHotelPrice(std::string_view hotel) const;   // in keys
    CashData PriceInKeys(std::string_view hotel) const { return {{branch.keyItem, GetHotelPrice(hotel)}}; }
    int GetHotelCrystalPrice(std::string_view hotel) const;
    bool CanAffordHotel(std::string_view hotel) const;
    bool CanAffordAnyHotel() const;
    /// For that many keys. An offer may ask for less than the hotel's price.
    bool TryAddTicket(const std::string& hotel, const CashData& price);
    /// Without enough crystals the bank opens.
    bool TryUnlockHotelForCrystals(const std::string& hotel);

    // Keys
    int GetKeyAmount() const { return keys.Count(); }
    CallbackList<ItemCountDiff> OnKeysChanged;

    /// For testers.
    void Reset();

private:
    friend class ExternalBranchHotelWalletController;
    Task<> Initialize();
    void TryActivateState(bool forceCheck);
    bool TryCheckUnlock(bool forceCheck);
    void CheckAvailableHotelForFeatureActivation();
    void OnLobby() { TryActivateState(false); }
    void OnResolveConflict();
    void TellKeysChanged(const ItemCountDiff& change);

    LocationInfoRef FindHotel(std::string_view hotel) const;
    bool IsForSale(const std::string& hotel) const;
    void AddTicket(const std::string& hotel);
    WalletFlowMessage GetAnalyticMessageForAddHotelTicket(const std::string& hotel) const;

    ExternalBranchHotelSaveProvider saved{branch};
    ExternalBranchHotelWalletController keys{*this};
    RemoteSwitch remote{std::string(branch.remoteKey)};
    bool isActive = false;

    ConditionProvider& conditions = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    ProgressControllerFacade& progress = Inject();
    WalletController& wallet = Inject();
    WalletEventsHelper& statistics = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

struct BonusHotelFacade : ExternalBranchHotelFacadeBase {
    BonusHotelFacade();
};
struct AlternativeHotelFacade : ExternalBranchHotelFacadeBase {
    AlternativeHotelFacade();
};
struct RenovationHotelFacade : ExternalBranchHotelFacadeBase {
    RenovationHotelFacade();
};

}
