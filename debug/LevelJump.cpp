/*
 * Moves the saved progress to a chosen level and loads the scenes that belong to it. To does the
 * whole jump: it switches the branch, sets the level, settles the lessons and then loads the
 * hotel. Play wraps it for a start straight into a level, finding the branch from the region
 * number, while OpenCoreFeatures changes the progress without loading a scene.
 */
#include "debug/LevelJump.h"
#include "core/ISceneLoader.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Pointer.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "level/tutorial/LevelTutorialController.h"
#include "meta/lessons/TutorialSkip.h"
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

// The arguments are taken by value, so the coroutine has its own copies across its suspensions.
// The progress is complete before the first scene is loaded, so the hotel scene starts from the
// new level.
Task<> LevelJump::To(std::string branch, LevelId target, bool withLessons) {
    Log::Info("Debug. Jump. OldBranch:{0}, OldLevel:{1}, NewBranch:{2}, NewLevel:{3}", progress->CurrentProgress().Id(),
              progress->CurrentProgress().CurrentLevelId().ToString(), branch, target.ToString());
    HotelLocationInfosFacade& hotels = Inject();
    if (ExternalBranchHotelFacadeBase* special = ExternalBranchHotelFacadeBase::Find(branch))
        if (const LocationInfoRef hotel = hotels[branch]->GetLocationInfo(target)) special->SetHasTicket(hotel->Name, true);
    if (progress->CurrentProgress().Id() != branch) progress->SwitchProgressStrategy(branch);
    // Fetched after the switch, because CurrentProgress then refers to another strategy. If the id
    // still differs, the switch didn't take place, and throwing here keeps the level from being
    // set in the wrong branch.
    ProgressStrategy& strategy = progress->CurrentProgress();
    if (strategy.Id() != branch) throw std::runtime_error(Format("the hotels of {0} are switched off", branch));
    // Going back and going beyond what the player has reached take different calls of the
    // strategy.
    if (strategy.IsLevelReached(target)) strategy.DebugSetLevel(target);
    else strategy.BonusSetLevel(target);
    superHardLevel->DebugClearUsedSuperHardLevelsGreaterThenLevel(target);
    if (branch == HotelsId::CoreHotelId) skipped->Jump(target, false);
    if (!withLessons) skipped->Skip(target);
    // The restart scene comes first and is awaited, so the hotel isn't loaded until it is there.
    co_await sceneLoader->LoadScene(std::string(ScenesStaticData::RestartSceneName));
    co_await bundleScenes->LoadHotelScene(target.region, target.location);
}

void LevelJump::OpenCoreFeatures() {
    HotelLocationInfosFacade& hotels = Inject();
    LevelId last;
    for (const auto& [name, hotel] : hotels[HotelsId::CoreHotelId]->GetAllInfos())
        for (const LevelInfo& level : hotel->Balance().Levels)
            if (!level.MenuTutor.empty() || !level.MenuTutorOnce.empty()) last = std::max(last, LevelId::TryLoadFromString(level.LevelId));
    ProgressStrategy& core = *(*progress)[HotelsId::CoreHotelId];
    // Leaves a player who has come this far untouched, so the call never sets him back and may be
    // repeated.
    if (core.IsLevelReached(last)) return;
    core.DebugSetLevel(last);
    skipped->Jump(last, true);
}

/// Regions of events have a number of their own.
static std::string LineOf(LevelId level) {
    for (const HotelBranch& branch : HotelBranches())
        if (branch.isOfEvent && branch.region == level.region) return std::string(branch.id);
    return std::string(HotelsId::CoreHotelId);
}

Task<> LevelJump::Play(LevelId target) {
    // Each time the check fails, it taps "okButton" and yields false through the comma, so
    // questions at the start can't hold up the waiting.
    co_await Until([this] { return game->ControllersPostLoaded() || (TapByName(scenes->Stage(), "okButton"), false); });
    // Switched off before the jump, so that no lesson of the level gets in the way; nothing here
    // switches it on again.
    lessons->IsEnabled = false;
    co_await To(LineOf(target), target);
    if (hotel) hotel->StartLevel(true);
}

}
