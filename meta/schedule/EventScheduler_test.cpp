/*
 * Checks what the scheduler tells, and in which order, by collecting its callbacks as text such as
 * "start(A) ". The fixture plays the owner: `eventId`, `isOver` and `mayFinish` are the saved
 * profile, and `refused` and `finished` steer the rules. Start builds a new switch and scheduler
 * over that same profile, like another run of the game, and At moves the clock and makes the
 * scheduler look.
 */
#include "meta/schedule/EventScheduler.h"
#include "core/EventManager.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "engine/Loop.h"
#include "engine/object/Owned.h"
#include "state/conditions/ConditionProvider.h"
#include "state/conditions/ConditionTags.h"
#include "state/progress/TestProgress.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

/// An event whose occurrences last two hours each, and all that its scheduler tells.
struct Scheduled : testing::Test, Object {
    Scheduled() {
        Clock::SetUtcNow(DateTime(2026, 3, 1, 9));
        game.services.Single<ConditionTagManager>();
        game.services.Single<ConditionProvider>();
        game.AddHotel("Core", "Harbour", 0, 0);
        // B begins the moment A ends, and between B and C there are two hours in which nothing
        // runs.
        for (auto [id, from, to] : {std::tuple("A", 10, 12), {"B", 12, 14}, {"C", 16, 18}})
            schedule.schedules.push_back({{id, "", DateTime(2026, 3, 1, from).Ticks(), DateTime(2026, 3, 1, to).Ticks(), {}, true}});
        // The mixed case is part of the check: it must be read as switched on, or A would never
        // start.
        game.settings.values["SpringRemoteData"] = R"({"Enabled": TRUE, "paused": false})";
    }
    void Start() {
        told.clear();
        remote = Make<RemoteSwitch>("SpringRemoteData");
        scheduler =
            Make<EventScheduler>(EventSchedulerRules{.name = "Spring",
                                                     .schedule = schedule,
                                                     .remote = *remote,
                                                     .profile =
                                                         [this](PlayerState&) {
                                                             return EventSchedulerProfile{eventId, isOver, mayFinish};
                                                         },
                                                     .mayStart = [this](const LiveopsConfigData& event) { return event.id != refused; },
                                                     .isFinished = [this](const std::string& id) { return id == finished; },
                                                     .mustWait = {}});
        Listen<&Scheduled::OnStarted>(scheduler->OnEventStarted);
        Listen<&Scheduled::OnOver>(scheduler->OnTimeOver);
        Listen<&Scheduled::OnBefore>(scheduler->OnBeforeEventFinished);
        Listen<&Scheduled::OnFinished>(scheduler->OnEventFinished);
        game.container.Get<TimeController>().Init();
        game.Load();
        // Init is a task with several waits, so the loop has to turn before the scheduler decides
        // anything.
        for (int i = 0; i < 5; ++i) Loop::Frame(0.01);
    }
    /// What is told when the player looks at the game at that hour.
    std::string At(int hour) {
        Clock::SetUtcNow(DateTime(2026, 3, 1, hour));
        // Focus leads straight to ForceRefresh, so all callbacks have run when Told reads them and
        // no frame is needed.
        EventManager::Fire(State_AppFocus{true});
        return Told();
    }
    // Emptied at each reading, so an expectation sees only what came since the one before.
    std::string Told() { return std::exchange(told, ""); }
    void OnStarted() { told += "start(" + eventId + ") "; }
    void OnOver() { told += "over(" + eventId + ") "; }
    void OnBefore() { told += "before(" + eventId + ") "; }
    // The id comes from the callback because the saved one is already cleared; in OnBefore it is
    // still there.
    void OnFinished(const std::string& id) { told += "finish(" + id + ") "; }

    TestProgress game;
    EventSchedule schedule;
    std::string eventId, refused, finished, told;
    bool isOver = false, mayFinish = false;
    Owned<RemoteSwitch> remote;
    Owned<EventScheduler> scheduler;
};

}

TEST_F(Scheduled, KeepsWhatIsOverUntilThePlayerHasAllOfIt) {
    Start();
    // The id between the brackets is empty, because time also counts as over when there is no
    // occurrence.
    EXPECT_EQ(Told(), "over() ") << "nothing runs";
    EXPECT_EQ(scheduler->NextEventStartDateTimeUtc(), DateTime(2026, 3, 1, 10));
    EXPECT_EQ(At(10), "start(A) ");
    EXPECT_EQ(scheduler->EventEndTimeSpan(), TimeSpan::FromHours(2));
    // B could begin at 12:00, but A holds its place as `mayFinish` is still false.
    EXPECT_EQ(At(12), "over(A) ");
    Start();
    // `isOver` was saved as true and outlives the old scheduler, so the new one keeps quiet.
    EXPECT_EQ(Told(), "") << "it is told once, also after another start";
    EXPECT_EQ(At(13), "");
    scheduler->NotifyCanFinishEvent();
    // It is 13:00, within B's hours, so the same refresh that ends A starts B.
    EXPECT_EQ(Told(), "before(A) finish(A) start(B) ");

    finished = "B";
    // B still has an hour, yet `finished` ends it and also keeps the choice by date from taking it
    // again. Clearing the profile lowered `isOver`, hence another "over() ".
    EXPECT_EQ(At(13), "before(B) finish(B) over() ") << "its owner says so before its time is over";
    refused = "C";
    // C is refused, so nothing changes, and that nothing runs has been told already.
    EXPECT_EQ(At(16), "");
    refused = "";
    // A start may be late: at 17:00 C still has an hour to go.
    EXPECT_EQ(At(17), "start(C) ");
}

TEST_F(Scheduled, SleepsWithoutAWordAndEndsOnlyWhenItIsSwitchedOff) {
    Start();
    At(11);
    for (const char* setting : {"", "<html>", R"({"enabled": true, "paused": true})"}) {
        game.settings.values["SpringRemoteData"] = setting;
        Start();
        EXPECT_EQ(At(13), "") << setting;
        // The saved id must outlast the pause although no dates are set, so that A can go on
        // later.
        EXPECT_EQ(eventId, "A") << setting;
        EXPECT_FALSE(scheduler->IsEventActive());
    }
    game.settings.values["SpringRemoteData"] = R"({"enabled": false})";
    Start();
    // Off, unlike paused, lets the refresh go ahead with nothing chosen, which ends A in the usual
    // order.
    EXPECT_EQ(Told(), "before(A) finish(A) over() ");
}

}
