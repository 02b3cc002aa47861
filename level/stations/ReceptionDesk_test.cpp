#include "level/stations/ReceptionDesk.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Templates.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Servant.h"
#include "level/session/LevelController.h"
#include "level/session/LevelDirector.h"
#include "level/stations/Selector.h"
#include "level/stations/TaskQueue.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

/// Nobody comes but whom the test sends.
struct Reception : PlayedLevel {
    Reception() {
        Frames(6);
        LevelDirector::Instance()->SetActive(false);
        level->Guests.ForceRemoveAllGuests();
    }
    /// He stands in the line and wants a room.
    Guest& AddGuest() {
        Guest& guest = *Templates::Make("hotels/guest", *desk->node->Parent()).Get<Guest>();
        Owned<IOrder> order = level->GetOrderAsset("MoveInStandard")->CreateOrder(guest);
        MoveInOrder& wanted = dynamic_cast<MoveInOrder&>(*order);
        guest.SetOrder(std::move(order));
        wanted.InitBehavior(*guest.RoutineBehavior);
        wanted.SetState(Order_State::SERVABLE);
        line.Enqueue(guest.node);
        return guest;
    }
    std::string Offered() const {
        std::string marks;
        for (Suite* suite : Suite::EnabledSuites())
            marks += !suite->selector->node->IsActive() ? "-" : suite->selector->IsSelectable() ? "o" : "x";
        return marks;
    }
    Suite& Room(int number) const { return *Suite::EnabledSuites().at(std::size_t(number)); }

    SceneSingleton<LevelController> level;
    Ref<ReceptionDesk> desk = scenes.Stage().Find<ReceptionDesk>();
    GuestQueue& line = *desk->node->Get<GuestQueue>();
};

}

TEST_F(Reception, GivesTheRoomThatThePlayerChooses) {
    Guest &first = AddGuest(), &second = AddGuest();
    EXPECT_TRUE(!first.Order()->IsLocked() && second.Order()->IsLocked());
    EXPECT_NE(line.GetSeat(first.node), line.GetSeat(second.node));
    Room(0).MakeDirty();
    desk->Press({});
    desk->Press({});
    Frames(3);
    EXPECT_TRUE(desk->IsOperating);
    desk->Press({});
    EXPECT_TRUE(TaskQueue::GetInstance(ServantRole::Hostess)->IsEmpty()) << "a desk waits at most once";
    EXPECT_EQ(Offered(), "xooo");
    Room(0).selector->Press({});
    Frames(0.5);
    EXPECT_FALSE(first.Suite());
    Room(0).Clean();
    EXPECT_EQ(Offered(), "oooo");
    Room(0).selector->Press({});
    Room(1).selector->Press({});
    Frames(0.5);
    EXPECT_EQ(first.Suite(), Ref<Suite>(&Room(1)));
    EXPECT_EQ(Room(1).Owner(), Ref<Guest>(&first));
    EXPECT_FALSE(Room(0).Owner() || desk->IsOperating);
    EXPECT_EQ(Offered(), "----");
    dynamic_cast<MoveInOrder&>(*first.Order()).SetState(Order_State::COMPLETE);
    EXPECT_FALSE(second.Order()->IsLocked());
}

TEST_F(Reception, GivesUpWhenTheGuestDoes) {
    Guest& guest = AddGuest();
    desk->Press({});
    Frames(3);
    EXPECT_EQ(Offered(), "oooo");
    dynamic_cast<MoveInOrder&>(*guest.Order()).SetState(Order_State::EXPIRED);
    Frames(0.5);
    EXPECT_EQ(Offered(), "----");
    EXPECT_FALSE(desk->IsOperating || Servant::GetServant(ServantRole::Hostess)->IsBusy());
}

TEST_F(Reception, OffersNothingWhenTheLevelIsOver) {
    AddGuest();
    desk->Press({});
    Frames(3);
    EXPECT_EQ(Offered(), "oooo");
    level->GameEnd(false);
    Frames(0.1);
    EXPECT_EQ(Offered(), "----");
    EXPECT_FALSE(desk->IsOperating);
}

TEST_F(Reception, HasRoomForThoseWhoseTurnIsNotYet) {
    CountedGuestQueue& counted = dynamic_cast<CountedGuestQueue&>(line);
    while (counted.TryAddReadyGuest()) AddGuest();
    EXPECT_EQ(int(line.Queue().size()), counted.SeatsCount());
    Guest& early = *Templates::Make("hotels/guest", *desk->node->Parent()).Get<Guest>();
    EXPECT_FALSE(line.EnqueueHard(early.node));
    line.Release(line.Queue().back()->node);
    EXPECT_TRUE(counted.TryAddReadyGuest());
    EXPECT_FALSE(line.HasFreeSeats()) << "it is his now";
    early.PrepareForImmediateDeparture();
    EXPECT_TRUE(line.HasFreeSeats());
}

TEST_F(Reception, TellsThatAllRoomsAreTaken) {
    EventRecorder events;
    events.Only<Game_HintShown>();
    events.Show<&Game_HintShown::hintName>();
    desk->Press({});
    Frames(3);
    EXPECT_EQ(events.Take(), "") << "nobody is there";
    AddGuest();
    for (Suite* suite : Suite::EnabledSuites()) suite->MakeDirty();
    desk->Press({});
    Frames(3);
    EXPECT_EQ(events.Take(), "Game_HintShown(no-rooms)");
    EXPECT_FALSE(desk->isQueued || desk->IsOperating);
}

}
