/*
 * Keeps the player's boosters from the moment they are earned until they are used. Counts, the
 * free charge and the flag that a booster is known live in the saved wallet state, while the list
 * for the level, the preserved set and the record of spending live in this object. Activation or a
 * buff fills the list, Level_Prepare secures what buffs give, SpendActiveBoosters charges for the
 * list, and Level_End empties it except for boosters whose buff still runs. Events tell the rest
 * of the game about changes.
 */
#include "state/wallet/BoostersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "messages/BoosterState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/Amount.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/ItemIds.h"
#include <algorithm>

namespace velmora {

// Searched both ways: by booster in AutoBuff, by buff in OnBuffSet.
static constexpr std::pair<BoosterName, BuffName> autoBuffs[] = {
    {BoosterName::SuperStaff, BuffName::AutoSuperStaff},
    {BoosterName::DoubleIncome, BuffName::AutoDoubleIncome},
    {BoosterName::SuperStation, BuffName::AutoSuperStation},
    {BoosterName::Overtime, BuffName::AutoOvertime},
    {BoosterName::Corvel, BuffName::AutoCorvel},
};

static bool Contains(const std::vector<BoosterName>& list, BoosterName booster) { return std::ranges::find(list, booster) != list.end(); }

BoostersController::BoostersController() {
    Listen<Level_End, &BoostersController::DeactivateAllBoosters>();
    Listen<Level_Out, &BoostersController::ForgetPreserved>();
    Listen<Level_Prepare, &BoostersController::PreserveActiveAutoBoosters>();
    Listen<OnProgressInit, &BoostersController::TryUnlockBoosters>();
    Listen<&BoostersController::OnBuffSet>();
}

void BoostersController::PostLoad() {
    for (const auto& [booster, id] : ItemIds::BoosterItemIds()) AnnounceCount(booster);
    // If progress is not ready yet, the OnProgressInit handler does this later, when the current
    // hotel is known.
    if (progress.IsReady()) TryUnlockBoosters();
}

// Writes although it is const: the first question about a booster creates its entry in the saved
// state, with the initial quantity.
BoosterState& BoostersController::FindBoosterState(BoosterName booster) const {
    auto& boosters = stateProvider.State().wallet.OrNew().boosters;
    // Has to be asked before OrNew, which creates the entry and would make each booster look old.
    const bool isNew = !boosters.Find(int(booster));
    BoosterState& found = boosters.OrNew(int(booster));
    found.name = booster;
    if (isNew) found.count = GeneralConfigs::BoosterInitialQuantity;
    return found;
}

int BoostersController::GetBoosterCount(BoosterName booster) const { return FindBoosterState(booster).count; }

void BoostersController::AnnounceCount(BoosterName booster) const {
    EventManager::Fire(Booster_CountChange{booster, GetBoosterCount(booster)});
}

/// A new one can be used at once: nobody waits for the next start.
void BoostersController::ChangeCount(BoosterName booster, int difference) {
    BoosterState& owned = FindBoosterState(booster);
    // The sum stops at the ends of int: 2147483647 plus 1 stays 2147483647 instead of wrapping to
    // a negative count.
    owned.count = AddAmounts(owned.count, difference);
    if (difference > 0 && !owned.tutorShown) PassBoosterTutor(booster);
}

void BoostersController::AddFreeBooster(BoosterName booster) {
    // A flag, not a counter: a second free booster given before the first is used leaves just one.
    // The event carries the ordinary count, which does not change here.
    FindBoosterState(booster).freeBooster = true;
    AnnounceCount(booster);
}

bool BoostersController::IsBoosterInstant(BoosterName booster) {
    // The comparison relies on the order of the enumeration: whatever is placed from SuperDjinn on
    // is instant, so a new continuous booster must stand before it.
    return booster == BoosterName::DjinnTonic || booster == BoosterName::Rocket || booster >= BoosterName::SuperDjinn;
}

std::optional<BuffName> BoostersController::AutoBuff(BoosterName booster) {
    for (const auto& [each, buff] : autoBuffs)
        if (each == booster) return buff;
    return {};
}

bool BoostersController::IsAutoBuffActive(BoosterName booster) const {
    const std::optional<BuffName> buff = AutoBuff(booster);
    return buff && buffs.IsBuffActive(*buff);
}

bool BoostersController::IsBoosterInfinitive(BoosterName booster) const {
    // The preserved set answers for a buff that ended during the level, the other test for one
    // that still runs.
    return preservedAutoBoosters.contains(booster) || IsAutoBuffActive(booster);
}

int BoostersController::IncomeFactor(BoosterName usedOnGuest) const {
    // The two factors multiply, so an order with both pays four times.
    return (IsBoosterActive(BoosterName::DoubleIncome) ? 2 : 1) * (usedOnGuest == BoosterName::GuestDoubleIncome ? 2 : 1);
}

bool BoostersController::IsBoosterActive(BoosterName booster) const {
    return Contains(activeBoosters, booster) || IsBoosterInfinitive(booster);
}

bool BoostersController::ActivateBooster(BoosterName booster) {
    if (IsBoosterInstant(booster)) return false;
    // One that a buff gives needs no entry from here, since a second entry would be spent a second
    // time. Its activation is still announced.
    if (!IsBoosterInfinitive(booster)) {
        const BoosterState& owned = FindBoosterState(booster);
        // Only asks whether there is one to use; the count goes down later, in TrySpendBooster.
        if (!owned.freeBooster && owned.count < 1) return false;
        activeBoosters.push_back(booster);
        AnnounceCount(booster);
    }
    EventManager::Fire(Booster_Activated{booster});
    return true;
}

void BoostersController::DeactivateBooster(BoosterName booster) {
    // Erases all entries of the booster at once, and stays silent when there were none. What a
    // buff gives cannot be switched off.
    if (IsBoosterInfinitive(booster) || std::erase(activeBoosters, booster) == 0) return;
    AnnounceCount(booster);
}

void BoostersController::DeactivateAllBoosters() {
    isLevelPlayed = false;
    spendedBoosters.Clear();
    // Must be cleared before the loop, or DeactivateBooster would take the preserved boosters for
    // infinite ones and leave them in the list.
    preservedAutoBoosters.clear();
    for (const auto& [booster, id] : ItemIds::BoosterItemIds()) DeactivateBooster(booster);
}

void BoostersController::PreserveActiveAutoBoosters() {
    for (const auto& [booster, buff] : autoBuffs) {
        if (!IsAutoBuffActive(booster)) continue;
        preservedAutoBoosters.insert(booster);
        // OnBuffSet may have listed it already, and a second entry would be spent too.
        if (!Contains(activeBoosters, booster)) activeBoosters.push_back(booster);
    }
}

void BoostersController::SpendActiveBoosters() {
    // Set before anything is spent: from here on OnBuffSet no longer takes a booster out of the
    // list when its buff ends.
    isLevelPlayed = true;
    // Goes by index because spending fires events, and a handler that activates a booster makes
    // the vector grow, which would invalidate an iterator.
    for (std::size_t i = 0; i < activeBoosters.size(); ++i) TrySpendBooster(activeBoosters[i]);
}

/// A free one goes first.
bool BoostersController::TrySpendBooster(BoosterName booster) {
    const std::string name = Format("{0}", booster);
    if (IsBoosterInfinitive(booster)) {
        // A fixed mark, not a count: three uses under a buff still leave 2. The saved state is not
        // touched on this path, so StateChangedEvent is not fired either.
        if (!spendedBoosters.Find(name)) spendedBoosters[name] = 2;
        AnnounceUse(booster);
        return true;
    }
    BoosterState& owned = FindBoosterState(booster);
    if (!owned.freeBooster && owned.count < 1) return false;
    // The exchange clears the flag and tells whether it was set, so the count drops only without a
    // free one. With the flag and a count of 1, the first use leaves 1, the second 0, and a third
    // is refused above.
    if (!std::exchange(owned.freeBooster, false)) --owned.count;
    ++spendedBoosters[name];
    AnnounceCount(booster);
    AnnounceUse(booster);
    StateChangedEvent::Fire();
    return true;
}

void BoostersController::AnnounceUse(BoosterName booster) {
    EventManager::Fire(Booster_Spent{booster});
    analytics.SendEvent("use_prop");
}

/// A buff that ends during a level leaves its booster there until the level is over.
void BoostersController::OnBuffSet(const Buff_HadSet& event) {
    for (const auto& [booster, buff] : autoBuffs) {
        // These two are not listed when their buff starts; PreserveActiveAutoBoosters adds them as
        // a level is prepared.
        if (buff != event.Name || booster == BoosterName::Overtime || booster == BoosterName::Corvel) continue;
        if (event.IsAvailable) activeBoosters.push_back(booster);
        else if (!preservedAutoBoosters.contains(booster) && !isLevelPlayed) std::erase(activeBoosters, booster);
    }
}

bool BoostersController::IsBoosterAvailableInCurrentLocation(BoosterName booster) const {
    // Without progress or a location the availability config is asked with an empty name.
    const LocationInfoRef hotel = progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr;
    return availability->DataSet().GetBoosterAvailability(hotel ? hotel->Balance().Main.BoostersAvailability : "", booster);
}

bool BoostersController::IsAvailableConditions(BoosterName booster, BoosterConditionSource source) const {
    const IBoosterCondition* condition = conditions->FindCondition(booster, source);
    // A booster without a condition is not restricted.
    return !condition || condition->IsAvailable();
}

bool BoostersController::IsBoosterAvailable(BoosterName booster) const {
    // None is ruled out first, because FindBoosterState would create a saved entry for it.
    return booster != BoosterName::None && FindBoosterState(booster).tutorShown && IsBoosterAvailableInCurrentLocation(booster) &&
           IsAvailableConditions(booster, BoosterConditionSource::Logic);
}

void BoostersController::PassBoosterTutor(BoosterName booster) {
    // Set before the event, so that a listener already finds the booster known.
    FindBoosterState(booster).tutorShown = true;
    EventManager::Fire(Booster_Unlock{booster});
}

void BoostersController::TryUnlockBoosters() {
    for (const auto& [booster, id] : ItemIds::BoosterItemIds())
        if (GetBoosterCount(booster) > 0 && !IsBoosterAvailable(booster)) PassBoosterTutor(booster);
}

}
