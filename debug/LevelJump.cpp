#include "debug/LevelJump.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Pointer.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "level/tutorial/LevelTutorialController.h"
#include "state/GameState.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "ui/lobby/GameController.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/ScenesStaticData.h"

namespace velmora {

static const Installer levelJumpInstaller("LevelJump", [](Container& c) { c.Single<LevelJump>(); });

Task<> LevelJump::To(std::string branch, LevelId target) {
    Log::Info("Debug. Jump. OldBranch:{0}, OldLevel:{1}, NewBranch:{2}, NewLevel:{3}", progress->CurrentProgress().Id(),
              progress->CurrentProgress().CurrentLevelId().ToString(), branch, target.ToString());
    HotelLocationInfosFacade& hotels = Inject();
    if (ExternalBranchHotelFacadeBase* special = ExternalBranchHotelFacadeBase::Find(branch))
        if (const LocationInfoRef hotel = hotels[branch]->GetLocationInfo(target)) special->SetHasTicket(hotel->Name, true);
    if (progress->CurrentProgress().Id() != branch) progress->SwitchProgressStrategy(branch);
    ProgressStrategy& strategy = progress->CurrentProgress();
    if (strategy.Id() != branch) throw std::runtime_error(Format("the hotels of {0} are switched off", branch));
    if (strategy.IsLevelReached(target)) strategy.DebugSetLevel(target);
    else strategy.BonusSetLevel(target);
    superHardLevel->DebugClearUsedSuperHardLevelsGreaterThenLevel(target);
    co_await sceneLoader->LoadScene(std::string(ScenesStaticData::RestartSceneName));
    co_await bundleScenes->LoadHotelScene(target.region, target.location);
}

/// Regions of events have a number of their own.
static std::string LineOf(LevelId level) {
    for (const HotelBranch& branch : HotelBranches())
        if (branch.isOfEvent && branch.region == level.region) return std::string(branch.id);
    return std::string(HotelsId::CoreHotelId);
}

Task<> LevelJump::Play(LevelId target) {
    co_await Until([this] { return game->ControllersPostLoaded() || (TapByName(scenes->Stage(), "okButton"), false); });
    lessons->IsEnabled = false;
    co_await To(LineOf(target), target);
    if (hotel) hotel->StartLevel(true);
}

}
