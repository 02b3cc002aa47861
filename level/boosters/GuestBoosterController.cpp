/*
 * Turns a spent guest booster into a visitor and remembers which kinds still wait for a room.
 * Booster_Spent asks the hotel's config for the guest, and his kind then stays in activeGuests
 * until a move-in order carrying the same booster name is finished or expires, or the next level
 * is prepared. ActiveGuestChanged tells listeners of each such change. The controller also hands
 * out the starting amounts and keeps the tutorial and notification flags in the saved state.
 */
#include "level/boosters/GuestBoosterController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "level/boosters/GuestBoosterHotelResourceConfig.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/goals/ObjectivesController.h"
#include "level/orders/MoveInOrder.h"
#include "level/orders/OrderModifiers.h"
#include "level/people/Guest.h"
#include "level/session/AdditionalGuestSpawner.h"
#include "messages/BoosterState.h"
#include "messages/BoostersState.h"
#include "messages/GuestBoosterState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocksController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BoostersDataSet.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

namespace {

const Installer guestBoosterInstaller("GuestBoosterInstaller",
                                      [](Container& c) { c.Single<GuestBoosterController>().As<IStateControllerInterface>(); });

/// What such a guest orders pays as his booster says.
class GuestBoosterOrderModifierAsset : public OrderModifierAsset {
public:
    void Describe(Fields& f) override { f(FIELDS(boosterName)); }
    // EndVisit reads this name back from the order; it is the link between an order and the
    // booster that called its guest.
    void Modify(IOrder& order) const override { order.SetUsedBooster(boosterName); }

private:
    BoosterName boosterName = BoosterName::None;
};
const bool guestBoosterControllerAreKnown =
    (Kinds<OrderModifierAsset>::Add<GuestBoosterOrderModifierAsset>(), ComponentTypes::Add<GuestBoosterHotelResourceConfig>(), true);
}

void GuestBoosterHotelResourceConfig::Describe(Fields& f) { f(FIELDS(resourceDictionary, moveIn, moveOut)); }

// The result is empty for an unknown booster, without a spawner in the scene, or when LetIn brings
// nobody; OnBoosterSpent gives the booster back in each case.
Ref<Guest> GuestBoosterHotelResourceConfig::Spawn(BoosterName booster) {
    const GuestBoosterHotelResourceData* data = resourceDictionary.Find(booster);
    const Ref<Guest> guest = data && spawner ? spawner->LetIn(data->guestAsset, data->logicBehavior) : Ref<Guest>();
    if (!guest) return {};
    guest->LogicBehavior->SetIfPresent("MoveIn", moveIn);
    guest->LogicBehavior->SetIfPresent("MoveOut", moveOut);
    return guest;
}

GuestBoosterController::GuestBoosterController() {
    remote.Ask();
    Listen<&GuestBoosterController::OnLevelPrepare>();
    Listen<LoadingHotelComplete, &GuestBoosterController::TryUnlockBoosters>();
    Listen<&GuestBoosterController::OnBoosterSpent>();
    Listen<&GuestBoosterController::OnOrderFinished>();
    Listen<&GuestBoosterController::OnOrderExpired>();
    WalletController& wallet = Inject();
    Listen<&GuestBoosterController::OnBoosterChanged>(wallet.OnBoosterChanged);
}

bool GuestBoosterController::IsActive() const { return remote.State() == SwitchState::On || remote.State() == SwitchState::Asleep; }

bool GuestBoosterController::IsGuestBooster(BoosterName booster) const {
    return std::ranges::count(config.DataSet().GuestBoosterDataList(), booster, &GuestBoosterData::boosterName) > 0;
}

// The set allows one visitor of each kind, so a baron does not keep a joker away. The hotel is
// tested before Knows, as a scene may have no such config.
bool GuestBoosterController::CanUse(BoosterName booster) const {
    return IsGuestBooster(booster) && !activeGuests.contains(booster) && hotel && hotel->Knows(booster) &&
           !LevelGuestSpawnGate::ShouldBlockNewGuests();
}

void GuestBoosterController::TryUnlockBoosters() {
    if (!IsActive()) return;
    for (const GuestBoosterData& each : config.DataSet().GuestBoosterDataList()) {
        // A kind whose tutorShown is set is passed over, which keeps the starting amount from
        // being given again each time a hotel loads or a level is prepared. Locked kinds are tried
        // again on the next call.
        if (boosters.FindBoosterState(each.boosterName).tutorShown || locks.IsLocked(ToText(each.boosterName))) continue;
        boosters.ChangeCount(each.boosterName, each.defaultAmount);
        boosters.PassBoosterTutor(each.boosterName);
        boosters.AnnounceCount(each.boosterName);
        StateChangedEvent::Fire();
    }
}

void GuestBoosterController::OnLevelPrepare(const Level_Prepare& level) {
    // The set is emptied before the first callback, so a listener that asks CanUse no longer finds
    // any kind taken, and the loop runs over its own copy.
    for (BoosterName gone : std::exchange(activeGuests, {})) ActiveGuestChanged(gone);
    if (!level.IsRetryLevel) TryUnlockBoosters();
}

/// Who could not come costs nothing.
void GuestBoosterController::OnBoosterSpent(const Booster_Spent& e) {
    if (!IsGuestBooster(e.BoosterName)) return;
    if (!hotel || !hotel->Spawn(e.BoosterName)) {
        // Gives back the one that was spent: a player with 1 booster ends with 1 again, and
        // neither the guest total nor activeGuests is touched.
        boosters.ChangeCount(e.BoosterName, 1);
        return boosters.AnnounceCount(e.BoosterName);
    }
    if (IGuestObjective& guests = objectives->GuestsObjective; guests.IsActive()) guests.AddTotalGuestCount(1);
    // Goes in before the callback, because whoever answers it by asking CanUse must already find
    // this kind taken.
    activeGuests.insert(e.BoosterName);
    ActiveGuestChanged(e.BoosterName);
    Log::Info("[GuestBooster] {0} has come", e.BoosterName);
}

void GuestBoosterController::OnOrderFinished(const Order_Finished& e) { EndVisit(*e.Order); }
void GuestBoosterController::OnOrderExpired(const Objective_OrderExpired& e) { EndVisit(*e.Order); }

/// He has his room, or has given up waiting for it.
void GuestBoosterController::EndVisit(const IOrder& order) {
    const BoosterName booster = order.UsedBooster();
    // Only a move-in order ends the visit, so other orders of the same guest change nothing. The
    // erase comes last and returns 0 for a kind that is no longer in the set, which keeps
    // ActiveGuestChanged from firing twice for one visit.
    if (booster != BoosterName::None && dynamic_cast<const MoveInOrder*>(&order) && activeGuests.erase(booster) > 0)
        ActiveGuestChanged(booster);
}

void GuestBoosterController::OnBoosterChanged(BoosterName booster, int difference, WalletFlowMessage) {
    // A gain raises the notification and a loss clears it: a difference of 1 sets it, -1 takes it
    // away. Once the level tutorial is marked as shown, the flag is no longer changed from here.
    if (IsActive() && IsGuestBooster(booster) && !IsTutorShown(GuestBoosterController::LevelTutorId)) SetActiveNotification(difference > 0);
}

void GuestBoosterController::SetActiveNotification(bool isActive) {
    // Without this check each further booster gained would report a state change and call the
    // listeners for nothing.
    if (isActive == IsActiveNotification()) return;
    Mark("IsActiveNotification", isActive);
    NotificationStateChanged();
}

bool GuestBoosterController::IsMarked(const char* flag) const {
    const auto& saved = state.State().boosters;
    // Find gives a pointer, so a flag never written reads as false, just as a missing record does.
    const bool* isSet = saved && saved->guestBoosterState ? saved->guestBoosterState->flags.Find(flag) : nullptr;
    return isSet && *isSet;
}

void GuestBoosterController::Mark(const char* flag, bool isSet) {
    // Creates the records on the way if they are absent. Tutorial ids and the notification share
    // this one map, so a new flag needs a name of its own.
    state.State().boosters.OrNew().guestBoosterState.OrNew().flags.Set(flag, isSet);
    StateChangedEvent::Fire();
}

}
