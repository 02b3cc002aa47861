/*
 * Defines a static WindowClass object for each of the eight windows in TopGradeWindows.h; no code
 * here uses them again, so constructing them is all they are for.
 */
#include "tournaments/topgrade/TopGradeWindows.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<TopGradeStartCutsceneWindow> start;
static const WindowClass<TopGradeEndCutsceneWindow> end;
static const WindowClass<TopGradeQualificationWindow> qualification;
static const WindowClass<TopGradeQualificationRulesWindow> qualificationRules;
static const WindowClass<TopGradeLeaderboardRulesWindow> rules;
static const WindowClass<TopGradeLeaguesWindow> leagues;
static const WindowClass<TopGradeChangeLeagueWindow> change;
static const WindowClass<TopGradeLeaderboardWindow> board;

}
