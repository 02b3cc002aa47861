/*
 * Prepares the scene of the house in the background while a hotel is loaded. A scene that loads,
 * or a change in whether the house is active, starts one delayed attempt, and isPreparing keeps a
 * second from running beside it.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/AtEnd.h"
#include "engine/object/Scenes.h"
#include "headquarters/Headquarters.h"
#include "ui/scenes/SceneStateProvider.h"

namespace velmora {

namespace {

/// The house is made ready while the player is in his hotel, so that its door opens at once.
class HousePreload : public Object {
public:
    HousePreload() {
        Listen<&HousePreload::OnSceneLoaded>(scenes.OnLoaded);
        Listen<&HousePreload::Refresh>(house.OnActiveChanged);
    }

private:
    static constexpr double untilHotelRests = 2;   // seconds

    bool IsWanted() const { return house.IsActive() && !states.GetLoadedHotelScene().empty() && !scenes.Find(Headquarters::GameSceneName); }
    void OnSceneLoaded(const std::string&) { Refresh(); }
    void Refresh() {
        if (!isPreparing) Prepare();
    }
    Task<> Prepare() {
        isPreparing = true;
        // Clears the flag however the task ends; were it left set, no later event could start an
        // attempt.
        const AtEnd ended([this] { isPreparing = false; });
        co_await RealSeconds(untilHotelRests);
        // Asked only after the wait, since the scenes may have changed meanwhile.
        if (IsWanted()) co_await scenes.Prepare(Headquarters::GameSceneName);
    }

    bool isPreparing = false;
    Headquarters& house = Inject();
    Scenes& scenes = Inject();
    SceneStateProvider& states = Inject();
};

const Installer housePreloadInstaller("HousePreload", [](Container& c) {
    c.Single<HousePreload>();
    AtStart<HousePreload>(c);
});
}

}
