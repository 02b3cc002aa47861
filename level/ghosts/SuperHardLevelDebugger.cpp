/*
 * A debug page that shows whether the current level is super-hard, lets the used super-hard levels
 * be forgotten and fills the free rooms with ghosts. The ghosts take the same path as in play,
 * from the pool through OccupySuiteByGhost.
 */
#include "core/debug/DebugPage.h"
#include "engine/tree/BehaviorTree.h"
#include "level/ghosts/RoomGhost.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

namespace {

class SuperHardLevelDebugger : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("{0}", superHardLevel.IsOnSuperHardLevel() ? "This level is super-hard" : "This level is an ordinary one")
            .Button("Forget which were played", [this] {
                LevelId all = progress.CurrentProgress().CurrentLevelId();
                // Lowers only the level and keeps the rest of the id, so that the clearing starts
                // from the bottom of the current place.
                all.level = 0;
                superHardLevel.DebugClearUsedSuperHardLevelsGreaterThenLevel(all);
            });
        rows.Button("A ghost for each free room", &FillAllAvailableForOccupationSuitesWithGhosts);
    }

    static void FillAllAvailableForOccupationSuitesWithGhosts() {
        const Ref<RoomGhostPool> pool = RoomGhostMechanicUtility::GetRoomGhostPool();
        if (!pool) throw std::runtime_error("this hotel has no ghosts");
        // Ends because an occupied room is no longer available: each round takes one room out of
        // the choice.
        while (Ref<RoomGhostSuite> room = RoomGhostMechanicUtility::GetAvailableForOccupationRoomGhostSuite()) {
            Node& ghost = pool->GetMain();
            ghost.SetActive(true);
            RoomGhostMechanicUtility::OccupySuiteByGhost(*ghost.Get<RoomGhost>(), *room);
        }
    }

    SuperHardLevelController& superHardLevel = Inject();
    ProgressControllerFacade& progress = Inject();
};

const DebugPageEntry ghostsPage("Ghosts", TypeOf<SuperHardLevelDebugger>());
}

}
