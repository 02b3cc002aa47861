/*
 * Fills the windows of the union contest from its controller. The announcement has two faces,
 * chosen by membership: a member is led on to play, anyone else to the tournament tab of the
 * unions' window. The leagues window needs a contest state and takes the best one there is.
 */
#include "tournaments/unioncup/UnionsTournamentWindows.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "people/unions/UnionController.h"
#include "people/unions/windows/UnionsMainWindow.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<UnionsTournamentAnnounceWindow> announce;
static const WindowClass<UnionsTournamentLeaguesWindow> leagues;
static const WindowClass<UnionsTournamentChangeLeagueWindow> change;
static const WindowClass<UnionsTournamentInfoWindow> rules;

void UnionsTournamentAnnounceWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(agreeButtonText, goalText, goal, noUnionPanel, hasUnionPanel));
}

void UnionsTournamentAnnounceWindow::Setup() {
    const bool isMember = unions.IsPlayerUnionMember();
    agreeButtonText->SetTerm(isMember ? "Clans/Button/Play" : "Clans/Clans/ButtonJoin");
    noUnionPanel->SetActive(!isMember);
    hasUnionPanel->SetActive(isMember);
    goal->SetSprite(GoalPicture(cup.Goal()));
    // The goal's name ends the term, so Likes gives "Contests/Union/Goal/Likes".
    goalText->SetTerm(Format("Contests/Union/Goal/{0}", cup.Goal()));
}

void UnionsTournamentAnnounceWindow::OnAgreeButtonClick() {
    if (unions.IsPlayerUnionMember()) return RedirectToPlayWindow::OnAgreeButtonClick();
    // This window goes first, then the unions' window opens in its place.
    Hide();
    windows.ShowWindow<UnionsMainWindow>("announce", UnionsMainWindowTabType::Tournament);
}

void UnionsTournamentLeaguesWindow::Setup() {
    // Between two contests the last completed one counts; with neither, a default state supplies
    // both the hint and the league.
    const ContestState* shown = cup.Current() ? cup.Current() : cup.LastCompleted();
    const ContestState state = shown ? *shown : ContestState();
    hintText->SetTerm(Format("Clans/LeagueWindow/Hint{0}", GoalOf(state)));
    ShowLeagues(allLeagues, state.LeagueType());
}

}
