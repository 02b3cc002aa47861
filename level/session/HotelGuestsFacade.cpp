/*
 * Clears the hotel of people around the end and the beginning of a level. Freezing stops trees and
 * walkers, fading hides the guests and then returns them to their pool, and Level_Prepare removes
 * whoever is left and recalls the vehicles. Two fields tie this together: fadeStarted allows one
 * fade until the next removal, and freezeVersion cancels waits that an earlier freeze has begun.
 */
#include "level/session/HotelGuestsFacade.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ObjectPool.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/tween/Tween.h"
#include "level/hud/GameUICleaner.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/stations/Suite.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class RetryLevelWindow;
class WinWindow;

HotelGuestsFacade::HotelGuestsFacade() {
    Listen<&HotelGuestsFacade::OnWindowAppear>();
    Listen<Game_MainMenuControllerEnabled, &HotelGuestsFacade::OnLobby>();
    Listen<Level_Prepare, &HotelGuestsFacade::OnLevelPrepare>();
}

HotelGuestsFacade::~HotelGuestsFacade() = default;

void HotelGuestsFacade::OnWindowAppear(const Window_Appear& e) {
    if (e.Window && (e.Window->Is<WinWindow>() || e.Window->Is<RetryLevelWindow>())) FadeOutGuests();
}

void HotelGuestsFacade::OnLevelPrepare() {
    ForceRemoveAllGuests();
    CallVehiclesBack();
    ReleaseOrphanSuites();
    // FreezeServants leaves the walkers paused, and servants are not removed between levels, so
    // they are released here.
    for (Servant* servant : Servant::EnabledServants())
        if (Ref<PersonWalker> walker = servant->Walker()) walker->SetPaused(false);
}

void HotelGuestsFacade::CallVehiclesBack() {
    for (const char* tag : {"taxi-pool", "parking-station"})
        for (const Ref<Node>& place : Waypoint::GetAll(tag)) {
            const Ref<ObjectPool> vehicles = place->Get<ObjectPool>();
            if (!vehicles) continue;
            // The drivers' movement state is reset before the vehicles go back, so that none comes
            // out of the pool still on its old way.
            for (const Ref<PooledObject>& vehicle : vehicles->AllObjects())
                if (const Ref<PersonWalker> driver = vehicle->node->Get<PersonWalker>()) driver->ResetMovementState();
            vehicles->ReturnAll();
        }
}

void HotelGuestsFacade::ReleaseOrphanSuites() {
    // A suite is an orphan when its owner no longer names it as his own; both sides must agree for
    // the tie to stay.
    for (Suite* suite : Suite::EnabledSuites())
        if (suite->Owner() && suite->Owner()->Suite() != Ref<Suite>(suite)) suite->SetOwner({});
}

static void StandStill(Character& person) {
    if (person.LogicBehavior) person.LogicBehavior->Stop();
    if (Ref<PersonWalker> walker = person.Walker()) {
        walker->SetPaused(true);
        walker->Stop();
    }
}

void HotelGuestsFacade::FreezeGuest(Guest& guest) {
    if (guest.RoutineBehavior) guest.RoutineBehavior->Stop();
    StandStill(guest);
}

void HotelGuestsFacade::FreezeServants() {
    for (Servant* servant : std::vector(Servant::EnabledServants())) {
        servant->ClearTask();
        StandStill(*servant);
    }
}

/// Nobody stops between two floors, or at sea.
static bool IsCarried(Guest& guest) { return guest.Vehicle() || (guest.Walker() && guest.Walker()->IsOnLift()); }

void HotelGuestsFacade::FreezeGuests() {
    ++freezeVersion;
    for (Guest* guest : std::vector(Guest::EnabledGuests())) {
        // A carried guest is frozen only once he has arrived; the others stop at once.
        if (IsCarried(*guest)) FreezeOnceThere(guest);
        else FreezeGuest(*guest);
    }
}

Task<> HotelGuestsFacade::FreezeOnceThere(Ref<Guest> guest) {
    // The version is remembered at the start. If FreezeGuests made it 1 and a fade then makes it
    // 2, this wait ends without touching the guest.
    const int version = freezeVersion;
    while (version == freezeVersion && guest && guest->IsRunning() && IsCarried(*guest)) co_await NextFrame();
    // The loop ends for several reasons, so all but the arrival are tested again before the guest
    // is frozen.
    if (version == freezeVersion && guest && guest->IsRunning()) FreezeGuest(*guest);
}

void HotelGuestsFacade::FadeOutGuests(float seconds) {
    // The end window and the lobby may both ask for the fade; the second request does nothing
    // until ForceRemoveAllGuests resets the flag.
    if (std::exchange(fadeStarted, true)) return;
    GameUICleaner::HideAll();
    ++freezeVersion;
    for (Guest* guest : std::vector(Guest::EnabledGuests())) {
        FreezeGuest(*guest);
        const Ref<Node> vehicle = guest->Vehicle();
        // A guest in a vehicle is faded by way of the vehicle's node, not his own.
        Tween::Fade(vehicle ? vehicle : guest->node, 0, seconds)
            .OnComplete([guest = Ref<Guest>(guest)] {
                // The guest may have gone before the tween completes, so the reference is tested
                // first.
                if (guest) RemoveGuestImmediately(*guest);
            })
            .Play();
    }
}

void HotelGuestsFacade::ForceRemoveAllGuests() {
    fadeStarted = false;
    ++freezeVersion;
    // The loop runs over a copy, because removing a guest can change the list of enabled ones.
    for (Guest* guest : std::vector(Guest::EnabledGuests())) RemoveGuestImmediately(*guest);
}

void HotelGuestsFacade::RemoveGuestImmediately(Guest& guest) {
    for (const Ref<Node>& faded : {guest.node, guest.Vehicle()}) {
        if (!faded) continue;
        // The tween is killed before alpha is restored; otherwise it would go on fading a node
        // that may already serve somebody else.
        Tweens::Kill(*faded);
        faded->alpha = 1;
    }
    guest.PrepareForImmediateDeparture();
    ReturnToPool(*guest.node, true);
}

}
