/*
 * Keeps the objectives of a level together: loads them from the level that the player has reached,
 * moves the time objective on with each tick and works out the coins they earn.
 */
#include "level/goals/ObjectivesController.h"
#include "core/Installer.h"
#include "core/time/Ticker.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

static const Installer objectivesControllerInstaller("ObjectivesController", [](Container& c) { c.Single<ObjectivesController>(); });

ObjectivesController::ObjectivesController() { Listen<&ObjectivesController::Tick>(ticker.OnTick); }

void ObjectivesController::Tick() { TimeObjective.Update(Clock::Delta()); }

void ObjectivesController::Reload(bool force) {
    const LevelInfo* info = locations->LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId());
    // Without level info nothing is touched: the objectives and the earned coins stay as they
    // were.
    if (!info) return;
    EarnedCoinsOnLevel = {};
    for (ILevelObjective* objective : Objectives) objective->Reload(*info, force);
}

// Works the coins out anew on each call. Constraint entries are assigned, not added, so asking
// twice does not double them, and an inactive constraint stays in the map with 0.
const OrderedMap<ObjectiveType, int>& ObjectivesController::GetEarnedCoins() {
    ScoreObjective.FillEarnedCoins(EarnedCoinsOnLevel);
    for (const ILevelConstraint* constraint : std::initializer_list<const ILevelConstraint*>{&NoExpired, &NoTrash, &NoBanished})
        EarnedCoinsOnLevel[constraint->Type()] = constraint->IsActive() ? *GeneralConfigs::ObjectivesCoins(constraint->Type()) : 0;
    return EarnedCoinsOnLevel;
}

// Earned coins of 30, 10 and 5 make 45, or 90 on a hard level.
int ObjectivesController::GetLevelWinTotalCoins(const OrderedMap<ObjectiveType, int>& earned, bool isHard) {
    int total = 0;
    for (const auto& [type, coins] : earned) total += coins;
    return isHard ? 2 * total : total;
}

}
