/*
 * Checks how a Container makes services and fills the members they take through Inject, what it
 * says when it can't, and that a Ref keeps a dead object apart from a new one at its address. The
 * small structs are the services; a member set with Inject() asks for its service while its owner
 * is being made, so one Get can run down a whole chain. Their numbers tell which instance or
 * implementation arrived.
 */
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/task/Task.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct IPart {
    virtual ~IPart() = default;
    virtual int Id() = 0;
};
struct Calendar {
    int day = 5;
};
struct Porter : IPart {
    int Id() override { return 1; }
};
struct Cook : IPart {
    // Id answers with its day, so a result also shows which Calendar came: 5 by default, 9 from
    // Hotels::Today.
    const Calendar& calendar = Inject();
    int Id() override { return calendar.day; }
};
struct Kitchen;
struct Hotel {
    All<IPart> staff = Inject();
    Lazy<Kitchen> kitchen = Inject();   // it needs us back
    int Sum() {
        int sum = 0;
        // Shows the parts and their order in one number: Porter 1, then 1 * 10 + 5 for Cook, is
        // 15.
        for (IPart& part : staff) sum = sum * 10 + part.Id();
        return sum;
    }
};
struct Kitchen {
    Hotel& hotel = Inject();
};
struct Ticket {
    // Counts through the whole process, so the sum 1 + 2 + 3 + 4 holds only while nothing else has
    // made a Ticket.
    static inline int count = 0;
    int number = ++count;
};
struct Guest {
    Ticket &own = Inject(), &second = Inject();
};
struct Manager {
    Calendar& calendar = Inject();
    All<IPart> staff = Inject();
};
struct Egg;
// Hen and Egg hold each other as plain references, so neither can be complete first; Hotel and
// Kitchen get round that with a Lazy.
struct Hen {
    Egg& egg = Inject();
};
struct Egg {
    Hen& hen = Inject();
};
struct Hotels {
    static Calendar& Today() {
        static Calendar today{9};
        return today;
    }
};

std::string Message(auto&& action) {
    try {
        action();
    } catch (const std::exception& error) { return error.what(); }
    return "";
}

}

TEST(Container, GivesServicesWhatTheyName) {
    Container container;
    container.Single<Calendar>();
    container.Single<Porter>().As<IPart>();
    container.Single<Cook>().As<IPart>();
    container.Single<Hotel>();
    container.Single<Kitchen>();
    container.Transient<Ticket>();
    container.Transient<Guest>();
    EXPECT_EQ(container.Get<Hotel>().Sum(), 15);
    EXPECT_EQ(&*container.Get<Hotel>().kitchen, &container.Get<Kitchen>());
    Guest &a = container.Get<Guest>(), &b = container.Get<Guest>();
    EXPECT_EQ(a.own.number + a.second.number + b.own.number + b.second.number, 1 + 2 + 3 + 4);

    struct Waiter : IPart {
        int Id() override { return 7; }
    };
    container.Single<Waiter>().As<IPart>();   // bound later
    EXPECT_EQ(container.GetAll<IPart>().Count(), 3u);
}

TEST(Container, FindsServicesByName) {
    Container container;
    container.Single<Porter>().As<IPart>();
    container.Single<Cook>().As<IPart>();
    container.Single<Calendar>();
    auto ids = [&](std::string_view name) {
        std::vector<int> all;
        EXPECT_TRUE(container.MakeNamed(name));
        for (IPart* part : container.GetNamed<IPart>(name)) all.push_back(part->Id());
        return all;
    };
    EXPECT_EQ(ids("Porter"), std::vector{1});
    EXPECT_EQ(ids("IPart"), (std::vector{1, 5}));
    EXPECT_EQ(ids("Calendar"), std::vector<int>());
    EXPECT_FALSE(container.MakeNamed("Waiter"));
}

TEST(Container, KeepsABindingForItsOneConsumer) {
    Container container;
    container.Single<Calendar>();
    container.From<&Hotels::Today>().OnlyFor<Manager>();
    container.Single<Cook>().As<IPart>();
    container.Single<Porter>().As<IPart>().OnlyFor<Manager>();
    container.Single<Manager>();
    EXPECT_EQ(container.Get<Manager>().calendar.day, 9);
    // Cook, open to all, and Porter, kept for the Manager; GetAll below sees the Cook alone.
    EXPECT_EQ(container.Get<Manager>().staff.Count(), 2u);
    EXPECT_EQ(container.Get<Calendar>().day, 5);
    EXPECT_EQ(container.GetAll<IPart>().Count(), 1u);
}

TEST(Container, TellsWhatIsWrongWithItsChain) {
    Container container;
    container.Single<Hen>();
    container.Single<Egg>();
    container.Single<Kitchen>();
    container.Single<Cook>().As<IPart>();
    container.Single<Porter>().As<IPart>();
    EXPECT_EQ(Message([&] { container.Get<Hen>(); }), "Hen > Egg > Hen: a cycle; one of them takes a Lazy");
    EXPECT_EQ(Message([&] { container.Get<Kitchen>(); }), "Kitchen > Hotel: nothing is bound for it");
    EXPECT_EQ(Message([&] { container.Get<IPart>(); }), "IPart: several are bound; take All of them");
    {
        Container doubles;   // serves what it lacks from the one before it
        doubles.Single<Calendar>();
        // Cook is bound in container and its Calendar in doubles, so this takes both.
        EXPECT_EQ(doubles.Get<Cook>().Id(), 5);
    }
    EXPECT_EQ(Message([&] { container.Get<Calendar>(); }), "Calendar: nothing is bound for it");
}

TEST(Container, OfASceneAddsToTheOneBeforeAndMayEndFirst) {
    Container game;
    game.Single<Porter>().As<IPart>();
    game.Single<Hotel>();
    auto oldScene = std::make_unique<Container>(Container::Scene), newScene = std::make_unique<Container>(Container::Scene);
    newScene->Single<Calendar>();
    newScene->Single<Cook>().As<IPart>();
    newScene->Single<Manager>();
    newScene->Single<Kitchen>();
    EXPECT_EQ(newScene->Get<Manager>().staff.Count(), 2u);
    EXPECT_EQ(newScene->Get<Hotel>().Sum(), 1);   // lives longer than the cook, so it can't have one
    // The Kitchen is bound in the scene, but Hotel belongs to game, which doesn't look there.
    EXPECT_EQ(Message([&] { *newScene->Get<Hotel>().kitchen; }), "Kitchen: nothing is bound for it");
    oldScene.reset();
    // Only newScene binds a Calendar, so Inject still reaches it after the older scene is gone.
    EXPECT_EQ(static_cast<Calendar&>(Inject()).day, 5);
    newScene.reset();
    EXPECT_EQ(&static_cast<Hotel&>(Inject()), &game.Get<Hotel>());
}

TEST(Ref, OfADeadObjectIsNotTheNextAtItsAddress) {
    // Raw storage lets placement new put two objects at the same address.
    alignas(Object) std::byte place[sizeof(Object)];
    Object* guest = new (place) Object;
    const Ref<Object> left = guest, same = guest;
    guest->~Object();
    guest = new (place) Object;
    // Both hold the dead object's life record, which they keep from being freed, so the new object
    // gets another.
    EXPECT_EQ(left, same);
    EXPECT_NE(left, Ref<Object>(guest));
    guest->~Object();
}
