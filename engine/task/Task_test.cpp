/*
 * Tests tasks, groups, the semaphore, Result, background work and the alarm by driving the clock
 * and the frame loop by hand through Frames. Room's coroutines write into its log, so an expected
 * text shows the order of events: i when Inner ends, g when a Guard leaves its scope, numbers for
 * results. The clock runs on from test to test, so only time differences count.
 */
#include "engine/LogRecorder.h"
#include "engine/object/Owned.h"
#include "engine/task/Alarm.h"
#include "engine/task/Background.h"
#include "engine/task/Result.h"
#include "engine/task/Semaphore.h"
#include "engine/task/TaskGroup.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

void Frames(int count, double seconds = 0.02) {
    while (count--) {
        Clock::Advance(seconds);
        Tasks::Update();
    }
}

struct Room : Object {
    std::string log;
    static inline std::string last;
    struct Guard {
        std::string& log;
        ~Guard() { log += 'g'; }
    };
    ~Room() override { last = log + "~"; }

    Task<int> Inner(int frames) {
        Guard guard{log};
        for (int i = 0; i < frames; ++i) co_await NextFrame();
        log += 'i';
        co_return frames;
    }
    Task<> Outer() {
        Guard guard{log};
        log += std::to_string(co_await Inner(0));
        log += std::to_string(co_await Inner(2));
    }
    Task<> StopsItself() {
        Guard guard{log};
        co_await NextFrame();
        log += 's';
        self.Stop();
        log += 't';
        co_await NextFrame();
        log += "never";
    }
    Task<> Begin() {
        co_await NextFrame();
        self = StopsItself();
        co_await self;
        log += "never";
    }
    Task<> Tells(Task<int> shared) { log += std::to_string(co_await shared); }
    Task<int> Fails() {
        co_await NextFrame();
        throw std::runtime_error("no water");
    }
    Task<> Groups() {
        int first = co_await AnyOf({Inner(5), Inner(1)});
        log += std::to_string(first);
        try {
            co_await AllOf({Inner(1), Fails(), Inner(2)});
        } catch (const std::exception& error) { log += error.what(); }
    }
    Task<> Hurries() {
        log += co_await InTime(Inner(1), 1) ? 'y' : 'n';
        log += co_await InTime(Inner(99), 1) ? 'y' : 'n';
        try {
            co_await InTime(Fails(), 1);
        } catch (const std::exception& error) { log += error.what(); }
    }
    Task<> FailsLate() {
        co_await RealSeconds(2);
        throw std::runtime_error("too late");
    }
    Task<> GivesUp() { log += co_await InTime(FailsLate(), 1) ? 'y' : 'n'; }
    Task<> Uses(char name) {
        auto permit = co_await door.Enter();
        log += name;
        co_await NextFrame();
        log += name;
    }
    Task<> Hears() { log += std::to_string(co_await answer); }
    Task<> Works() {
        log += co_await InBackground([] { return std::string("w"); });
        try {
            co_await InBackground([] { throw std::runtime_error("no disk"); });
        } catch (const std::exception& error) { log += error.what(); }
    }

    Task<> self;
    Semaphore door;
    Result<int> answer;
};

}

TEST(Tasks, OutliveTheirDestroyedObjectAndThenFreeIt) {
    auto* room = new Room;
    room->Outer();
    // Inner(0) ends without waiting, so ig0 is there before Outer first returns. Inner(2) needs
    // two frames, and ~Room, which fills last, runs when Outer has ended in the second.
    EXPECT_EQ(room->log, "ig0");
    Object::Destroy(room);
    Room::last = "";
    Frames(1);
    EXPECT_EQ(Room::last, "");
    Frames(1);
    EXPECT_EQ(Room::last, "ig0ig2g~");
}

TEST(Tasks, StopRunsTheGuardsInsideTheCall) {
    auto room = Make<Room>();
    Task<> task = room->Outer();
    // Outer alone holds Inner(2), so both unwind: the inner guard writes the first g, the outer
    // one the second, and no i appears.
    task.Stop();
    EXPECT_TRUE(task.IsDone());
    EXPECT_EQ(std::exchange(room->log, ""), "ig0gg");
    room->self = room->Begin();
    // Frame 1 starts StopsItself. In frame 2 it stops itself while running, so it still writes t;
    // its next wait throws and the guard writes g. Begin awaits it and ends with it.
    Frames(3);
    EXPECT_EQ(room->log, "stg");
}

TEST(Tasks, SharedByTwoGoOnWhenOneStops) {
    auto room = Make<Room>();
    Task<int> shared = room->Inner(2);
    Task<> a = room->Tells(shared), b = room->Tells(shared);
    a.Stop();
    Frames(2);
    EXPECT_EQ(room->log, "ig2");
    EXPECT_TRUE(a.IsDone() && b.IsDone());
}

TEST(Tasks, EndWithoutAWordWhenWhatTheyWaitForIsStopped) {
    LogRecorder log;
    auto room = Make<Room>();
    Task<int> shared = room->Inner(2);
    Task<> waiting = room->Tells(shared);
    shared.Stop();
    Frames(2);
    EXPECT_TRUE(waiting.IsDone() && waiting.HasFailed());
    EXPECT_EQ(log.text, "");
}

TEST(Tasks, WaitForTheFirstAndForAllAndHearFailures) {
    auto room = Make<Room>();
    room->Groups();
    Frames(8);
    // Inner(1) ends in frame 1, so place 1 is logged. The second group's tasks end in frames 2, 2
    // and 3, and the failure is thrown only after the last of them. Inner(5), left running by
    // AnyOf, adds its ig in frame 5.
    EXPECT_EQ(room->log, "ig1igigno waterig");

    LogRecorder log;
    room->Fails();
    Frames(2);
    EXPECT_EQ(log.text, "Global. UnobservedTaskException. T:'Room'. E:'no water'\n");
}

TEST(Tasks, WaitNoLongerThanTheyMust) {
    auto room = Make<Room>();
    room->Hurries();
    Frames(4, 0.3);
    // The second limit runs from 0.3 s to 1.3 s: frame 4 is at 1.2, frame 5 at 1.5 writes n, and
    // Fails throws in frame 6.
    EXPECT_EQ(room->log, "igy");
    Frames(3, 0.3);
    EXPECT_EQ(room->log, "igynno water");

    LogRecorder log;
    room->GivesUp();
    // The limit passes in frame 4 and the failure comes in frame 7, at 2.1 s. By then InTime has
    // called StopHearing, so it reaches the log.
    Frames(9, 0.3);
    EXPECT_TRUE(room->log.ends_with('n') && log.text.find("too late") != std::string::npos) << log.text;
}

TEST(Tasks, EnterOneAfterTheOtherInTheirOrder) {
    auto room = Make<Room>();
    room->Uses('a');
    Task<> given = room->Uses('b');
    room->Uses('c');
    // The Entry of b dies and leaves the line, so in frame 1 the permit passes from a to c. Then d
    // comes while c is inside, and enters in frame 2.
    given.Stop();
    Frames(1);
    room->Uses('d');
    Frames(6);
    EXPECT_EQ(room->log, "aaccdd");
}

TEST(Tasks, ShareTheFirstAnswer) {
    auto room = Make<Room>();
    room->Hears();
    room->Hears();
    EXPECT_TRUE(room->answer.Set(4));
    EXPECT_FALSE(room->answer.Set(5));
    // Set resumes nobody itself: both waiters get 4 in the next frame, while the third Hears finds
    // the answer and doesn't wait.
    EXPECT_EQ(room->log, "");
    Frames(1);
    room->Hears();
    EXPECT_EQ(room->log, "444");
}

TEST(Tasks, WorkInTheBackgroundAndComeBack) {
    auto room = Make<Room>();
    Task<> task = room->Works();
    for (int i = 0; i < 4 && !task.IsDone(); ++i) {
        Background::WaitForAll();
        Frames(1);
    }
    EXPECT_EQ(room->log, "wno disk");
    int posted = 0;
    MainThread::Post([&] { ++posted; });
    EXPECT_EQ(posted, 0);
    MainThread::RunPosted();
    EXPECT_EQ(posted, 1);
}

TEST(Alarm, RingsOnceAtItsLastTime) {
    struct Sleeper : Object {
        Alarm alarm;
        int woken = 0;
        Sleeper() { Listen<&Sleeper::Wake>(alarm.OnRing); }
        void Wake() { ++woken; }
    } sleeper;
    sleeper.alarm.Set(1);
    Frames(1, 0.9);
    sleeper.alarm.Set(1);
    Frames(1, 0.9);
    // After 1.8 s the first ring time of 1 s is past, but the second Set has moved it to 1.9.
    EXPECT_EQ(sleeper.woken, 0);
    Frames(5, 0.9);
    EXPECT_EQ(sleeper.woken, 1);
    EXPECT_FALSE(sleeper.alarm.IsSet());
}
