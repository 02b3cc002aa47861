/*
 * Picks what a level costs in the current hotel: hearts everywhere but on an event's branch, where
 * the first provider present wins.
 */
#include "ui/lobby/IOwnLives.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

IOwnLives* IOwnLives::Here() {
    ProgressControllerFacade& progress = Inject();
    if (!progress.CurrentProgress().Branch().isOfEvent) return nullptr;
    All<IOwnLives> all = Inject();
    for (IOwnLives& lives : all)
        if (lives.AreHere()) return &lives;
    return nullptr;
}

}
