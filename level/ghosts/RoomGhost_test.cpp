/*
 * Plays a real super-hard level and checks what a ghost blocks in a room, how the room becomes
 * free again and which rooms a ghost may choose. The fixture brings the level to a state without
 * open windows and picks the first listed room. Haunt then puts a pooled ghost straight into a
 * given room, without waiting for a behaviour tree to choose one.
 */
#include "level/ghosts/RoomGhost.h"
#include "engine/tree/BehaviorTree.h"
#include "level/people/Guest.h"
#include "level/stations/Interactable.h"
#include "level/stations/Suite.h"
#include "level/stations/TaskQueue.h"
#include "level/superhard/SuperHardLevelSaveProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "tests/PlayedLevel.h"

namespace velmora {

using namespace RoomGhostMechanicUtility;

/// A super-hard level in whose rooms nobody lives yet.
struct Ghosts : StartedGame {
    // The tutorial is marked as shown and the level is set before StartLevel, since the level is
    // built from that progress. Windows are closed afterwards because they would lie over the
    // scene that the tests tap.
    Ghosts() {
        game.Get<SuperHardLevelSaveProvider>().SetShown(SuperHardLevelSaveProvider::HotelTutorialId);
        game.Get<ProgressControllerFacade>().CurrentProgress().DebugSetLevel({0, 0, 6});
        hotel->StartLevel();
        game.Get<WindowManager>().HideAllWindows();
        Frames(5);
        room = &*RoomGhostSuite::EnabledInstances().front();
    }
    RoomGhost& Haunt(RoomGhostSuite& suite) {
        Node& ghost = GetRoomGhostPool()->GetMain();
        ghost.SetActive(true);
        OccupySuiteByGhost(*ghost.Get<RoomGhost>(), suite);
        return *ghost.Get<RoomGhost>();
    }
    bool CanBeCleaned() { return room->Suite()->CleanStation()->node->isInteractable; }

    Ref<RoomGhostSuite> room;
};

TEST_F(Ghosts, HauntARoomUntilTheHunterHasComeForThem) {
    room->Suite()->MakeDirty();
    EXPECT_TRUE(CanBeCleaned());
    Ref<RoomGhost> ghost = &Haunt(*room);
    EXPECT_FALSE(CanBeCleaned()) << "from the moment when it has chosen the room";
    EXPECT_FALSE(room->Interactable()->IsActive());
    Frames(5);
    EXPECT_FALSE(ghost->Mover()->IsMoving());
    EXPECT_FALSE(IsSuiteAvailableForOccupationByGhost(*room));
    EXPECT_TRUE(TapByName(scenes.Stage(), "ghost's mark"));
    // Stops as soon as the ghost has given up its room. Running out of the twenty rounds is no
    // failure in itself; the expectations below catch it.
    for (int second = 0; second < 20 && ghost->GhostSuite(); ++second) Frames(1);
    EXPECT_FALSE(room->IsOccupiedByGhost() || ghost->node->IsActive());
    EXPECT_TRUE(CanBeCleaned());
    EXPECT_TRUE(room->IsOnCooldown());
    // Matches the default cooldownDuration of 4.
    Frames(4);
    EXPECT_FALSE(room->IsOnCooldown());
}

// Neither way out passes through banishing: first the ghost is switched off, then the whole level
// is left for the menu.
TEST_F(Ghosts, LeaveTheirRoomFreeHoweverTheyGo) {
    room->Suite()->MakeDirty();
    Ref<RoomGhost> ghost = &Haunt(*room);
    ghost->SetActive(false);
    EXPECT_FALSE(room->IsOccupiedByGhost());
    EXPECT_TRUE(CanBeCleaned());
    ghost = &Haunt(*room);
    hotel->StartMenu();
    EXPECT_FALSE(room->IsOccupiedByGhost());
    EXPECT_TRUE(RoomGhost::EnabledInstances().empty());
}

TEST_F(Ghosts, ChooseRoomsInWhichNobodyIsBusy) {
    EXPECT_TRUE(IsSuiteAvailableForOccupationByGhost(*room));
    const Ref<Interactable> dirt = room->Suite()->CleanStation();
    room->Suite()->MakeDirty();
    // Being in the queue is enough to keep ghosts away; the bellboy need not have arrived.
    TaskQueue::GetInstance(ServantRole::Bellboy)->Enqueue(*dirt);
    EXPECT_FALSE(IsSuiteAvailableForOccupationByGhost(*room)) << "the bellboy is about to clean it";
    TaskQueue::ClearAll();
    EXPECT_TRUE(IsSuiteAvailableForOccupationByGhost(*room));
    while (Guest::EnabledGuests().empty()) Frames(0.5);
    Guest& guest = *Guest::EnabledGuests().front();
    // One open order makes the guest's room unavailable. It is free for a ghost again once there
    // are 0 orders and no luggage to wait for.
    guest.LogicBehavior->Set("orders", 1);
    guest.SetSuite(room->Suite());
    EXPECT_FALSE(IsSuiteAvailableForOccupationByGhost(*room));
    guest.LogicBehavior->Set("orders", 0);
    guest.LogicBehavior->Set("hasLuggage", false);
    EXPECT_TRUE(IsSuiteAvailableForOccupationByGhost(*room));
}

}
