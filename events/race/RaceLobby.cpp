/*
 * Shows in the lobby what has changed in a race. The tile compares the race with the state it
 * showed last, plays the difference and notes the new state, after which it has nothing more to
 * play. The result activity leads through the windows of a decided sprint or a finished event, and
 * closes each only after its window was shown.
 */
#include "events/race/RaceLobby.h"
#include "core/sound/Sound.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "ui/lobby/NewPoints.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

// The tile

void RaceLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(place, placeText, newsText, timer, scoreIncome, tooltip));
}

void RaceLobbyWidget::ShowPlace(int number) {
    place->SetActive(number > 0);
    placeText->SetText(std::to_string(number));
}

bool RaceLobbyWidget::HasPresent() {
    timer->Set(race.EventEndTimeSpan());
    const std::optional<Race> sprint = race.Sprint();
    // Shows the place from last time, not the present one, so that the number changes only in the
    // animation.
    ShowPlace(sprint ? LastShown().place : 0);
    return sprint && !sprint->Owed().empty();
}

bool RaceLobbyWidget::CanShowAnimationSequence() {
    const std::optional<Race> sprint = race.Sprint();
    return sprint && RaceSeen::Of(*sprint) != LastShown();
}

/// Nobody has to wait until the sentence is gone.
Task<> RaceLobbyWidget::ShowAnimationSequence() {
    const std::optional<Race> sprint = race.Sprint();
    const RaceSeen before = LastShown(), now = RaceSeen::Of(*sprint);
    const RaceNews news = FindRaceNews(*sprint, before);
    // The player is the first of the racers. If nothing was shown yet he counts as having been at
    // 0, so a first won level is also played.
    const bool hasGoneOn = sprint->Player().level > (before.levels.empty() ? 0 : before.levels.front());
    // Noted before the first wait, so that an animation that is broken off doesn't play again.
    // Whatever needs the earlier state is worked out above.
    NoteShown(now);
    if (now.place != before.place) {
        ShowPlace(now.place);
        Tween::Punch(place, 0.5f, 0.6f).Play();
    }
    if (news != RaceNews::None) {
        newsText->SetTerm(TermOf(news));
        tooltip->Show();
    }
    if (!hasGoneOn) co_return;
    if (const Ref<NewPoints> drawer = NewPoints::OfDrawer(*node)) co_return co_await drawer->Fly(1, scoreIncome->box.sprite);
    Sound::Play(AudioEvent::WCAddWigetScore);
    scoreIncome->SetActive(true);
    scoreIncome->scale = {};
    co_await Tween::Scale(scoreIncome, 1, 0.35f).Ease(Ease::OutBack).Play().Ended();
    co_await RealSeconds(0.8);
    if (scoreIncome) scoreIncome->SetActive(false);
}

// The results

bool RaceResultActivity::IsDue() const {
    const SprintState state = Event().SprintState();
    return Event().HasEntered() && (state == SprintState::Win || state == SprintState::Lose || Event().IsTimeOver());
}

Task<> RaceResultActivity::Show() {
    Event().CheckSprintState();   // the time may be over since this very moment
    const std::optional<Race> race = Event().Sprint();
    if (race && race->HasNews()) co_await ShowWindow();
    // Has to come before CompleteSprint, after which the state is no longer Lose. The time is
    // asked anew after each window, since the event can end while one is open; then ShowEnd takes
    // the place of the loss.
    if (!Event().IsTimeOver() && Event().SprintState() == SprintState::Lose) co_await ShowLoss();
    Event().CompleteSprint();
    if (!Event().IsTimeOver()) co_return;
    if (Event().IsEndWindowDue()) co_await ShowEnd();
    Event().CompleteEvent();
}

}
