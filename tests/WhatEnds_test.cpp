/*
 * Lets the known live events run out while the player is in a level, and expects the way back to
 * the lobby to log no error. The ends are gathered first, in a map by date, so they are visited
 * from the earliest on.
 */
#include "core/events/StateEvents.h"
#include "people/pets/Pets.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include <map>

namespace velmora {

using WhatEnds = StartedGame;

/// The event's tile is still there when the lobby shows again.
TEST_F(WhatEnds, DuringALevelLeavesTheLobbyInPeace) {
    frame = 0.1;
    game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 3, 20});
    game.Get<Pets>().SetPetReceived("PetCat");   // else they don't race
    std::map<DateTime, std::vector<LiveEvent*>> ends;
    const All<LiveEvent> events = Inject();
    for (LiveEvent& event : events) {
        std::set<std::string> looks;   // each is had once
        // Of two coming schedules with the same skinId in one event, only the first one listed
        // counts.
        for (const LiveopsConfigData* each : event.Scheduler().Schedule().GetSchedules(LevelId::MaxValue))
            if (each->EndDateTimeUtc() > Clock::UtcNow() && looks.insert(each->skinId).second) ends[each->EndDateTimeUtc()].push_back(&event);
    }
    for (const auto& [end, ending] : ends) {
        // For an end at 12:00 the event must be active at 11:00, and the lobby comes back at
        // 13:00.
        Clock::SetUtcNow(end - TimeSpan::FromHours(1));
        EventManager::Fire(State_AppFocus{true});
        Frames(1);
        for (const LiveEvent* event : ending) EXPECT_TRUE(event->IsActive()) << event->FeatureName();
        hotel->StartLevel(true);
        Frames(0.3);
        Clock::SetUtcNow(end + TimeSpan::FromHours(1));
        hotel->StartMenu(true);
        Frames(0.5);
    }
    EXPECT_EQ(log.errors, 0) << log.faults;
}

}
