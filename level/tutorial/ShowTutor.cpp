/*
 * Finds the lesson that the next level names for the lobby and shows it as a lobby step. FindTutor
 * decides both whether the step is wanted and what Show plays, from the player's progress, the
 * level's data and the switchboard. A once-only lesson depends on a flag in the progress, which
 * Show clears.
 */
#include "level/tutorial/ShowTutor.h"
#include "core/SceneSingleton.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "level/session/LevelController.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbySteps<ShowTutor> steps;

const LevelInfo* ShowTutor::NextLevel() const {
    if (!progress.IsReady()) return nullptr;
    return hotels->LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId());
}

std::string ShowTutor::FindTutor() const {
    const LevelInfo* level = NextLevel();
    if (!level || !switchboard.IsFeatureAllowed("MenuTutors")) return {};
    const LevelId at = progress.CurrentProgress().CurrentLevelId();
    const LocationInfoRef hotel = hotels->LocationInfosProvider().GetLocationInfo(at);
    // True when the player stands on the hotel's first cycled level; on the core branch the lesson
    // about switching regions then replaces the level's own.
    const bool isStoryTold = hotel && at == hotel->FirstCycledLevel();
    const std::string once = isStoryTold && progress.TargetBranchIsCore() ? "SwitchRegionTutor" : level->MenuTutorOnce;
    // A level without a once-only lesson gives its MenuTutor, which needs no flag and so comes at
    // each visit.
    if (once.empty()) return level->MenuTutor;
    if (!progress.CurrentProgress().LevelJustCompleted().MenuTutorOnce || !hotel) return {};
    // With a DefaultLevelsCount of 40, level 39 can still give its lesson and level 40 can't.
    if (!isStoryTold && at.level >= hotel->Balance().DefaultLevelsCount()) return {};   // its levels begin anew
    return once;
}

/// It may be a tree of the hotel's scene, or something that a feature shows. A window that another feature has left open comes first,
/// and so does a present's next page.
Task<> ShowTutor::Show() {
    // Taken before the flag is cleared below, because FindTutor would then return nothing for a
    // once-only lesson.
    const std::string tutor = FindTutor();
    co_await Until([this] { return !windows.IsBusy() && !awards->IsShowingRewards(); });
    progress.CurrentProgress().LevelJustCompleted().MenuTutorOnce = false;
    SceneSingleton<LevelController> hotel;
    if (Ref<Node> tree = hotel ? hotel->node->FindNode(tutor) : nullptr) {
        // Switched off first, so that a tree which is already active is enabled anew.
        tree->SetActive(false);
        tree->SetActive(true);
        co_await NextFrame();
    }
    // The same name may also belong to a lesson in code; it is then played after the tree has been
    // given a frame.
    if (const auto* show = LobbyTutor::Find(tutor); show && switchboard.IsFeatureAllowed("SixStartTutors")) co_await (*show)();
}

}
