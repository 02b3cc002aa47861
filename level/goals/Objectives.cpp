/*
 * Decides from goals, prohibitions, guests and time whether a level may go on or has to end. Game
 * events change the counts and failures kept here, and Objective_Update tells listeners that the
 * answers may be different now. The guest and time objectives both consult the score objective,
 * because a level without a score goal ends by other rules. Reload takes the limits from the
 * level, while Reset clears what happened during play.
 */
#include "level/goals/Objectives.h"
#include "core/EventManager.h"
#include "core/SceneSingleton.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/goals/ILevelTimeBonus.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/orders/IOrder.h"
#include "level/orders/OrderAsset.h"
#include "level/session/AdditionalGuestSpawner.h"
#include "level/session/DebugLevelSettings.h"
#include "level/session/HotelConfig.h"
#include "level/session/LevelController.h"
#include "state/configs/GeneralConfigs.h"
#include "state/configs/LocksController.h"

namespace velmora {

// Without force the player's own choice outlives the reload. An earlier failure stays in either
// case until Reset.
void ILevelConstraint::Reload(const LevelInfo& info, bool force) {
    if (force) manualActivated = false;
    isActive = IsWantedBy(info);
}

void ILevelConstraint::Fail() {
    // The debug switch is tested first, so an ignored failure is not remembered. The exchange lets
    // the events out once until the next Reset, however often the rule is broken.
    if (DebugLevelSettings::ShouldIgnoreForceEndObjectives() || std::exchange(isFailed, true)) return;
    EventManager::Fire(Objective_Update{Type()});
    EventManager::Fire(Objective_Failed{Type()});
}

INoBanished::INoBanished() { Listen<&INoBanished::OnOrderExpired>(); }

void INoBanished::OnOrderExpired(const Objective_OrderExpired& e) {
    SceneSingleton<HotelConfig> hotel;
    if (!e.Order || !e.Order->Asset() || !hotel || !hotel->BanishesGuest(e.Order->Asset()->Name)) return;
    Fail();
    // Fired for each banished guest, even when Fail has returned early because the constraint had
    // already failed.
    EventManager::Fire(Game_GuestBanished());
}

INoExpiredObjective::INoExpiredObjective() { Listen<Objective_OrderExpired, &INoExpiredObjective::Fail>(); }

// The first entry with an amount of at least 1 decides, in the order of the map; later ones are
// not looked at. With no such entry the type is Grind, which makes the objective inactive.
ObjectiveType IScoreObjective::Type() const {
    for (const auto& [type, amount] : goal)
        if (amount >= 1) return type;
    return ObjectiveType::Grind;
}

const OrderReward& IScoreObjective::Score() const { return rewards->TotalReward; }
int IScoreObjective::CurrentGoal() const { return goal.Get(Type(), 0); }

void IScoreObjective::FillEarnedCoins(OrderedMap<ObjectiveType, int>& coins) const {
    for (ObjectiveType type : {ObjectiveType::Gold, ObjectiveType::EarlyCompletionGold, ObjectiveType::Likes, ObjectiveType::Smile,
                               ObjectiveType::Key, ObjectiveType::MatchKey})
        coins[type] = ConvertAmountToCoins(type, Score()[type]);
}

// Both kinds of gold are worth their own amount and skip the lock. Keys pay only in a level whose
// goal is keys. The rest is multiplied by its configured rate, so 3 at a rate of 5 give 15, and a
// type without a rate gives 0.
int IScoreObjective::ConvertAmountToCoins(ObjectiveType type, int amount) const {
    if (amount < 1) return 0;
    if (type == ObjectiveType::Gold || type == ObjectiveType::EarlyCompletionGold) return amount;
    if (locks.IsLocked("ObjectiveType" + std::string(ToText(type)))) return 0;
    if (type == ObjectiveType::Key && Type() != ObjectiveType::Key) return 0;
    const int* coins = GeneralConfigs::ObjectivesCoins(type);
    return coins ? amount * *coins : 0;
}

void IGuestObjective::Reload(const LevelInfo& info, bool) {
    totalGuests = info.Guests;
    Reset();
}

void IGuestObjective::Start() {
    Listen<Objective_GuestServed, &IGuestObjective::OnGuestServed>();
    Listen<Objective_GuestArrived, &IGuestObjective::OnGuestArrived>();
}

void IGuestObjective::OnGuestServed() {
    ++guestsServed;
    // The count has already gone up, so the third guest is reported as a change from 2 to 3.
    EventManager::Fire(Objective_CountChanged{Type(), guestsServed - 1, guestsServed});
    Tell();
}

void IGuestObjective::OnGuestArrived() {
    ++guestsSpawned;
    Tell();
}

void IGuestObjective::AddTotalGuestCount(int count) {
    totalGuests += count;
    Tell();
}

// With 9 of 10 guests served the level goes on, unless it is being played and may be completed
// early. Outside a playing session there is no level to ask, and the answer is to go on.
bool IGuestObjective::AllowToContinue() const {
    if (guestsServed >= totalGuests) return false;
    SceneSingleton<LevelController> session;
    const LevelInfo* level = session && session->IsPlaying() ? session->FindActualLevelInfo() : nullptr;
    return !level || !early->CanCompletedLevelNow(*level);
}

bool IGuestObjective::IsAddGuestAvailable() const {
    SceneSingleton<AdditionalGuestSpawner> spawner;
    return spawner && spawner->IsAvailable();
}

void IGuestObjective::AddGuests(int count) {
    if (!IsAddGuestAvailable() || LevelGuestSpawnGate::ShouldBlockNewGuests()) return;
    // The total grows before the guests appear: with 10 of 10 served and 3 added it is 13, so the
    // level no longer counts as served out.
    AddTotalGuestCount(count);
    SceneSingleton<AdditionalGuestSpawner>()->Spawn(count, 1);
}

void IGuestObjective::Tell() const { EventManager::Fire(Objective_Update{ObjectiveType::Guests}); }

// Forces the end only when the guests are used up and the score goal is missed. A reached goal
// needs no force, as the objectives are complete then.
bool IGuestObjective::ForceLevelEnd() const { return guestsServed >= totalGuests && score.IsActive() && !score.IsComplete(); }

void ITimeObjective::Reload(const LevelInfo& info, bool) {
    time = 0;
    maxTime = float(info.TimeLimit);
    const All<ILevelTimeBonus> bonuses = Inject();
    // Bonuses add up: a limit of 60 with bonuses of 10 and 5 gives 75.
    for (const ILevelTimeBonus& bonus : bonuses) maxTime += float(bonus.GetTimeBonus(info));
    survivalMode = info.IsSurvival;
}

void ITimeObjective::Reset() {
    TimerStarted = false;
    time = 0;
}

void ITimeObjective::Update(float seconds) {
    if (!TimerStarted) return;
    time += seconds;
    EventManager::Fire(Objective_TimeTick());
    // Past the limit this fires again on every call until the timer is stopped.
    if (IsOver()) EventManager::Fire(Objective_Update());
}

void ITimeObjective::EndNow() {
    // Sent before the time jumps to its limit, which makes IsOver true.
    EventManager::Fire(Objective_TimeForceReset());
    time = maxTime;
}

}
