/*
 * Gives the general live event what is particular to the Grand Prix: its saved fields, its points
 * and whether it rests. Schedule and presents work from the player's saved state, while the board
 * is asked from the tournaments by mode. As resting depends on remote settings, their arrival
 * calls RestChanged.
 */
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "core/IStateProvider.h"
#include "messages/GrandPrixData.h"
#include "messages/PlayerState.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/configs/SettingsEntry.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentSync.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"

namespace velmora {

using namespace TournamentDataUtils;

static const SettingsEntry<GrandPrixScheduleSet> grandPrixSchedule("GrandPrixScheduleSettings");

GrandPrixServerDataModel::GrandPrixServerDataModel()
    : LiveEvent("GrandPrix", LiveopsConfig<GrandPrixScheduleSet>(), SwitchState::On, "GrandPrix") {
    Listen<&GrandPrixServerDataModel::OnSettingsKnown>(sync.OnSettingsKnown);
}

state::tournaments::grand_prix::GrandPrixData& GrandPrixServerDataModel::Saved() const {
    return stateProvider.State().grandPrixData.OrNew();
}

// The state passed in is not used; Saved reads it from the state provider.
EventSchedulerProfile GrandPrixServerDataModel::SavedScheduler(state::PlayerState&) const {
    return {Saved().lastTournamentId, Saved().timeOverNotified, Saved().eventCanBeFinished};
}

bool GrandPrixServerDataModel::IsResting() const { return !settings.IsOn(TournamentMode::GrandPrix); }
bool GrandPrixServerDataModel::IsAnnounced(const std::string& eventId) const { return Saved().announcedTrnId == eventId; }
void GrandPrixServerDataModel::SetAnnounced(const std::string& eventId) { Saved().announcedTrnId = eventId; }

int GrandPrixServerDataModel::FeatureScore() const {
    const auto& presents = Saved().activeTournamentWinsData;
    // The record may still be that of an earlier race, so its id must match the scheduled event.
    // Otherwise the score is 0, as it is without a record. completedLevelsCount holds the points
    // here, not a number of levels.
    return presents && presents->tournamentId == Scheduler().EventId() ? presents->completedLevelsCount : 0;
}

bool GrandPrixServerDataModel::HasTakenPart() const { return FeatureScore() > 0; }

// Star points and the state of the reward mania are not touched here.
void GrandPrixServerDataModel::ForgetEvents() {
    Saved().announcedTrnId.clear();
    Saved().activeTournamentWinsData = nullptr;
}

// While this is false, OfPresents is empty and IsInProgress is false as well, so callers that care
// about the difference between "over" and "not known" must ask here first.
bool GrandPrixServerDataModel::IsKnown() const { return Scheduler().IsInitialized() && !Scheduler().IsFeaturePaused() && !IsResting(); }

PersonalTournament GrandPrixServerDataModel::OfPresents() const {
    if (!IsKnown()) return {};
    return {true, Scheduler().EventId(), Scheduler().EndDateTimeUtc()};
}

Shared<tournaments::Tournament> GrandPrixServerDataModel::ActiveTournament() const {
    return tournaments.ActiveTournament(TournamentMode::GrandPrix);
}

Shared<tournaments::Tournament> GrandPrixServerDataModel::CompletedTournament() const {
    return tournaments.CompleteTournament(TournamentMode::GrandPrix);
}

bool GrandPrixServerDataModel::OwesPrize() const {
    const auto over = CompletedTournament();
    // A finished board owes something as long as one of its granted rewards has not been
    // activated. Without a finished board nothing is owed.
    return over && !GetNotActivatedRewards(GetGrantedRewards(*over)).empty();
}

}
