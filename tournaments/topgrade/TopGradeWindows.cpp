#include "tournaments/topgrade/TopGradeWindows.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<TopGradeStartCutsceneWindow> start(WindowType::TopGradeStartCutSceneWindow);
static const WindowClass<TopGradeEndCutsceneWindow> end(WindowType::TopGradeEndCutSceneWindow);
static const WindowClass<TopGradeQualificationWindow> qualification(WindowType::TopGradeQualificationWindow);
static const WindowClass<TopGradeQualificationRulesWindow> qualificationRules(WindowType::TopGradeQualificationRulesWindow);
static const WindowClass<TopGradeLeaderboardRulesWindow> rules(WindowType::TopGradeLeaderboardRulesWindow);
static const WindowClass<TopGradeLeaguesWindow> leagues(WindowType::TopGradeLeaguesWindow);
static const WindowClass<TopGradeChangeLeagueWindow> change(WindowType::TopGradeChangeLeaguesWindow);
static const WindowClass<TopGradeLeaderboardWindow> board(WindowType::TopGradeLeaderboardWindow);

}
