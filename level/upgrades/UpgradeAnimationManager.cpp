/*
 * Keeps the scene's objects at the tier the player last saw, and plays their change when asked. An
 * upgrade is unshown while its shownTier differs from its tier. OnEnable puts such objects back to
 * the old look, PlayUpgradeAnimation transforms them group by group, and SaveAsShown makes the two
 * tiers equal and tells the listeners.
 */
#include "level/upgrades/UpgradeAnimationManager.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/UpgradeShop.h"
#include "level/upgrades/UpgradeableGameObject.h"
#include "messages/UpgradeState.h"
#include "ui/activities/LobbyStep.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<UpgradeAnimationManager>;

void UpgradeAnimationManager::Describe(Fields& f) { f(FIELDS(TimeOffset, TimeZoom)); }

void UpgradeAnimationManager::OnEnable() {
    Listen<Upgrades_UpgradeTierChange, &UpgradeAnimationManager::LookAgain>();
    LookAgain();
    // FindUnshown returns only objects with saved data, so the pointer can be used untested.
    for (const Ref<UpgradeableGameObject>& object : FindUnshown())
        object->SetPreviewTier(shop.GetUpgradeData(object->UpgradeId())->shownTier);
}

UpgradeAnimationManager::Objects UpgradeAnimationManager::FindUnshown() {
    Objects unshown;
    for (const Ref<UpgradeableGameObject>& object : node->FindAll<UpgradeableGameObject>(false)) {
        const UpgradeState* saved = shop.GetUpgradeData(object->UpgradeId());
        if (saved && saved->shownTier != saved->tier) unshown.push_back(object);
    }
    return unshown;
}

// The result is kept in the flag: once a search finds nothing, no other is made until a tier
// changes.
bool UpgradeAnimationManager::HasUnshownUpgrades() { return mayHaveUnshown && (mayHaveUnshown = !FindUnshown().empty()); }

Task<> UpgradeAnimationManager::PlayUpgradeAnimation() {
    if (!isPlaying) Run(UpgradeAnimation());
    co_await Until([this] { return !isPlaying; });
}

/// What is delivered meanwhile has its turn after the others.
Task<> UpgradeAnimationManager::UpgradeAnimation() {
    isPlaying = true;
    // Clears the flag also when the task ends early; otherwise those who wait in
    // PlayUpgradeAnimation would not go on.
    AtEnd ended([this] { isPlaying = false; });
    // Each round marks its objects as shown, so the next search finds only what has come since.
    for (Objects unshown = FindUnshown(); !unshown.empty(); unshown = FindUnshown()) co_await Play(std::move(unshown));
}

Task<> UpgradeAnimationManager::Play(Objects objects) {
    const bool isLevel = GameController::IsPlayingToGame();
    if (camera) camera->AutoZoom(isLevel ? camera->HotelBoundsSampled() : camera->LobbyBoundsSampled(), TimeZoom, true);
    co_await Seconds(TimeZoom);
    std::vector<Task<>> running;
    for (const Ref<UpgradeableGameObject>& object : objects) {
        // Time passes between the search and this turn, so an object may be gone by now.
        if (!object) continue;
        const bool isNext = !running.empty() && object->UpgradeId() != objects[running.size() - 1]->UpgradeId();
        if (isNext) co_await Seconds(TimeOffset);
        Sound::Play(AudioEvent::StarGaining);
        running.push_back(object->Transform(shop.GetTier(object->UpgradeId())));
    }
    // Nothing is marked as shown until all have ended; what is broken off before that counts as
    // unshown.
    for (const Task<>& each : running) co_await each;
    SaveAsShown(objects);
}

void UpgradeAnimationManager::SaveAsShown(const Objects& objects) {
    std::vector<std::string> keys;
    for (const Ref<UpgradeableGameObject>& object : objects) {
        UpgradeState* saved = object ? shop.GetUpgradeData(object->UpgradeId()) : nullptr;
        if (!saved) continue;
        saved->shownTier = saved->tier;
        // One key for each object, so an upgrade with two objects is listed and counted twice.
        keys.push_back(object->UpgradeId());
    }
    // Told once for the whole group, after the last shownTier is set, so that a listener finds
    // them all up to date.
    StateChangedEvent::Fire();
    EventManager::Fire(UpgradeAnimationManager_UpgradeAnimShown{keys, int(keys.size())});
}

}
