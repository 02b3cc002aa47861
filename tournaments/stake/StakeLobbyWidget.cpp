/*
 * Draws the lobby tile of a stake tournament and decides when that tile is there at all. Asking
 * for the dot also redraws the whole tile. A tap leads to the board, to the qualification window
 * or, while scores are being counted, to a tooltip with the time left.
 */
#include "tournaments/stake/StakeLobbyWidget.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "tournaments/state/TournamentController.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void StakeLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(countingTerm, place, count, placeRoot, countRoot, timerPanel, calculationPanel, timer, tooltip));
}

bool StakeLobbyWidget::IsBeingCounted() const {
    const auto active = stake.ActiveTournament();
    return active && (active->status == TournamentStatus::Collect || active->status == TournamentStatus::Calculation);
}

/// The dot says that sending would lift him.
bool StakeLobbyWidget::HasDot() {
    const bool isCounted = IsBeingCounted();
    const TimeSpan left = tournaments.CurrentStateTimeSpan(stake.kind.mode);
    calculationPanel->SetActive(isCounted);
    timerPanel->SetActive(!isCounted);
    timer->Set(left);
    placeRoot->SetActive(!isCounted && stake.IsQualified() && stake.LeaderboardPlace() > 0 && network.IsNetworkReachable());
    place->SetText(Format("{0}", stake.LeaderboardPlace()));
    countRoot->SetActive(stake.Count() > 0 && !isCounted);
    count->SetText(Format("{0}", stake.Count()));
    // Answer gave the tooltip the time as plain text, so an open one has to be fed again, and only
    // after timer->Set.
    if (isCounted && tooltip->IsShowing()) tooltip->ForceUpdateText(countingTerm, {{"X", timer->GetText()}});
    return stake.CanSend();
}

Task<> StakeLobbyWidget::Answer() {
    if (!IsBeingCounted()) return stake.IsQualified() ? ShowBoard() : ShowQualification();
    tooltip->Init(countingTerm, {{"X", timer->GetText()}});
    tooltip->ShowTooltip();
    return {};
}

void StakeWidgetController::OnEnable() {
    Listen<&StakeWidgetController::CheckWidgetLoad>(stake.DataUpdated);
    CheckWidgetLoad();
}

bool StakeWidgetController::IsFeatureActive() const {
    const auto active = stake.ActiveTournament();
    // IsActive comes first because it proves that `active` is not null. Once the status has left
    // Progress, only a qualified player keeps the tile.
    return stake.IsActive() && (stake.IsInProgress() || (active->status != TournamentStatus::Progress && stake.IsQualified()));
}

}
