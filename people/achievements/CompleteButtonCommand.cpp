/*
 * Closes all windows and takes the player to where the given stage can be advanced: if needed it
 * fetches and loads the stage's hotel first, then opens the journal or starts a level.
 */
#include "people/achievements/CompleteButtonCommand.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "people/achievements/AchievementsDataSet.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/IJournalUIProvider.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer completeButtonCommandInstaller("CompleteButtonCommand", [](Container& c) { c.Single<CompleteButtonCommand>(); });

void CompleteButtonCommand::Invoke(const AchievementStageData& stage) {
    windows.HideAllWindows();
    Go(stage);
}

bool CompleteButtonCommand::IsInPlace(const AchievementStageData& stage) const {
    if (!stage.LocationLimited) return true;
    const LevelId now = progress.CurrentProgress().CurrentLevelId();
    // The lower bound is the start of the location, not the stage's first level. With a minimum of
    // {0, 2, 5} a player at {0, 2, 3} is already in place.
    return progress.TargetBranchIsCore() && now >= LevelId{stage.LocationMin.region, stage.LocationMin.location, 0} &&
           now <= stage.LocationMax;
}

// Holds its own copy of the stage, because the caller's may be gone by the time an await returns.
Task<> CompleteButtonCommand::Go(AchievementStageData stage) {
    if (!IsInPlace(stage)) {
        const auto [region, location, level] = stage.LocationMin;
        const LocationInfoRef hotel = hotels.LocationInfosProvider().GetLocationInfo(region, location);
        // When the fetch fails the command ends here, before any progress has been changed.
        if (hotel && !co_await scenes.Fetch<BundleAchievementsPopup>(hotel->Name)) co_return;
        if (!progress.TargetBranchIsCore()) progress.SwitchProgressStrategy("Core");
        progress.CurrentProgress().SetCurrentLocation(region, location);
        co_await scenes.LoadHotelScene(region, location);
    }
    if (stage.CompleteButtonAction == CompleteButtonAction::OpenJournal) IJournalUIProvider::ShowJournal();
    else if (SceneSingleton<LevelStarter> starter; starter) starter->StartFromMenu();
}

}
