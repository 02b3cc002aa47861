/*
 * Checks the order in which the event bus delivers, how awaited events resume, the restart on
 * reload and what the recorder writes down. The ears append their letters to one shared string, so
 * an expected text such as "abc" is the order of hearing. A case's deed runs inside b's hearing,
 * and a second ring shows what lasts. Tests that await events step the frames themselves with
 * Tasks::Update.
 */
#include "core/EventManager.h"
#include "core/EventHelper.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "tests/EventRecorder.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct Bell {};
std::string heard;

class Ear : public Object {
public:
    explicit Ear(char name) : name(name) { Hear(); }
    void Hear() { Listen<Bell, &Ear::OnBell>(); }
    void Cover() { Ignore<Bell, &Ear::OnBell>(); }
    std::function<void()> once;

private:
    void OnBell() {
        heard += name;
        // Taken out before it runs: the action may ring again and reach this same ear, which would
        // otherwise repeat it without end.
        if (auto action = std::exchange(once, nullptr)) action();
    }
    char name;
};

struct Ears {
    // Optionals, so that a case can destroy an ear during delivery or build another in the same
    // memory; d stays empty until a case fills it.
    std::optional<Ear> a{'a'}, b{'b'}, c{'c'}, d;
};

std::string Ring() {
    heard.clear();
    EventManager::Fire(Bell());
    return heard;
}

struct Case {
    const char* what;
    std::function<void(Ears&)> whatBDoes;
    const char *thisTime, *nextTime;
};
// When b rings, the inner delivery runs whole before the outer one goes on: "ab", then "abc", then
// "c" gives "ababcc". If b first makes d, the inner delivery reaches d but the outer one, begun
// before d came, does not: "ab", "abcd", "c".
const Case cases[] = {
    {"nothing", [](Ears&) {}, "abc", "abc"},
    {"listens a second time", [](Ears& e) { e.a->Hear(); }, "abc", "abc"},
    {"an earlier one leaves", [](Ears& e) { e.a->Cover(); }, "abc", "bc"},
    {"a later one leaves", [](Ears& e) { e.c->Cover(); }, "ab", "ab"},
    {"leaves itself", [](Ears& e) { e.b->Cover(); }, "abc", "ac"},
    {"leaves and returns to its place", [](Ears& e) { e.b->Cover(), e.b->Hear(); }, "abc", "abc"},
    {"a new one comes", [](Ears& e) { e.d.emplace('d'); }, "abc", "abcd"},
    {"a later one is destroyed", [](Ears& e) { e.c.reset(); }, "ab", "ab"},
    {"a new one takes the memory of a destroyed one", [](Ears& e) { e.c.emplace('C'); }, "ab", "abC"},
    {"fails", [](Ears&) { throw std::runtime_error("the bell hurts"); }, "abc", "abc"},
    {"rings", [](Ears&) { EventManager::Fire(Bell()); }, "ababcc", "abc"},
    {"rings for a new one", [](Ears& e) { e.d.emplace('d'), EventManager::Fire(Bell()); }, "ababcdc", "abcd"},
    {"a later one leaves in the inner delivery",
     [](Ears& e) {
         // The outer delivery is already past a, so this runs in the inner one and silences c for
         // both.
         e.a->once = [&e] { e.c->Cover(); };
         EventManager::Fire(Bell());
     },
     "abab", "ab"},
    {"is alone when the inner delivery ends", [](Ears& e) { e.a->Cover(), e.c->Cover(), EventManager::Fire(Bell()), e.c->Hear(); }, "abbc",
     "bc"},
};

}

TEST(EventManager, DeliversInOrderWhateverListenersDo) {
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        Ears ears;
        // b stands in the middle: a has heard by then and c has not, so a case can touch either
        // side.
        ears.b->once = [&] { one.whatBDoes(ears); };
        EXPECT_EQ(Ring(), one.thisTime);
        EXPECT_EQ(Ring(), one.nextTime);
    }
    EXPECT_FALSE(EventManager::HasWatchers<Bell>());
}

TEST(EventManager, IsSilentWhenTheGameEnds) {
    Ear ear('a');
    EventManager::isQuitting = true;
    EXPECT_EQ(Ring(), "");
    // The flag is static and would silence later tests if left set.
    EventManager::isQuitting = false;
    EXPECT_EQ(Ring(), "a");
}

namespace {

struct Coin {
    int fails = 0;
};
struct Guide : Object {
    int fails = 0;
    int ends = 0;
    Task<> SeeLoss() {
        fails = (co_await Event<Coin>([](const Coin& e) { return e.fails > 1; })).fails;
    }
    Task<> CountLostLevels() {
        auto end = Event<Level_End>([](const Level_End& e) { return !e.Win; });
        EventManager::Fire(Level_End{});   // the step that causes it
        // One wait serves repeatedly, since taking the record empties it for the next.
        for (;; ++ends) co_await end;
    }
};

}

TEST(Event, IsAwaitedUntilOneThatPasses) {
    auto first = Make<Guide>(), second = Make<Guide>();
    first->SeeLoss();
    second->SeeLoss();
    EventManager::Fire(Coin{.fails = 1});
    Tasks::Update();
    // Passes the filter and is kept; the 8 that follows finds the wait already filled and is
    // dropped.
    EventManager::Fire(Coin{.fails = 7});
    EventManager::Fire(Coin{.fails = 8});
    EXPECT_EQ(first->fails, 0);   // goes on in the next frame
    Tasks::Update();
    EXPECT_EQ(first->fails, 7);
    EXPECT_EQ(second->fails, 7);
    EXPECT_FALSE(EventManager::HasWatchers<Coin>());
}

TEST(Event, IsHeardFromItsMakingOnAndAgain) {
    auto guide = Make<Guide>();
    Task<> counting = guide->CountLostLevels();
    for (int i = 0; i < 3; ++i) Tasks::Update();
    EXPECT_EQ(guide->ends, 1);
    EventManager::Fire(Level_End{.Win = true});
    EventManager::Fire(Level_End{});
    for (int i = 0; i < 3; ++i) Tasks::Update();
    EXPECT_EQ(guide->ends, 2);
    counting.Stop();
}

TEST(Event, IsGivenUpWithItsTask) {
    auto guide = Make<Guide>();
    Task<> waiting = guide->SeeLoss();
    EXPECT_TRUE(EventManager::HasWatchers<Coin>());
    // Stopping the task destroys the wait it holds, and the subscription goes with it.
    waiting.Stop();
    EXPECT_FALSE(EventManager::HasWatchers<Coin>());
}

namespace {

struct SceneLoader : ISceneLoader, Object {
    std::string loaded;
    bool LoadingInProgress() const override { return false; }
    Task<> LoadScene(std::string name) override {
        loaded = name;
        co_return;
    }
};
struct Referee : Object {
    Referee() { Listen<Level_End, &Referee::OnLevelEnd>(); }
    void OnLevelEnd() { EventManager::Fire(Level_Out()); }
};

}

TEST(EventHelper, RestartsTheGameOnReload) {
    Container container;
    container.Single<EventHelper>();
    container.Get<EventHelper>();
    // Bound after the helper was made: its lazy loader is looked up only when the reload comes.
    container.Single<SceneLoader>().As<ISceneLoader>();
    EventManager::Fire(System_Reload());
    EXPECT_EQ(container.Get<SceneLoader>().loaded, "RestartScene");
}

TEST(EventRecorder, WritesDownWhatWasFiredAndWhatItSaid) {
    // Fires Level_Out while Level_End is being delivered; the recorder still lists Level_End
    // first, as Fire tells it before the listeners.
    Referee referee;
    EventRecorder events;
    events.Without<StateChangedEvent>();
    events.Show<&Level_End::Win, &Level_End::FailCount>();
    StateChangedEvent::Fire();
    EventManager::Fire(Level_Prepare());
    EventManager::Fire(Level_End{.Win = true, .FailCount = 2});
    EventManager::Fire(Objective_Update{.Type = ObjectiveType::Likes});
    EXPECT_EQ(events.Take(), "Level_Prepare, Level_End(True 2), Level_Out, Objective_Update");
    events.Only<Window_StateChange>();
    events.Show<&Window_StateChange::State>();
    EventManager::Fire(Level_Prepare());
    EventManager::Fire(Window_StateChange{.State = WindowState::Shown});
    EXPECT_EQ(events.Take(), "Window_StateChange(Shown)");
}
