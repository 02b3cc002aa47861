/*
 * Counts a player's score up to the target of a tournament and pays him when he is there. Setup
 * must come first, as it stores the id and the target. OnEnable then shows the score he saw last,
 * and Advance moves from there to the present one. The tournament is looked up by its id each
 * time, since it may vanish while the window is open.
 */
#include "tournaments/board/QualificationWindow.h"
#include "core/sound/Sound.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "tournaments/board/TournamentPrizes.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/PrettyTimer.h"
#include <algorithm>

namespace velmora {

using namespace TournamentDataUtils;

void QualificationWindow::Describe(Fields& f) {
    RedirectToPlayWindow::Describe(f);
    f(FIELDS(score, bars, timer, prize));
}

Shared<tournaments::Tournament> QualificationWindow::Tournament() const { return FindTournament(tournaments.LocalState(), id); }

void QualificationWindow::Setup(std::string tournamentId) {
    id = std::move(tournamentId);
    const auto tournament = Tournament();
    if (!tournament || !tournament->meta) throw std::runtime_error("There is no tournament to qualify for");
    // At least 1, because ShowScore divides by it.
    target = std::max(1, tournament->meta->qualificationTargetScore);
    prize->Set(prizes.ForQualifying(*tournament));
}

void QualificationWindow::OnEnable() {
    RedirectToPlayWindow::OnEnable();
    shown = LastScore().GetLastValue(id);
    ShowScore(float(shown));
    timer->CountDown([this] {
        const auto tournament = Tournament();
        return tournament ? GetCurrentStateTimeSpan(*tournament, time.UnixTimeNowSeconds()) : TimeSpan();
    });
}

void QualificationWindow::ShowScore(float now) {
    score->SetText(Format("{0}/{1}", std::min(int(now), target), target));
    for (const Ref<Node>& bar : bars) bar->box.fill = std::clamp(now / float(target), 0.f, 1.f);
}

/// Who has qualified has reached the target, whatever he has earned since.
Task<> QualificationWindow::Advance() {
    const auto tournament = Tournament();
    if (!tournament) co_return Hide();
    const int now = GetIsQualified(*tournament) ? target : tournaments.CurrentScore(TournamentMode::Of(tournament->meta->type));
    // Kept before the bars move, so that closing the window meanwhile doesn't bring the same way
    // again.
    LastScore().SetValue(id, now);
    SaveLastScore();
    if (now > shown) Sound::Play(AudioEvent::FloretProgressbar);
    // Never runs backwards: with 80 shown and 50 now it stays at 50.
    co_await Tween::Value(float(std::min(shown, now)), float(now), 0.6f, [this](float score) { ShowScore(score); })
        .For(this)
        .Play()
        .Ended();
    shown = now;
    // Without a payment the window stays until the tournament is gone or no longer in progress.
    if (now >= target && co_await prizes.PayForQualifying(id)) co_return Hide();
    co_await CloseWhen([this] {
        const auto running = Tournament();
        return !running || !IsInProgressStatus(*running, time.UnixTimeNowSeconds());
    });
}

}
