/*
 * Shows the regular tournament as a lobby tile and decides when there is a tile at all.
 * TournamentToShow picks the tournament, for the controller's check as well as for the tile's
 * redraw and tap, so these must cope with null. HasPresent does more than answer for the dot: it
 * redraws the panels and stores the id that keeps an ended tournament on show. Scores go their own
 * way: HasNewScore compares with the stored score, and AnimateScore stores the new one and flies
 * the difference.
 */
#include "tournaments/regular/TournamentWidget.h"
#include "core/events/FeatureEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "messages/tournament-grpc-model/commons.h"
#include "tournaments/regular/TournamentWindows.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsUIPersistentData.h"
#include "ui/lobby/NewPoints.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

using namespace TournamentDataUtils;

template struct Components<TournamentWidget, TournamentWidgetController>;

static constexpr std::int64_t secondsAfterEnd = 3600;   // so long a tournament that is over still stands there

/// The one that runs; or the last one, for an hour, when the player knew of it.
static Shared<Tournament> TournamentToShow() {
    TournamentController& tournaments = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    TimeController& time = Inject();
    if (const auto active = tournaments.ActiveTournament()) {
        // In Progress it is open to everybody; in another status only to those who have qualified.
        const bool isOpen = GetIsQualified(*active) || active->status == TournamentStatus::Progress;
        return isOpen && tournaments.TournamentIsOnUI() && tournaments.CheckMinLevelReached(*active) ? active : nullptr;
    }
    const auto ended = tournaments.TournamentIsOn() ? tournaments.CompleteTournament() : nullptr;
    // HasPresent stores this id while the tournament is not yet completed, so one that never stood
    // on the tile does not turn up after its end.
    if (!ended || !ended->wasCompletedAtTime || seen.Data().LastTournamentIdForWidget != IdOf(ended)) return {};
    return time.UnixTimeNowSeconds() - ended->wasCompletedAtTime->seconds <= secondsAfterEnd ? ended : nullptr;
}

/// No more points are taken, and the results are not there yet.
static bool IsBeingCounted(const Tournament& tournament) {
    TournamentController& tournaments = Inject();
    // Must come first: Completed is not Progress either, and the next line would take it for being
    // counted.
    if (tournament.status == TournamentStatus::Completed) return false;
    // The time can run out before the status changes; that gap belongs to the counting too.
    return tournament.status != TournamentStatus::Progress || tournaments.CurrentStateTimeSpan() <= TimeSpan();
}

// The tile

void TournamentWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(placeBack, timerPanel, calculationPanel, resultsPanel, place, timer, goal, points, tooltip));
}

/// The dot says that a present waits.
bool TournamentWidget::HasPresent() {
    const auto shown = TournamentToShow();
    if (!shown) return false;
    if (shown->status != TournamentStatus::Completed && seen.Data().LastTournamentIdForWidget != IdOf(shown)) {
        seen.Data().LastTournamentIdForWidget = IdOf(shown);
        seen.SaveData();
    }
    const bool isOver = shown->status == TournamentStatus::Completed, isCounted = IsBeingCounted(*shown);
    const bool hasPresent = !GetNotActivatedRewards(GetGrantedRewards(*shown)).empty();
    goal->SetSprite(GoalPicture(shown->meta ? shown->meta->targetType : TournamentTargetType::Likes));
    // Just one of the three panels is on, because IsBeingCounted is false for a completed
    // tournament.
    resultsPanel->SetActive(isOver);
    calculationPanel->SetActive(isCounted);
    timerPanel->SetActive(!isOver && !isCounted);
    timer->Set(tournaments.CurrentStateTimeSpan());
    const int now = tournaments.GetLocalPlayerPlace(*shown);
    // A qualification reward not yet collected hides the place, but no longer once the tournament
    // is over.
    const bool isLetIn = isOver || !tournaments.IsQualificationRewardAvailable();
    placeBack->SetActive(now >= 0 && !isCounted && isLetIn && network.IsNetworkReachable());
    // Places count from 0, so place 0 reads "1". A negative one means no place and has switched
    // placeBack off above.
    place->SetText(Format("{0}", now + 1));
    // An open tooltip takes its text from the timer, so this has to follow timer->Set.
    if (isCounted && tooltip->IsShowing()) tooltip->ForceUpdateText("Tournament/TournamentTooltip/Result", {{"TIMER", timer->GetText()}});
    return hasPresent;
}

Task<> TournamentWidget::Answer() {
    const auto shown = TournamentToShow();
    if (!shown) return {};
    if (IsBeingCounted(*shown)) {
        tooltip->Init("Tournament/TournamentTooltip/Result", {{"TIMER", timer->GetText()}});
        tooltip->ShowTooltip();
        return {};
    }
    // The board is for those who have qualified and taken the reward for it. A completed
    // tournament skips this and goes straight to its results.
    const bool isOnTheWay =
        shown->status != TournamentStatus::Completed && (!GetIsQualified(*shown) || tournaments.IsQualificationRewardAvailable());
    return isOnTheWay ? OpenQualification() : OpenLeaderboard(*shown);
}

bool TournamentWidget::HasNewScore() const {
    return tournaments.CurrentScore() != seen.Data().WidgetLastScore.GetLastValue(IdOf(tournaments.ActiveTournament()));
}

Task<> TournamentWidget::AnimateScore() {
    const std::string id = IdOf(tournaments.ActiveTournament());
    // The old score must be read before SetValue replaces it: 30 stored and 45 now gives 15.
    // Storing comes before the flight, so points whose flight is cut short do not fly again. A
    // score that fell is stored without a flight.
    const int now = tournaments.CurrentScore(), gained = now - seen.Data().WidgetLastScore.GetLastValue(id);
    seen.Data().WidgetLastScore.SetValue(id, now);
    seen.SaveData();
    if (gained > 0) co_await points->Fly(gained, goal->GetSprite());
}

// Its place

void TournamentWidgetController::OnEnable() {
    // What TournamentToShow returns depends on the clock as well as on the data, so both events
    // lead to the same check.
    Listen<TournamentDataUpdated, &TournamentWidgetController::CheckWidgetLoad>();
    Listen<TournamentTimerUpdated, &TournamentWidgetController::CheckWidgetLoad>();
    CheckWidgetLoad();
}

bool TournamentWidgetController::IsFeatureActive() const { return bool(TournamentToShow()); }
Node& TournamentWidgetController::CreateInstance() { return *Templates::MakeView<TournamentWidget>(*node).node; }

}
