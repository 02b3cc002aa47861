/*
 * Turns level events into progress for goals: levels won, levels lost in a row, wins after losses,
 * second chances used. Handlers answer an event with an amount, or with Counting::Broken when a
 * streak has ended. The win counter keeps a Flawless between events: Level_Prepare clears its
 * mark, events during play may set it, and Level_End gives the verdict. The QuestCounting entries
 * tie further names to these counters, some with a fixed filter text.
 */
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "level/people/Guest.h"
#include "level/people/Servant.h"
#include "level/stations/Suite.h"
#include "state/conditions/Counting.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

namespace {

/// Won levels, and what must not have happened in them: "KeepGuests:true;InRow:true". In a row, the next flaw or lost level begins anew.
struct Flawless {
    // The defaults 0 and 1e9 double as "no bound": IsMeant compares with the same numbers, so both
    // places must change together.
    explicit Flawless(const CountingFilter& filter)
        : inRow(filter.Is("InRow")),
          keepGuests(filter.Is("KeepGuests")),
          keepItems(filter.Is("KeepItems")),
          cleanRooms(filter.Is("CleanRooms")),
          withOneHand(filter.Is("withOneHand")),
          hardOnly(filter.Is("HardOnly")),
          superHardOnly(filter.Is("SuperHardOnly")),
          minLevel(filter.Number("MinLevel", 0)),
          maxLevel(filter.Number("MaxLevel", 1e9)),
          cantFail(filter.Values<ObjectiveType>("CantFailObjectiveList")),
          forbiddenSuites(filter.Names("forbiddenSuites")),
          forbiddenSpeeds(filter.Values<Order_Speed>("forbiddenOrderTimeZones")) {}

    int Begin() {
        // A flaw spoils one level only. Were the mark kept, no later win would count.
        hasFailed = false;
        return 0;
    }
    int Fail(bool isFlaw = true) {
        // Only the first flaw of a level gets past this line. With InRow, two banished guests
        // answer Broken and then 0, so one level breaks the streak once.
        if (!isFlaw || std::exchange(hasFailed, true)) return 0;
        return inRow ? Counting::Broken : 0;
    }
    int End(const Level_End& e) {
        // Suites are looked at only if the filter asks for it. With none enabled, all_of is true
        // and the rooms pass as clean.
        const bool isClean = !cleanRooms || std::ranges::all_of(Suite::EnabledSuites(), &Suite::IsClean);
        const int answer = Fail(!e.Win || !isClean);
        // After a flaw during play, Fail has answered 0 just above, as Broken was already given
        // then; hasFailed still keeps the win from counting. A clean win answers 1 or 0 by
        // IsMeant.
        return hasFailed ? answer : IsMeant(e);
    }
    // A clean win on a level of the wrong kind gives 0 and leaves a streak whole. Flaws are not
    // put to this test.
    bool IsMeant(const Level_End& e) const {
        if (hardOnly && !e.LevelInfo->IsHard) return false;
        if (minLevel > 0 || maxLevel < 1e9) {
            // The parsed number counts from 0, the filter from 1: with MinLevel 5, a parsed 4
            // becomes 5 and is let in.
            const int level = LevelId::TryLoadFromString(e.LevelInfo->LevelId).level + 1;
            if (level < minLevel || level > maxLevel) return false;
        }
        if (!superHardOnly) return true;
        SuperHardLevelController& superHard = Inject();
        return superHard.IsSuperHardLevelInfo(&*e.LevelInfo);
    }

    const bool inRow, keepGuests, keepItems, cleanRooms, withOneHand, hardOnly, superHardOnly;
    const double minLevel, maxLevel;   // of its hotel, from 1
    const std::vector<ObjectiveType> cantFail;
    const std::vector<std::string> forbiddenSuites;
    const std::vector<Order_Speed> forbiddenSpeeds;
    bool hasFailed = false;
};
const Counting won(
    "WinLevels", [](const Level_Prepare&, Flawless& level) { return level.Begin(); },
    [](const Game_GuestBanished&, Flawless& level) { return level.Fail(level.keepGuests); },
    [](const Game_DropItem&, Flawless& level) { return level.Fail(level.keepItems); },
    [](const Servant_PickedItemUp& e, Flawless& level) {
        return level.Fail(level.withOneHand && e.Servant && e.Servant->ItemsCarriedCount() > 1);
    },
    [](const Objective_Failed& e, Flawless& level) { return level.Fail(std::ranges::count(level.cantFail, e.Type)); },
    [](const Game_GuestCheckIn& e, Flawless& level) {
        return level.Fail(e.Guest && e.Guest->Suite() && std::ranges::count(level.forbiddenSuites, e.Guest->Suite()->type.key));
    },
    [](const Order_Finished& e, Flawless& level) {
        // An order that finishes in any other state is no flaw here, whatever its speed.
        return level.Fail(e.Order && e.Order->State() == Order_State::COMPLETE &&
                          std::ranges::count(level.forbiddenSpeeds, e.Order->Speed()));
    },
    [](const Level_End& e, Flawless& level) { return level.End(e); });

const QuestCounting superHard("LevelEvent_WinSuperHardLevel", "WinLevels", "SuperHardOnly:true");
const QuestCounting wins("LevelEvent_WinLevels", "WinLevels");
const QuestCounting winsInRow("LevelEvent_WinLevelsInRow", "WinLevels", "InRow:true");
const QuestCounting keptGuests("LevelEvent_WinLeveWithoutLosingGuests", "WinLevels", "KeepGuests:true");
const QuestCounting keptGuestsInRow("LevelEvent_WinLevelsInRowWithoutLosingGuests", "WinLevels", "KeepGuests:true;InRow:true");
const QuestCounting clean("LevelEvent_WinWithCleanRooms", "WinLevels", "CleanRooms:true");
const QuestCounting cleanInRow("LevelEvent_WinCleanRoomsStreak", "WinLevels", "CleanRooms:true;InRow:true");
const QuestCounting noDrop("LevelEvent_WinWithoutItemDrop", "WinLevels", "KeepItems:true");

const Counting lostInRow("LoseStreak", [](const Level_End& e) { return e.Win ? Counting::Broken : 1; });

/// "Losses:2": wins after so many lost levels. With "ResetInLobby:true" only those since the player was last in the lobby count.
struct Comeback {
    explicit Comeback(const CountingFilter& filter) : target(filter.Number("Losses", 1)), resetInLobby(filter.Is("ResetInLobby")) {}
    int End(bool isWon) {
        if (!isWon) return ++losses, 0;
        // Reading and clearing in one step makes every win start the count anew, even one that
        // came too early. With Losses:2, loss and win compare 1 with 2 and give 0; two losses and
        // a win give 1.
        return std::exchange(losses, 0) >= target;
    }
    const double target;
    const bool resetInLobby;
    int losses = 0;
};
const Counting comebacks(
    "WinAfterLosses", [](const Level_End& e, Comeback& comeback) { return comeback.End(e.Win); },
    [](const Game_MainMenuControllerEnabled&, Comeback& comeback) {
        if (comeback.resetInLobby) comeback.losses = 0;
        return 0;
    });

const Counting secondChances("UseSecondChance", [](const Game_SecondChanceUsed&) { return 1; });
const QuestCounting secondChance("Hotel_UsedSecondChange", "UseSecondChance");

}

}
