/*
 * Feeds two counters when the main menu controller is enabled: one for presents that wait on the
 * active sea, one for a sea whose free presents are all taken while the ticket is missing. Each
 * has its own News, which remembers the last answer.
 */
#include "core/events/LevelEvents.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "state/conditions/Counting.h"

namespace velmora {

namespace {

/// Tells once what is so when the player comes into a lobby.
template <auto IsSo> struct News {
    explicit News(const CountingFilter&) {}
    int Look() {
        WorldCruiseFacade& cruise = Inject();
        const bool isSo = cruise.IsActive() && !cruise.IsTimeOver() && IsSo(cruise.ActiveBlock());
        // Stores the new state and compares it with the old: looks that find false, true, true
        // count 0, 1, 0.
        return !std::exchange(wasSo, isSo) && isSo;
    }

private:
    bool wasSo = false;
};

bool HasPresent(const WorldCruiseBlock& sea) { return sea.Count(PassState::Ready) > 0; }
bool HasOnlyTicketsPresents(const WorldCruiseBlock& sea) {
    return !sea.HasTicket() && sea.Mark(sea.ReachedMarks()).IsEnd() && sea.Count(PassState::Ready) == 0 && sea.Count(PassState::NeedsAd) == 0;
}

const Counting waits("WorldCruisePresentWaits", [](const Game_MainMenuControllerEnabled&, News<&HasPresent>& news) { return news.Look(); });
const Counting ticket("WorldCruiseTicketMissing",
                      [](const Game_MainMenuControllerEnabled&, News<&HasOnlyTicketsPresents>& news) { return news.Look(); });

}

}
