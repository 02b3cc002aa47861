/*
 * Turns what happens in tournaments into analytics events. Each fresh state is compared with the
 * former one, and a start or a finish is reported when a round has gained a room or moved to the
 * completed list. Send adds the facts common to these events, while TellGameServices addresses a
 * single adapter with names of its own. The helpers at the end build reward ids from their
 * arguments alone, so equal arguments give equal ids.
 */
#include "tournaments/state/TournamentAnalytics.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/FeatureEvents.h"
#include "core/events/WindowEvents.h"
#include "messages/tournament-grpc-model/commons.h"
#include "platform/accounts/CloudAccounts.h"
#include "tournaments/state/TournamentController.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentsAbTestService.h"
#include "tournaments/state/TournamentsUIPersistentData.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class TournamentQualificationWindow;

using namespace TournamentDataUtils;

TournamentAnalyticsController::TournamentAnalyticsController() {
    Listen<&TournamentAnalyticsController::OnWindowShown>();
    Listen<&TournamentAnalyticsController::OnActualState>();
}

void TournamentAnalyticsController::UpdateLevelParameters(EventParameters& parameters) const {
    parameters["tournament_name"] = tournaments.GetTournamentAnalName(tournaments.ActiveTournament());
}

// Works without a tournament too: the type falls back to the regular one, the name becomes "none"
// and the league is left out. The entries of more are written last, so they replace a common one
// of the same name.
void TournamentAnalyticsController::Send(std::string_view event, const Shared<tournaments::Tournament>& tournament, EventParameters more) {
    EventParameters parameters{{"type", std::string(tournament ? TournamentMode::Of(*tournament).type : TournamentMode::Regular.type)},
                               {"id", IdOf(tournament)},
                               {"tournament_name", tournaments.GetTournamentAnalName(tournament)},
                               {"server_type", CheaterInfoProvider::IsPossibleInBuild() ? "test" : "prod"},
                               {"ab_test_group", abTest.GetTournamentAbTestGroup(IdOf(tournament))}};
    if (tournament) parameters["league"] = LeagueIn(*tournament);
    for (const auto& [name, value] : more) parameters[name] = value;
    analytics.SendCustomEvent(event, std::move(parameters));
}

/// Services know the leagues of letters and balloons in small letters.
std::string TournamentAnalyticsController::LeagueIn(const Tournament& tournament) const {
    // For a completed round with a result this is the league it was played in, which is why
    // tournament_finish carries the new league separately.
    const std::string league = Format("{0}", tournaments.GetTournamentLeague(tournament));
    return TournamentMode::Of(tournament).outranksRegular ? ToLower(league) : league;
}

/// Where nobody plays for all, the points of all are his own.
EventParameters TournamentAnalyticsController::ResultOf(const Tournament& tournament) const {
    const std::vector<Ranking::Row> rows = ConvertToPositionedLeaderBoard(tournament);
    // With no row of his own the index is negative, and his points count as 0.
    const int me = IndexOfMe(rows);
    const auto& room = tournament.leaderBoard ? tournament.leaderBoard->roomId : nullptr;
    const int own = me < 0 ? 0 : rows[std::size_t(me)].score;
    return {{"room_id", room ? room->value : ""},
            {"place", PlaceOfMe(rows)},
            {"personal_points", own},
            {"public_points", TournamentMode::Of(tournament) != TournamentMode::Regular ? own : GetLeaderboardTotalScore(tournament)}};
}

void TournamentAnalyticsController::OnWindowShown(const Window_Show& event) {
    if (!event.Window || !event.Window->Is<TournamentQualificationWindow>()) return;
    const auto active = tournaments.ActiveTournament();
    // The mark is only read here, so opening the window again before it is set sends the event
    // again.
    if (!active || seen.Data().QualificationShown.GetLastValue(IdOf(active), false)) return;
    Send("qualification_start", active);
}

/// On a board of the server's: the one that the game makes for the moment has a room of its own.
static bool IsInARoom(const Tournament& tournament) {
    return GetIsQualified(tournament) && tournament.leaderBoard && tournament.leaderBoard->roomId &&
           tournament.leaderBoard->roomId->value != localTournamentRoom;
}

void TournamentAnalyticsController::TellGameServices(std::string_view event, const Tournament& tournament, EventParameters more) {
    if (!tournament.meta || !accounts["GameServices"].IsLogged()) return;
    const TournamentMode& mode = TournamentMode::Of(tournament);
    more["tournamentType"] = mode == TournamentMode::TopGrade    ? "top_grade"
                             : mode == TournamentMode::SkyVoyage ? "heavenly_voyage"
                                                                 : ToLower(Format("{0}", tournament.meta->targetType));
    analytics.SendTypedEventTo({AnalyticsAdapterType::GameServices}, event, std::move(more));
}

// TournamentController::Show fires this before it stores the new state in the save. Without a
// former state there is nothing to compare, so the very first one sends nothing.
void TournamentAnalyticsController::OnActualState(const TournamentController_ActualStateReceivedEvent& event) {
    if (!event.OldState || !event.NewState) return;
    for (const TournamentMode* mode : TournamentMode::All()) {
        const auto& known = (*event.OldState).*(mode->block.active);
        if (known.empty() || *mode == TournamentMode::GrandPrix) continue;   // that tells of itself
        const Tournament& before = known[0];
        // The two states can hold separate id objects, so values are compared as well as pointers;
        // two rounds without an id also match. The start is sent only when the room is gained, so
        // later states with the same room do not repeat it.
        for (Tournament& now : (*event.NewState).*(mode->block.active))
            if (now.id == before.id || (now.id && before.id && *now.id == *before.id))
                if (!IsInARoom(before) && IsInARoom(now)) {
                    Send("tournament_start", now, {{"room_id", now.leaderBoard->roomId->value}});
                    TellGameServices("tournamentStarted", now);
                }
        // A round that was active before and is now completed with a result has just ended. Once
        // it has left the active list it is no longer looked for, so later states do not report it
        // again.
        for (Tournament& over : (*event.NewState).*(mode->block.completed)) {
            if (!over.id || !before.id || !(*over.id == *before.id) || !over.result) continue;
            EventParameters result = ResultOf(over);
            result["new_league"] = over.result->resultLeague;
            Send("tournament_finish", over, std::move(result));
            // Places count from 0 here, so 2 is told as place 3. A place without a prize is not
            // told to the game services at all.
            const int place = tournaments.GetLocalPlayerPlace(over);
            if (GetIsQualified(over) && over.meta && over.meta->leaderMeta && PrizeOf(place, over.meta->leaderMeta->rewards))
                TellGameServices("tournamentCompleted", over, {{"place", place + 1}});
        }
    }
}

namespace TournamentAnalyticsUtils {

std::string GenerateTournamentPlaceRewardId(std::string_view tournament, std::string_view league, int place, bool isPersonal) {
    return Format("trn_{0}_{1}_{2}_{3}", isPersonal ? "pub" : "prs", tournament, league, place);   // services know them so
}

std::string CreateGrandPrixRewardSource(GrandPrixGroup group, int place) {
    // Any group but the two named ones counts as High. WeaklyActive with place 0 gives
    // "Low_Place0_Reward".
    const std::string_view name = group == GrandPrixGroup::WeaklyActive ? "Low" : group == GrandPrixGroup::MediumActive ? "Medium" : "High";
    return Format("{0}_Place{1}_Reward", name, place);
}

std::string GenerateTournamentIntermediateRewardId(std::string_view tournament, std::string_view league, int milestone) {
    return Format("trn_itm_{0}_{1}_{2}", tournament, league, milestone);
}

std::string GenerateTournamentQualificationRewardId(std::string_view tournament, std::string_view league) {
    return Format("trn_qlf_{0}_{1}", tournament, league);
}

}

}
