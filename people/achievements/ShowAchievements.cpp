#include "people/achievements/ShowAchievements.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/AchievementsTutorWindow.h"
#include "people/achievements/AchievementsWindow.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const Installer showAchievementsInstaller("ShowAchievements", &LobbyGenerator::Bind<ShowAchievements>);

FocusActivity ShowAchievements::TryGetActivity() {
    return achievements.IsReadyToPresentUI() ? RequirableActivityGenerator::TryGetActivity() : FocusActivity();
}

bool ShowAchievements::CanRunningActivityNow() { return windows.IsFree() && RequirableActivityGenerator::CanRunningActivityNow(); }

Task<> ShowAchievements::Open(std::string source) {
    if (!achievements.IsWidgetTutorFinished()) co_await windows.ShowWindowCoroutine<AchievementsTutorWindow>(source);
    if (achievements.IsWidgetTutorFinished()) co_await windows.ShowWindowCoroutine<AchievementsWindow>(source);
}

}
