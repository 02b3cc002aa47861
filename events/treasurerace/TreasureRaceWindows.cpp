/*
 * Fills the windows around a sprint with what the race controller knows, and leads the player from
 * one to the next. Each Setup here asks the controller anew for its texts and faces. Agreeing in
 * the start window opens the map; agreeing after a loss first closes the sprint and then opens the
 * window for the next one. The two windows between sprints also hide themselves when the race's
 * time is over.
 */
#include "events/treasurerace/TreasureRaceWindows.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "people/profile/AvatarViewController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<TreasureRaceStartWindow> start;
static const WindowClass<TreasureRaceNextSprintWindow> nextSprint;
static const WindowClass<TreasureRaceSprintLossWindow> loss;
static const WindowClass<TreasureRaceEndWindow> end;
static const WindowClass<TreasureRaceRulesWindow> rules;
template struct Components<TreasureRacePlayersAvatarViewer>;

// The crews

void TreasureRacePlayersAvatarViewer::Describe(Fields& f) { f(FIELDS(avatar, myPlayerAvatar)); }

// Needs a sprint with the player among its racers: one face is reserved for him and the pool gets
// one for each of the others, so a list without him would run past its end.
void TreasureRacePlayersAvatarViewer::UpdateAvatars() {
    const std::optional<Race> sprint = race.Sprint();
    const std::vector<Racer>& racers = sprint->Racers();
    const auto shown = others.SetActiveObjectsCount(*avatar, int(racers.size()) - 1);
    auto next = shown.begin();
    for (const Racer& racer : racers) (racer.IsPlayer() ? myPlayerAvatar : *next++)->SetAvatar(race.AvatarOf(racer.id));
    // With four others this is two places further than right behind the sample, which puts him in
    // the middle of the row.
    myPlayerAvatar->node->SetIndex(avatar->node->Index() + 1 + int(shown.size()) / 2);
}

// The start

void TreasureRaceStartWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(titleText, infoText, avatars));
}

void TreasureRaceStartWindow::Setup() {
    // A sprint that already runs is kept, so opening the window again starts no second one. The
    // lines below rely on there being one.
    if (!race.Sprint() && !race.StartNextSprint()) throw std::runtime_error("No race for a treasure can begin just now");
    titleText->SetTerm("TreasureRace/Start/Title", {{"amount", race.SerialSprintNumber()}});
    infoText->SetTerm("TreasureRace/Start/Info", {{"amount", race.Sprint()->Finish()}});
    avatars->UpdateAvatars();
}

void TreasureRaceStartWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    windows.ShowWindow<TreasureRaceMapWindow>("treasure_race");
}

// Between two sprints

void TreasureRaceNextSprintWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(titleText, infoText, ship));
}

void TreasureRaceNextSprintWindow::Setup() {
    // The upcoming sprint is not counted yet: after a lost first one the number is 0, and the
    // title says 1.
    titleText->SetTerm("TreasureRace/NextSprint/Title", {{"amount", race.SerialSprintNumber() + 1}});
    infoText->SetTerm("TreasureRace/NextSprint/Info", NextLevel());
    ship->SetPlayer();
}

void TreasureRaceNextSprintWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    Listen<&TreasureRaceNextSprintWindow::ForceHide>(race.OnTimeOver);   // no ship sails any more
}

// A lost one

void TreasureRaceSprintLossWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(titleText, infoText, winAvatars));
}

void TreasureRaceSprintLossWindow::Setup() {
    const std::optional<Race> sprint = race.Sprint();
    if (!sprint) throw std::runtime_error("No race for a treasure was lost");
    titleText->SetTerm("TreasureRace/Loss/Title", {{"amount", race.SerialSprintNumber()}});
    infoText->SetTerm("TreasureRace/Loss/Text", RedirectToPlayWindow::NextLevel());
    // Places count from 1 and the ships from 0, so the prize at 1 belongs to winAvatars[0]. A
    // prize nobody has reached has no racer to show, and its ship is hidden.
    for (const RacePresent& prize : sprint->Prizes()) {
        const Ref<TreasureRaceAvatar>& winner = winAvatars[std::size_t(prize.at - 1)];
        winner->SetActive(prize.isReached);
        if (prize.isReached) winner->SetPlayer(prize.racerId);
    }
}

void TreasureRaceSprintLossWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    Listen<&TreasureRaceSprintLossWindow::ForceHide>(race.OnTimeOver);
}

void TreasureRaceSprintLossWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    // Must come before the next window, whose title adds one to the number of sprints.
    race.CompleteSprint();
    windows.ShowWindow<TreasureRaceNextSprintWindow>("treasure_race");
}

// The end

void TreasureRaceEndWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(infoText));
}

void TreasureRaceEndWindow::Setup() {
    infoText->SetTerm(race.SprintWinCount() > 0 ? "TreasureRace/End/Won" : "TreasureRace/End/Text", {{"amount", race.SprintWinCount()}});
}

}
