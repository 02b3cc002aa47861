#pragma once
#include "core/events/WindowEvents.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"

namespace velmora {

class Guest;
class Servant;

/// Owns the hotel's people between levels: they stand still when one ends, fade away behind its end or in the lobby, and are gone when the
/// next begins.
class HotelGuestsFacade : public Object {
public:
    static constexpr float DefaultFadeDuration = 0.5f;

    HotelGuestsFacade();
    ~HotelGuestsFacade() override;

    void FreezeGuests();
    static void FreezeGuest(Guest& guest);
    static void FreezeServants();
    /// Once for each level.
    void FadeOutGuests(float seconds = DefaultFadeDuration);
    void ForceRemoveAllGuests();

private:
    void OnWindowAppear(const Window_Appear& e);
    void OnLobby() { FadeOutGuests(); }
    void OnLevelPrepare();
    Task<> FreezeOnceThere(Ref<Guest> guest);
    static void RemoveGuestImmediately(Guest& guest);
    static void CallVehiclesBack();
    static void ReleaseOrphanSuites();

    bool fadeStarted = false;
    int freezeVersion = 0;   // a newer one ends the waits of the older
};

}
