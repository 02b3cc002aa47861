#pragma once
#include "core/analytics/EventParameters.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "level/session/LevelStats.h"
#include "tournaments/state/TournamentMode.h"

namespace velmora {

class AnalyticsController;
class CloudAccounts;
class TournamentController;
class TournamentsAbTestService;
class TournamentsUIPersistentDataProvider;
struct TournamentController_ActualStateReceivedEvent;
struct Window_Show;

/// Tells of tournaments, each event with which one it is about: `analytics.Send("tournament_start", tournament, {{"room_id", room}});`
class TournamentAnalyticsController : public Object, public ILevelScore {
public:
    TournamentAnalyticsController();

    void UpdateLevelParameters(EventParameters& parameters) const override;
    void Send(std::string_view event, const Shared<tournaments::Tournament>& tournament, EventParameters more = {});

private:
    std::string LeagueIn(const tournaments::Tournament& tournament) const;
    /// What the player has reached, and where.
    EventParameters ResultOf(const tournaments::Tournament& tournament) const;
    void OnWindowShown(const Window_Show& event);
    /// The device's own game services, while he is signed in there.
    void TellGameServices(std::string_view event, const tournaments::Tournament& tournament, EventParameters more = {});
    void OnActualState(const TournamentController_ActualStateReceivedEvent& event);

    AnalyticsController& analytics = Inject();
    CloudAccounts& accounts = Inject();
    TournamentController& tournaments = Inject();
    TournamentsAbTestService& abTest = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
};

/// The names under which prizes are credited and reported. Places count from 1.
namespace TournamentAnalyticsUtils {
inline constexpr std::string_view LevelTargetTournamentName = "level_target";   // the regular tournaments
std::string GenerateTournamentPlaceRewardId(std::string_view tournament, std::string_view league, int place, bool isPersonal);
std::string CreateGrandPrixRewardSource(tournaments::GrandPrixGroup group, int place);   // from 0
std::string GenerateTournamentIntermediateRewardId(std::string_view tournament, std::string_view league, int milestone);
std::string GenerateTournamentQualificationRewardId(std::string_view tournament, std::string_view league);
}

}
