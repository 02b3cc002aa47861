/*
 * Ties events of the hotel to the countings that goals and quests use. Each Counting names itself
 * and gives a function that turns an event into the amount it adds, often with a filter object
 * made from the goal's text. A QuestCounting gives a quest's name to one of these countings, some
 * with a fixed filter text. Most filters only read the event, but the one for warmed guests
 * remembers earlier ones.
 */
#include "core/events/HotelPlayEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/time/Clock.h"
#include "level/people/CharacterMarker.h"
#include "level/people/Guest.h"
#include "level/stations/Suite.h"
#include "state/conditions/Counting.h"
#include <cmath>
#include <deque>

namespace velmora {

namespace {

/// Guests who move in: "Guitar|Vud", or "Marks:Guitar|Vud;SuiteTypes:standard".
struct CheckInFilter {
    explicit CheckInFilter(const CountingFilter& filter)
        : marks(filter.Values<CharacterMark>("Marks")),
          suites(filter.Names("SuiteTypes")),
          needsSuite(!suites.empty() || filter.Is("RequireInSuite")),
          onlyWished(filter.Is("Wished")),
          forEachMark(filter.Is("ForEachMark")) {
        // The unnamed part is read as marks only when neither named list is given. With
        // "SuiteTypes:standard" the marks stay empty, and then any guest fits.
        if (marks.empty() && suites.empty()) marks = filter.Values<CharacterMark>("");
    }

    int Count(const Guest& guest) const {
        // The check for a suite must come first, since the two after it look into the suite.
        if (needsSuite && (!guest.Suite() || !IsWanted(suites, guest.Suite()->type.key) || (onlyWished && !HasWishedSuite(guest))))
            return 0;
        const std::vector<CharacterMark> own = CharacterMarker::MarksOf(*guest.node);
        // When no marks are asked for, a guest without any still counts as one. When "Guitar|Vud"
        // is asked for, he who has both fits twice and he who has neither fits 0 times; without
        // ForEachMark the two become 1.
        const int fitting = marks.empty() ? std::max(1, int(own.size()))
                                          : int(std::ranges::count_if(own, [&](CharacterMark mark) { return IsWanted(marks, mark); }));
        return forEachMark ? fitting : std::min(fitting, 1);
    }
    // Needs a guest who has a suite. A joker makes any room the wished one; a guest who wishes for
    // no type matches none, as an empty optional equals no value.
    static bool HasWishedSuite(const Guest& guest) {
        const bool isJoker = guest.Order() && guest.Order()->UsedBooster() == BoosterName::GuestJokerSuite;
        return isJoker || guest.GetDesiredSuiteType() == guest.Suite()->type;
    }

    std::vector<CharacterMark> marks;
    // Must stay declared before needsSuite, which is initialised from it.
    std::vector<std::string> suites;
    bool needsSuite, onlyWished, forEachMark;
};
const Counting arrived("CheckInGuest",
                       [](const Game_GuestCheckIn& e, const CheckInFilter& wanted) { return e.Guest ? wanted.Count(*e.Guest) : 0; });
const QuestCounting checkIn("LevelEvent_CheckInGuest", "CheckInGuest", "ForEachMark:true;Wished:true");
const QuestCounting checkInOnWin("LevelEvent_CheckInGuestOnWin", "CheckInGuest", "ForEachMark:true;Wished:true;RequireWin:true");

/// Luggage that was brought "Before" or "After" its guest came to his room.
struct LuggageFilter {
    explicit LuggageFilter(const CountingFilter& filter) : when(filter.Text("")) {}
    std::string when;
};
const Counting broughtLuggage("LuggageDone", [](const Game_LuggageDone& e, const LuggageFilter& wanted) -> int {
    const bool isInside = e.Guest && e.Guest->Suite() && e.Guest->Suite()->IsOwnerInside();
    // Without a text all luggage counts. "After" counts when the owner is inside; another text,
    // such as "Before", counts when he is not, or when the event has no guest or he has no suite.
    return wanted.when.empty() || (wanted.when == "After") == isInside;
});
const QuestCounting luggage("LevelEvent_BaggageDone", "LuggageDone");
const QuestCounting luggageOnWin("LevelEvent_WinLevelBaggageDone", "LuggageDone", "RequireWin:true");

const Counting lost("LoseGuest", [](const Game_GuestBanished&) { return 1; });
const Counting fire("FireplaceTime", [](const Game_FireplaceDisabled& e) { return int(std::nearbyint(e.FireTime)); });
const Counting lift("LiftCalled", [](const CustomEvent& e) -> int { return e.id == "lift_called"; });

/// "Tray|Towel"
struct ItemFilter {
    explicit ItemFilter(const CountingFilter& filter) : items(filter.Names("")) {}
    std::vector<std::string> items;
};
// Adds 1 at most, however often the list names the item, and an empty list counts nothing.
const Counting dropped("ItemDropped", [](const Game_ItemDropped& e, const ItemFilter& wanted) -> int {
    return e.Item && std::ranges::count(wanted.items, e.Item->key);
});

/// "MinGuestsPool:3;PauseToResetPool:0.25": so many guests who were warmed within so many seconds.
struct WarmedTogether {
    explicit WarmedTogether(const CountingFilter& filter)
        : guests(filter.Number("MinGuestsPool", 1)), pause(filter.Number("PauseToResetPool", 0.25)) {}
    // With 3 guests and a pause of 0.25, warmings at 1.0, 1.1 and 1.2 give 1 at the third, and the
    // next group starts from nothing. At 1.0, 1.1 and 1.3 the first has grown too old, two are
    // left, and the result is 0.
    int Warm(double now) {
        times.push_back(now);
        while (now - times.front() > pause) times.pop_front();
        if (int(times.size()) < guests) return 0;
        times.clear();
        return 1;
    }
    double guests, pause;
    std::deque<double> times;
};
// The filter is taken as a reference that can change, because its times must last from one event
// to the next.
const Counting warmed("WarmUpGuests", [](const Game_GuestWarmed&, WarmedTogether& together) { return together.Warm(Clock::Now()); });

}

}
