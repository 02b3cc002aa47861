#pragma once
#include "core/SceneSingleton.h"
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "messages/BoosterName.h"
#include <set>

namespace velmora {

class BoostersController;
class BoostersDataSet;
class GuestBoosterHotelResourceConfig;
class IOrder;
class IStateProvider;
class LocksController;
class ObjectivesController;
class WalletController;
template <class T> class ApplicationConfig;
struct Booster_Spent;
struct Level_Prepare;
struct Objective_OrderExpired;
struct Order_Finished;
struct WalletFlowMessage;

/// Boosters that call somebody into the hotel whom one remembers: a lady to whom everything comes in gold, a baron who pays double, a
/// joker who likes any room. Each of them comes again when he has his room.
class GuestBoosterController : public StateControllerBase {
public:
    /// Its lessons, which come in this order.
    static constexpr const char *LevelTutorId = "GuestBoosterLevelTutor", *CoreTutorId = "GuestBoosterCoreTutor",
                                *ExpeditionTutorId = "GuestBoosterExpeditionTutor";

    GuestBoosterController();

    bool IsActive() const;   // also as long as no remote setting has come
    bool IsGuestBooster(BoosterName booster) const;
    /// He is not there already, this hotel knows him, and the level lets guests in.
    bool CanUse(BoosterName booster) const;
    CallbackList<BoosterName> ActiveGuestChanged;

    /// Those whose level has come, each with a few to begin with.
    void TryUnlockBoosters();

    /// The journal has something new for who does not know such guests yet.
    bool IsActiveNotification() const { return IsMarked("IsActiveNotification"); }
    void SetActiveNotification(bool isActive);
    CallbackList<> NotificationStateChanged;

    bool IsTutorShown(const char* id) const { return IsMarked(id); }
    void SetTutorShown(const char* id) { Mark(id, true); }

private:
    void OnLevelPrepare(const Level_Prepare& level);
    void OnBoosterSpent(const Booster_Spent& e);
    void OnOrderFinished(const Order_Finished& e);
    void OnOrderExpired(const Objective_OrderExpired& e);
    void OnBoosterChanged(BoosterName booster, int difference, WalletFlowMessage);
    void EndVisit(const IOrder& order);
    bool IsMarked(const char* flag) const;
    void Mark(const char* flag, bool isSet);

    std::set<BoosterName> activeGuests;   // who is in the level, and has no room yet
    RemoteSwitch remote{"GuestBooster", SwitchState::On};
    ApplicationConfig<BoostersDataSet>& config = Inject();
    BoostersController& boosters = Inject();
    LocksController& locks = Inject();
    IStateProvider& state = Inject();
    Lazy<ObjectivesController> objectives = Inject();
    SceneSingleton<GuestBoosterHotelResourceConfig> hotel;
};

}
