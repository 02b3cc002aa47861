/*
 * Tests the triggers by firing records on the event bus and adding up what comes through. Listener
 * plays the one who counts: it keeps the sum and drops it when a series breaks. A trigger hears
 * only what is fired after it was made, so each test makes its listeners first.
 */
#include "core/EventManager.h"
#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WalletEvents.h"
#include "state/conditions/EventTriggers.h"
#include "tests/StartedGame.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Listener : Object {
    explicit Listener(Owned<EventTrigger> counted) : trigger(std::move(counted)) {
        Listen<&Listener::Add>(trigger->OnTrigger);
        Listen<&Listener::Clear>(trigger->OnReset);
    }
    void Add(int amount) { sum += amount; }
    void Clear() { sum = 0; }
    Owned<EventTrigger> trigger;
    int sum = 0;
};

void End(bool win) { EventManager::Fire(Level_End{.Win = win}); }
void Begin() { EventManager::Fire(Level_Prepare()); }
// Spending is a negative Diff, so a negative number of coins here is income.
void Pay(int coins, const char* reason) { EventManager::Fire(Coins_CountChange{.Reason = reason, .Diff = -coins}); }
void Banish() { EventManager::Fire(Game_GuestBanished()); }

struct Counted : StartedGame {};

}

TEST_F(Counted, EachKindCountsWhatItsFilterMeans) {
    struct Day {
        const char *kind, *filter;
        int expected;
        // Made from kind and filter, so it must be declared after them.
        Listener listener{Counting::Count(kind, filter)};
    } kinds[] = {
        {"SpendCoins", "", 70},
        {"SpendCoins", "upgrade|upgrade_exchange", 50},
        {"WinLevels", "", 3},
        {"WinLevels", "InRow:true", 2},
        {"WinLevels", "KeepGuests:true", 2},
        {"WinLevels", "KeepGuests:true;InRow:true", 1},
        {"LoseStreak", "", 0},
        {"LoseGuest", "", 3},
        {"LoseGuest", "RequireWin:true", 1},
        {"LoseGuest", "RequireLose:true", 2},
        {"LoseGuest", "RequireLose:true;RequireWin:true", 0},
        {"CompleteAllOrdersOnLevel", "RequireWin:true", 3},
        {"UseBooster", "Rocket", 1},
        {"UseBooster", "anyLobbyBooster:true", 1},
    };
    Pay(50, "upgrade");
    Pay(20, "shop");
    Pay(-500, "upgrade");
    // The first letter gives the verdict, each "!" a banished guest. That makes 3 wins, 2 of them
    // in a row after the loss and 2 without a banished guest. Of these last, only 1 is in a row,
    // as "won !" breaks the series. The lost level has 2 banished guests, the won ones 1.
    for (const char* level : {"won", "lost !!", "won !", "won"}) {
        Begin();
        for (const char* banished = level; *banished; ++banished)
            if (*banished == '!') Banish();
        End(level[0] == 'w');
    }
    for (BoosterName booster : {BoosterName::Rocket, BoosterName::DoubleIncome}) EventManager::Fire(Booster_Spent{booster});
    for (const Day& each : kinds) EXPECT_EQ(each.listener.sum, each.expected) << each.kind << " " << each.filter;
}

TEST_F(Counted, WhatWaitsForTheVerdictIsSeen) {
    Listener lost(Counting::Count("LoseGuest", "RequireWin:true"));
    Begin();
    Banish();
    Banish();
    EXPECT_EQ(lost.trigger->PendingCount(), 2);
    // The defeat pays nothing out, and the next Level_Prepare drops the 2 that waited.
    End(false);
    EXPECT_EQ(lost.sum, 0);
    Begin();
    EXPECT_EQ(lost.trigger->PendingCount(), 0);
}

TEST_F(Counted, DaysInARowAreThoseThatFollowEachOther) {
    Listener days(Counting::Count("PlayEveryDayStreak"));
    auto visitAfter = [](float hours) {
        if (hours > 0) EventManager::Fire(State_PlusTime{hours});
        EventManager::Fire(Game_MainMenuControllerEnabled());
    };
    // Hours since the visit before, and the sum after this one. Steps from one day to the next are
    // counted, not days: the first visit gives 0, another on the same day adds nothing, and 48
    // hours miss a day and bring the sum back to 0.
    const std::pair<float, int> visits[] = {{0, 0}, {0, 0}, {24, 1}, {0, 1}, {24, 2}, {48, 0}, {24, 1}};
    for (auto [hours, expected] : visits) {
        visitAfter(hours);
        EXPECT_EQ(days.sum, expected);
    }
}

TEST_F(Counted, ATriggerIsSharedByAllWhoAsk) {
    EventTriggerProvider& triggers = game.Get<EventTriggerProvider>();
    EXPECT_TRUE(triggers.GetTrigger("won_levels"));
    EXPECT_EQ(triggers.GetTrigger("won_levels"), triggers.GetTrigger("won_levels"));
}

}
