/*
 * Plays the reception in a full level that has been emptied of guests, so that only those a test
 * adds are in the line. Tests press desks and room marks as a player would, let frames pass and
 * compare the marks, the guests' suites and the desk's state. Later tests add a dispatcher that
 * seats guests by itself, with a single clean room to give away.
 */
#include "level/stations/ReceptionDesk.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Templates.h"
#include "level/orders/MoveInOrder.h"
#include "level/people/Servant.h"
#include "level/session/LevelController.h"
#include "level/session/LevelDirector.h"
#include "level/stations/GuestQueueDispatcher.h"
#include "level/stations/Selector.h"
#include "level/stations/TaskQueue.h"
#include "tests/EventRecorder.h"
#include "tests/PlayedLevel.h"

namespace velmora {

namespace {

/// Nobody comes but whom the test sends.
struct Reception : PlayedLevel {
    Reception() {
        // The level first gets time to run; then the director is switched off before the guests
        // are removed, so that it can't send new ones.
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
        // The desk passes over orders that aren't servable, so without this he would stand in the
        // line unnoticed.
        wanted.SetState(Order_State::SERVABLE);
        line.Enqueue(guest.node);
        return guest;
    }
    // One character per enabled suite, in their order: "-" for a hidden mark, "o" for one that can
    // be chosen, "x" for one that shows but can't. "xooo" means that only the first room is
    // unavailable.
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
    // The room is dirty, so pressing its mark must choose nothing, and the desk goes on waiting.
    Room(0).selector->Press({});
    Frames(0.5);
    EXPECT_FALSE(first.Suite());
    Room(0).Clean();
    // No frame passes after the cleaning: the desk hears of the change and updates the mark at
    // once.
    EXPECT_EQ(Offered(), "oooo");
    Room(0).selector->Press({});
    // Both presses fall before the next update, and the later one counts. The first room must stay
    // without an owner.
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
    // The desk only notes the expiry. The frames after it let UpdateBy fail and EndBy hide the
    // marks.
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
    // The line is full, so even the hard way in is refused.
    EXPECT_FALSE(line.EnqueueHard(early.node));
    line.Release(line.Queue().back()->node);
    EXPECT_TRUE(counted.TryAddReadyGuest());
    // A place was freed and then claimed by TryAddReadyGuest, so it is no longer free although
    // nobody new has joined the line. The early guest's departure gives it back.
    EXPECT_FALSE(line.HasFreeSeats()) << "it is his now";
    early.PrepareForImmediateDeparture();
    EXPECT_TRUE(line.HasFreeSeats());
}

TEST_F(Reception, TellsThatAllRoomsAreTaken) {
    EventRecorder events;
    events.Only<Game_HintShown>();
    events.Show<&Game_HintShown::hintName>();
    // With no guest the desk declines before it looks for rooms, so no hint appears.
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

/// The line seats itself as soon as the test lets it.
struct SelfSeating : Reception {
    SelfSeating() {
        // Only room 0 stays clean, which makes it the one room the dispatcher can give.
        for (int room : {1, 2, 3}) Room(room).MakeDirty();
        dispatcher.SetPause(true);
    }
    // Lets the order run for a hundredth of a second and looks whether its time moved. Each call
    // thus costs an unfrozen guest that much of his patience.
    static bool IsFrozen(Guest& guest) {
        const float before = guest.Order()->GetRemainingTime();
        guest.Order()->Update(0.01f);
        return guest.Order()->GetRemainingTime() == before;
    }
    // As a member it exists before the constructor's body runs, which pauses it.
    GuestQueueDispatcher& dispatcher = desk->node->Add<GuestQueueDispatcher>();
};

TEST_F(SelfSeating, GivesTheOnlyRoomToWhoeverCameFirst) {
    Guest &first = AddGuest(), &second = AddGuest();
    Frames(1);
    EXPECT_FALSE(first.Suite()) << "it pauses";
    dispatcher.SetPause(false);
    // A frozen order shows for whom the room is reserved: the first guest, while the second one's
    // time runs on.
    EXPECT_TRUE(IsFrozen(first) && !IsFrozen(second));
    // After 0.3 seconds he still waits, after 0.7 he has the room, so the delay before a reserved
    // room is given lies between the two.
    Frames(0.3);
    EXPECT_FALSE(first.Suite());
    Frames(0.4);
    EXPECT_EQ(first.Suite(), Ref<Suite>(&Room(0)));
    EXPECT_FALSE(IsFrozen(first) || second.Suite());
    Room(2).Clean();
    Frames(0.7);
    EXPECT_EQ(second.Suite(), Ref<Suite>(&Room(2)));
}

TEST_F(SelfSeating, LeavesAloneWhatThePlayerDoesMeanwhile) {
    Guest &first = AddGuest(), &second = AddGuest();
    dispatcher.SetPause(false);
    // The player is quicker than the reservation. Its end must neither move the guest again nor
    // leave his order frozen.
    first.TryMoveIn(Room(0));
    Frames(0.7);
    EXPECT_EQ(first.Suite(), Ref<Suite>(&Room(0)));
    EXPECT_FALSE(IsFrozen(first));

    Room(1).Clean();
    EXPECT_TRUE(IsFrozen(second));
    // The room is lost before the delay is over, so the reservation lapses and the guest's time
    // runs again.
    Room(1).MakeDirty();
    Frames(0.7);
    EXPECT_FALSE(second.Suite() || IsFrozen(second));
    Room(3).Clean();
    // Room 3 is clean, but the order has expired and reservations are stopped, so even after the
    // full delay he gets nothing.
    second.Order()->Expire();
    dispatcher.StopReservations();
    Frames(0.7);
    EXPECT_FALSE(second.Suite());
}

TEST_F(SelfSeating, EndsWithTheLevel) {
    Guest& guest = AddGuest();
    dispatcher.SetPause(false);
    EXPECT_TRUE(IsFrozen(guest));
    level->GameEnd(false);
    // The freeze is lifted at once, without a frame, and the second that follows is longer than
    // the delay, so a surviving reservation would show.
    EXPECT_FALSE(IsFrozen(guest));
    Frames(1);
    EXPECT_FALSE(guest.Suite());
}

TEST_F(SelfSeating, LetsStaffGoOnWithSomethingElse) {
    AddGuest();
    desk->Press({});
    Frames(3);
    EXPECT_EQ(Offered(), "oxxx");
    dispatcher.SetPause(false);
    // The dispatcher gives the guest his room while the desk still waits for a choice. UpdateBy
    // then finds that he has one and fails, which frees the receptionist and hides the marks.
    Frames(0.7);
    EXPECT_EQ(Offered(), "----");
    EXPECT_FALSE(desk->IsOperating);
}

}
