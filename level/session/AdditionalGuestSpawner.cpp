/*
 * Brings extra guests into a running level, singly or in a timed series: each is taken from the
 * pool, given a behaviour tree and warped to the configured waypoint.
 */
#include "level/session/AdditionalGuestSpawner.h"
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/people/Guest.h"
#include "level/people/GuestAsset.h"
#include "level/people/PersonWalker.h"
#include "level/session/LevelController.h"
#include "ui/scenes/Waypoint.h"

namespace velmora {

template struct Components<AdditionalGuestSpawner>;

void AdditionalGuestSpawner::Describe(Fields& f) { f(FIELDS(spawnWayPointKey, guestAsset, guestLogic, pool)); }

Ref<Guest> AdditionalGuestSpawner::LetIn(const std::string& who, const std::string& logic) {
    if (LevelGuestSpawnGate::ShouldBlockNewGuests()) return {};
    const Ref<GuestAssetBase> asset = guests.Get(who);
    const Ref<Node> place = Waypoint::Get(spawnWayPointKey);
    // An unknown guest or waypoint is caught before the pool is asked, so no node is taken that
    // could not be placed.
    const Ref<Node> made = asset && place ? asset->SpawnGuest({}, *pool) : Ref<Node>();
    if (!made) return {};
    const Ref<Guest> guest = made->Get<Guest>();
    guest->LogicBehavior->SetExternalBehavior(logic);
    made->SetActive(true);
    guest->LogicBehavior->Start();
    if (Ref<PersonWalker> walker = guest->Walker()) walker->WarpTo(*place);
    // Fired last, so listeners meet a guest who is already active and in his place.
    EventManager::Fire(Game_SpawnGuest{guest, false});
    return guest;
}

Task<> AdditionalGuestSpawner::Spawn(int count, float delay) {
    // Both conditions are tested again after each delay, so the series stops when play ends or the
    // gate closes.
    for (int i = 0; i < count && LevelController::IsPlayingToGame() && !LevelGuestSpawnGate::ShouldBlockNewGuests(); ++i) {
        Spawn();
        co_await Seconds(delay);
    }
}

}
