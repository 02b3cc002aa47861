#include "meta/levels/LevelInPlay.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/object/Container.h"
#include "state/objectives/OrderReward.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include <utility>

namespace velmora {

static const Installer levelInPlayInstaller("LevelInPlay", [](Container& c) { c.Single<LevelInPlay>(); });

LevelInPlay::LevelInPlay() {
    Listen<Level_Prepare, &LevelInPlay::Note>();
    Listen<Level_Started, &LevelInPlay::OnLevelStarted>();
    Listen<&LevelInPlay::OnOrderReward>();
    Listen<&LevelInPlay::OnLevelEnd>();
    Listen<State_Loaded, &LevelInPlay::Forget>();   // it was played in another save
}

static bool Fits(Hotels which, std::string_view line, bool isNewest) {
    const bool isCore = line == HotelsId::CoreHotelId;
    const HotelBranch* branch = FindHotelBranch(line);
    const bool isOwn = branch && !branch->isOfEvent;
    switch (which) {
        case Hotels::Core: return isCore;
        case Hotels::NewestOfCore: return isCore && isNewest;
        case Hotels::NewestOfItsLine: return isOwn && isNewest;
        case Hotels::NewestAndNotRenovated: return isOwn && !branch->isRenovation && isNewest;
    }
    return false;
}

bool LevelInPlay::IsIn(Hotels which) const { return Fits(which, line, isNewest); }

bool LevelInPlay::IsNextIn(Hotels which) const {
    if (!progress.IsReady()) return false;
    ProgressStrategy& here = progress.CurrentProgress();
    return Fits(which, here.Id(), here.IsOnLastLocation());
}

void LevelInPlay::Note() {
    ProgressStrategy& here = progress.CurrentProgress();
    line = here.Id();
    isNewest = here.IsOnLastLocation();
    isSuperHard = superHard.IsOnSuperHardLevel();
    earned = {};
}

void LevelInPlay::OnLevelStarted() {
    End(false);
    Note();
    isPlaying = true;
}

void LevelInPlay::OnOrderReward(const ObjectivesRewardController_OrderReward_Recieved& order) {
    if (!order.Reward) return;
    for (const auto& [type, amount] : order.Reward->Rewards) earned[type] += amount;
}

int LevelInPlay::Earned(ObjectiveType type) const {
    const int amount = earned.Get(type);
    return isSuperHard ? SuperHardLevelController::MultiplyLevelReward(amount) : amount;
}

void LevelInPlay::OnLevelEnd(const Level_End& level) { End(level.Win); }

void LevelInPlay::End(bool isWon) {
    if (std::exchange(isPlaying, false)) OnEnd(isWon);
}

}
