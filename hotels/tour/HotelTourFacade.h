#pragma once
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/record/OrderedMap.h"
#include "hotels/tour/HotelTour.h"
#include "messages/AdTypes.h"
#include <deque>

namespace velmora {

class AdsController;
class BundlesController;
class DependenciesOfOptionalFeatures;
class HotelLocationInfosFacade;
class IStateProvider;
class LocksController;
class ProgressControllerFacade;
class PurchasesController;
struct OnSwitchLocationBalance;
struct ProgressJump;
namespace state::hotel_tour {
struct HotelTourData;
}

/// What was shown on this device, for each hotel.
struct HotelTourPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "HotelTour";
    static constexpr int LocalVersion = 0;
    OrderedMap<std::string, int> lastLevel;           // to which the car has driven
    OrderedMap<std::string, int> progressBarLevel;    // to which the lobby's bar has grown
    OrderedMap<std::string, bool> hasTicketChanged;   // the locks are still to be opened
    bool isTutorialShown = false;
    bool isPaidRowShown = false;   // what a ticket would bring, beside a present of the first tour
    void Describe(Fields& f) { f(FIELDS(lastLevel, progressBarLevel, hasTicketChanged, isTutorialShown, isPaidRowShown)); }
};

struct HotelTourRemoteData {
    bool adsForFreeRewardEnabled = false, showAdsPopup = true;
    void Describe(Fields& f) { f(FIELDS(adsForFreeRewardEnabled, showAdsPopup)); }
};

/// The tours of all hotels that have one. They begin with the second hotel; before that, and in all other hotels, levels lead to the chests
/// of their chapters.
class HotelTourFacade : public Object {
public:
    HotelTourFacade();

    bool IsUnlocked();
    /// None where no tour runs.
    HotelTour* Of(std::string_view hotel);
    HotelTour* Current();   // of the hotel where the player is
    /// The same, as soon as all that it shows is here.
    HotelTour* Visible();
    bool HasWaitingPresents();   // of this hotel, to be handed out
    /// A hotel that the player has left while presents were waiting: the one before this, or any for which he has a ticket.
    HotelTour* Left();
    CallbackList<> StateRefreshed;   // the player is elsewhere, or has more

    /// Each hotel has a ticket of its own, and keeps it whatever becomes of its tour.
    bool HasTicketByLocationName(const std::string& hotel) const;
    void SetHasTicketByLocationName(const std::string& hotel, bool hasTicket);
    /// He has none, and none is on its way.
    bool IsTicketOnSale(const HotelTour& tour);

    /// Presents of the hotel where the player is cost an ad, if he has begun his tour there from its start and has no ticket.
    bool AreAdsOffered(const HotelTour& tour);
    bool ShowAdsPopup() const { return settings.showAdsPopup; }
    /// Pays when it was seen.
    Task<bool> StartWatchingAdForReward(std::string hotel, int mark);

    PersistentDataProvider<HotelTourPersistentData> seen;
    bool DebugJumpSetAdsEnabled = true;

private:
    friend class HotelTour;
    state::hotel_tour::HotelTourData& Saved() const;
    Task<> LoadSettings();
    HotelTour* Find(std::string_view hotel);
    std::deque<HotelTour>& Tours();
    bool IsBeforeOpening(const HotelTour& tour) const;

    void Begin();
    void MigrateOldSaves();
    void OnJump(const ProgressJump& jump);
    void OnBalance(const OnSwitchLocationBalance& event);
    void OnTourChanged() { StateRefreshed(); }

    AdsController& ads = Inject();
    BundlesController& bundles = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    LocksController& locks = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<PurchasesController> purchases = Inject();
    RemoteSwitch remote{"HotelTourRemoteData", SwitchState::On, "HotelTour"};
    HotelTourRemoteData settings;
    std::deque<HotelTour> tours;   // of all hotels
};

}
