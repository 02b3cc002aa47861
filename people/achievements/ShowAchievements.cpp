/*
 * Opens the achievements for a button or as a lobby step, with the key tutor before them when it
 * has not been finished.
 */
#include "people/achievements/ShowAchievements.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/AchievementsTutorWindow.h"
#include "people/achievements/AchievementsWindow.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const LobbySteps<ShowAchievements> steps;

bool ShowAchievements::IsWanted() const { return RequiredStep::IsWanted() && achievements.IsReadyToPresentUI(); }

Task<> ShowAchievements::Open(std::string source) {
    if (!achievements.IsWidgetTutorFinished()) co_await windows.ShowWindowCoroutine<AchievementsTutorWindow>(source);
    // Asked again after the wait, because the tutor window may have closed without being finished.
    if (achievements.IsWidgetTutorFinished()) co_await windows.ShowWindowCoroutine<AchievementsWindow>(source);
}

}
