/*
 * Fills the voyage's windows with what differs from those of other stake tournaments. The closing
 * scene picks its lines and the balloon's flight by the change of league, the qualification window
 * shows the head start, and the leaderboard adds two hints and chooses where it first looks. Each
 * OnEnable also runs the base's, and what the base should find is set before that call.
 */
#include "tournaments/skyvoyage/SkyVoyageWindows.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "meta/ranking/LeaderboardRow.h"
#include "ui/items/TooltipUtils.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<SkyVoyageStartCutsceneWindow> start;
static const WindowClass<SkyVoyageEndCutsceneWindow> end;
static const WindowClass<SkyVoyageQualificationWindow> qualification;
static const WindowClass<SkyVoyageQualificationRulesWindow> qualificationRules;
static const WindowClass<SkyVoyageLeaderboardRulesWindow> rules;
static const WindowClass<SkyVoyageLeaguesWindow> leagues;
static const WindowClass<SkyVoyageChangeLeagueWindow> change;
static const WindowClass<SkyVoyageLeaderboardWindow> board;

static constexpr float flightHeight = 330, flightSeconds = 6;

void SkyVoyageEndCutsceneWindow::Describe(Fields& f) {
    StakeCutsceneWindow::Describe(f);
    f(FIELDS(balloon));
}

/// Nobody rises above the highest league: there it is enough to stay.
bool SkyVoyageEndCutsceneWindow::HasRisen() const {
    const auto ended = voyage.CompleteTournament();
    // Without a finished voyage or its result the player counts as not risen, and gets the losing
    // lines.
    if (!ended || !ended->result) return false;
    const League from = ended->result->previousLeague, to = ended->result->resultLeague;
    return from < to || (from == League::Brilliant && to == League::Brilliant);
}

void SkyVoyageEndCutsceneWindow::OnEnable() {
    lines = HasRisen() ? "SkyVoyage/EndCutScene/Win/" : "SkyVoyage/EndCutScene/Lose/";
    StakeCutsceneWindow::OnEnable();
    // Put back at each opening, since an earlier flight left the balloon at the top. Up is
    // negative y.
    balloon->position = {};
    if (HasRisen()) Tween::Move(balloon, {0, -flightHeight}, flightSeconds).Ease(Ease::InOutSine).Play();
}

void SkyVoyageQualificationWindow::Describe(Fields& f) {
    StakeQualificationWindow::Describe(f);
    f(FIELDS(headStart));
}

void SkyVoyageQualificationWindow::OnEnable() {
    StakeQualificationWindow::OnEnable();
    headStart->SetActive(voyage.HeadStart() > 0);
    headStart->SetTerm("SkyVoyage/Qualification/HeadStart", {{"X", voyage.HeadStart()}});
}

/// He also hears of the prize, and sees where it goes on.
std::vector<LessonStep> SkyVoyageLeaderboardWindow::HintsAfter() const {
    std::vector<LessonStep> steps = StakeLeaderboardWindow::HintsAfter();
    if (stake.IsToldShortly()) return steps;
    // The added hint becomes the second one, so the base must return at least one step here.
    steps.insert(steps.begin() + 1, Says(hints + "4add", {board->OwnRow()->Prize().node}));
    steps.push_back(Says("", {agreeButtons.front()->node}));
    return steps;
}

void SkyVoyageLeaderboardWindow::OnEnable() {
    // A missing record gives -1, while place 0 is a known place.
    board->LookAtFirst(!IsOver() && LastPlace().GetLastValue(Id(), -1) >= 0);
    StakeLeaderboardWindow::OnEnable();
}

}
