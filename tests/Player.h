#pragma once
#include "engine/task/Task.h"
#include "engine/ui/Pointer.h"
#include "level/people/Guest.h"
#include "level/people/Servant.h"
#include "level/stations/ItemConsumer.h"
#include "level/stations/ItemHeap.h"
#include "level/stations/ReceptionDesk.h"
#include "state/progress/IProgressControllerFacade.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

/// Plays levels as somebody who knows how: looks again and again at what the guests want, and taps it.
class Player : public Object {
public:
    float reaction = 0.2f;   // seconds between his taps
    /// Loses a level by looking on after its lesson, and tries again.
    Task<> LoseAndWin() {
        do GoOn(), co_await RealSeconds(0.2f);
        while (!level || !level->IsPlaying());
        do FollowTheHand(), co_await RealSeconds(0.2f);
        while (level->IsPlaying());
        co_await Play(1);
    }
    /// Lets the guests wait, and buys no second chance.
    Task<> LookOn() {
        for (;; co_await RealSeconds(1))
            if (level && level->IsPlaying()) TapByName(scenes->Stage(), "HideButton");
    }
    /// So many levels, or as long as there is time.
    Task<> Play(int levels) {
        for (bool wasPlaying = false;; co_await RealSeconds(reaction)) {
            const bool isPlaying = level && level->IsPlaying();
            if (!wasPlaying && isPlaying) --levels;
            wasPlaying = isPlaying;
            if (isPlaying) TapSomething();
            else if (levels > 0) GoOn();
        }
    }

private:
    /// To the next level. When the map is open he stays in his hotel.
    void GoOn() {
        if (FollowTheHand()) return;
        const LocationInfoRef hotel = progress->IsReady() ? progress->CurrentProgress().CurrentLocation() : nullptr;
        if (hotel && TapByName(scenes->Stage(), hotel->Name)) return;
        for (const char* button : {"okButton", "continueButton", "playButton", "restartLevelButton", "HideButton", "closeButton", "getBtn"})
            if (TapByName(scenes->Stage(), button)) return;
    }
    bool FollowTheHand() { return TapByName(scenes->Stage(), "hole"); }
    void TapSomething() {
        if (FollowTheHand() || TapByName(scenes->Stage(), "HideButton")) return;
        for (Suite* suite : Suite::EnabledSuites())
            if (suite->selector && suite->selector->node->IsActive() && suite->selector->IsSelectable()) return Tap(*suite->selector);
        for (Interactable* station : std::vector(Interactable::EnabledInteractables())) {
            if (station->isQueued || station->IsOperating) continue;
            if (auto* desk = dynamic_cast<ReceptionDesk*>(station); desk && desk->AvailableGuest() && IsReady(*desk)) return Tap(*station);
        }
        Ref<Servant> bellboy = Servant::GetServant(ServantRole::Bellboy);
        if (!bellboy || bellboy->IsBusy()) return;
        for (Suite* suite : Suite::EnabledSuites())
            if (!suite->IsClean()) return Tap(*suite->CleanStation());
        for (LuggageItemConsumer* place : LuggageItemConsumer::EnabledLuggageConsumers()) {
            if (bellboy->HasItem(place->itemType)) return Tap(*place);
            if (SceneSingleton<LuggageStandKeeper> stand; stand && bellboy->HasFreeHands() && !stand->IsEmpty()) return Tap(*stand);
        }
        for (Guest* guest : std::vector(Guest::EnabledGuests())) {
            const Ref<ItemConsumerVariant> receiver = guest->itemReceiver ? guest->itemReceiver->Get<ItemConsumerVariant>() : nullptr;
            if (!guest->Order() || guest->Order()->State() != Order_State::SERVABLE || !receiver || !receiver->IsRunning()) continue;
            for (const ItemType& wanted : receiver->Variants()) {
                if (bellboy->HasItem(wanted)) return Tap(*receiver);
                if (!bellboy->HasFreeHands()) bellboy->DropItem(0, false);
                for (Interactable* station : std::vector(Interactable::EnabledInteractables()))
                    if (auto* source = dynamic_cast<IItemSource*>(station); source && source->CanProduce(wanted)) return Tap(*station);
            }
        }
    }
    static bool IsReady(ReceptionDesk& desk) {
        const Ref<Servant> hostess = Servant::GetServant(desk.servantRole);
        return hostess && desk.CanStart(&*hostess, nullptr).IsReadyToStart;
    }
    void Tap(Component& thing) { TapNode(scenes->Stage(), *thing.node); }

    SceneSingleton<ILevelSession> level;
    Lazy<Scenes> scenes;
    Lazy<IProgressControllerFacade> progress;
};

}
