/*
 * Fills one row of a leaderboard from values that the board hands over piece by piece. Show says
 * whose row it is, and further methods set place, prize, league and score, so that place and score
 * can change during a glide while the rest stays. ShowPlace remembers its place and ShowLeague
 * reads it, so the place has to be given first.
 */
#include "meta/ranking/LeaderboardRow.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/ranking/League.h"
#include "ui/items/TooltipUtils.h"
#include "ui/people/NameText.h"
#include "ui/people/PlayerFace.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<LeaderboardRow>;

void LeaderboardRow::Describe(Fields& f) {
    f(FIELDS(leagueTooltip, climb, look, badge, chest, placeTexts, face, nameText, noteText, scoreText, goalIcon, league, prize, arrowUp,
             arrowDown, rise, climber, gap));
}

void LeaderboardRow::OnCreate() {
    if (const Ref<Button> button = node->Get<Button>()) Listen<&LeaderboardRow::Tap>(button->OnClick);
}

void LeaderboardRow::Show(const Ranking::Row& row, const std::string& goal) {
    id = row.id;
    // The hash gives a look the same number whenever the same id is shown, so it doesn't depend on
    // the place.
    for (const Ref<Variant>& each : look) each->Show(row.isMe ? "Me" : row.isGhost ? "Ghost" : "Other", std::hash<std::string>{}(row.id));
    face->ShowPlayer(row.avatar, row.name, row.isMe || row.isGhost);
    nameText->ShowName(row.name);
    noteText->SetActive(!row.note.empty());
    noteText->ShowName(row.note);
    goalIcon->SetActive(!goal.empty());
    goalIcon->SetSprite(goal);
    ShowRise(false);
}

void LeaderboardRow::SetTappable(bool isTappable) {
    if (const Ref<Button> button = node->Get<Button>()) button->SetInteractable(isTappable);
}

void LeaderboardRow::ShowPlace(int place) {
    // A glide calls this in each step, mostly with an unchanged place. Places count from 0, so 0
    // is written as "1".
    if (place == shownPlace) return;
    shownPlace = place;
    const std::string number = Format("{0}", place + 1);
    badge->Show(number);
    for (const Ref<Text>& text : placeTexts) text->SetText(number);
}

void LeaderboardRow::ShowPrize(const CashData* reward, int bracket, const std::string& hint) {
    prize->SetActive(reward);
    if (!reward) return;
    Texts& texts = Inject();
    prize->Set(*reward, hint.empty() ? "" : texts.Get(hint));
    chest->Show(Format("{0}", bracket + 1));
}

void LeaderboardRow::ShowLeague(const LeagueLadder& ladder) {
    const int move = ladder.MoveAt(shownPlace);
    arrowUp->SetActive(move > 0);
    arrowDown->SetActive(move < 0);
    league->SetActive(!ladder.leagues.empty());
    league->Show(ladder.LeagueAfter(shownPlace));
    if (const Ref<TooltipSummoner> tooltip = league->node->Get<TooltipSummoner>())
        tooltip->Init(leagueTooltip + (move > 0 ? "Upgrade" : move < 0 ? "Downfall" : "Same"));
}

void LeaderboardRow::ShowScore(int score, float height) {
    scoreText->SetText(Format("{0}", score));
    // Up is negative: with `climb` 200 and a height of 0.5 the climber stands at -100.
    climber->position = {0, -height * climb};
}

Task<> LeaderboardRow::AnimateBox() { co_await Tween::Jump(prize->node, {0, 0}, 45, 3, 0.9f).Play().Ended(); }

}
