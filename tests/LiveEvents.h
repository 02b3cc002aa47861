#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "meta/schedule/LiveEvent.h"
#include "state/objectives/LevelInfo.h"
#include "state/wallet/CashData.h"
#include "ui/activities/ActivitiesController.h"

namespace velmora {

/// The next one of the year, for a player who has not come so far. False when it rests.
inline bool BeginNext(LiveEvent& event) {
    DependenciesOfOptionalFeatures& needed = Inject();
    needed.Prepare();
    event.Start();
    if (!event.Scheduler().IsInitialized()) return false;
    if (event.IsActive()) return true;
    for (const LiveopsConfigData* next : event.Scheduler().Schedule().GetSchedules(LevelId::MaxValue))
        if (next->EndDateTimeUtc() > Clock::UtcNow()) {
            event.Scheduler().DebugStartEvent(next->id);
            return true;
        }
    return false;
}

/// From its start to its end.
inline void PlayLevel(LevelId id, bool isWon) {
    const LevelInfo level{.LevelId = id.ToString()};
    const CashData reward;
    EventManager::Fire(Level_Started{level, id});
    if (isWon) EventManager::Fire(Level_End{.Win = true, .LevelInfo = level, .WinReward = reward});
    else EventManager::Fire(Level_End{.LevelInfo = level});
}

/// The player taps the tile behind which the event tells of itself.
template <class Test> void TapDoor(Test& test, const char* door) {
    ActivitiesController& activities = Inject();
    for (double end = Clock::RealNow() + 25; !activities.HasNewsBehind(door) && Clock::RealNow() < end;) test.Frames(0.25);
    activities.ShowNewsBehind(door);
}

/// Only these want anything in the lobby.
struct QuietLobby {
    explicit QuietLobby(std::vector<std::string_view> steps) { ActivitiesController::tested = std::move(steps); }
    ~QuietLobby() { ActivitiesController::tested.clear(); }
};

}
