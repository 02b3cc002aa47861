#pragma once
#include "meta/schedule/LiveEvent.h"
#include "tournaments/local/RewardMania.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class TournamentController;
class TournamentSync;
class TournamentsRemoteSettingsProvider;
namespace state::tournaments::grand_prix {
struct GrandPrixData;
}

struct GrandPrixScheduleSet : ScheduleDataSet {};

/// The Grand Prix: four times a year a race drives around a house that stands only for it. Its levels bring points, for which there are
/// presents on the way and a place on a board of fifty. The race follows the game's year, also without a network; the board is that of
/// TournamentMode::GrandPrix, whose dates are the same.
///
/// One that is over stays until the player has what he had earned.
class GrandPrixServerDataModel : public LiveEvent {
public:
    using Tournament = tournaments::Tournament;
    GrandPrixServerDataModel();

    state::tournaments::grand_prix::GrandPrixData& Saved() const;
    /// Settings and schedule are here, so that "none" means none.
    bool IsKnown() const;
    bool IsInProgress() const { return IsKnown() && Scheduler().IsEventActive() && !IsTimeOver(); }
    PersonalTournament OfPresents() const;

    int FeatureScore() const override;   // the race's points

    // The board
    Shared<Tournament> ActiveTournament() const;      // null before the first points
    Shared<Tournament> CompletedTournament() const;   // which owes a prize, or was the last
    bool OwesPrize() const;

protected:
    EventSchedulerProfile SavedScheduler(state::PlayerState& state) const override;
    bool IsAnnounced(const std::string& eventId) const override;
    void SetAnnounced(const std::string& eventId) override;
    bool HasTakenPart() const override;
    bool IsResting() const override;
    void ForgetEvents() override;

private:
    void OnSettingsKnown() { RestChanged(); }

    TournamentController& tournaments = Inject();
    TournamentSync& sync = Inject();
    TournamentsRemoteSettingsProvider& settings = Inject();
};

}
