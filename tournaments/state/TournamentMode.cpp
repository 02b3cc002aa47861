/*
 * Defines the table that sets the tournament modes apart, and the one that ties kinds of points to
 * leagues. Other code takes a mode's row and reads the state through the member pointers in its
 * block, so it need not branch on the mode. A tournament from the server finds its row through its
 * type. Rows compare by address, so they have to be handed on by reference: a copy equals none of
 * them.
 */
#include "tournaments/state/TournamentMode.h"
#include "core/utils/EnumerableExtensions.h"
#include "tournaments/state/TournamentsRemoteSettingsProvider.h"
#include <algorithm>

namespace velmora {

using Settings = TournamentsRemoteSettingsData;
using State = TournamentState;

const TournamentMode TournamentMode::Regular{
    .feature = "Tournaments",
    .type = "tournament",
    .qualificationPrize = "tournament_qualification_{0}_reward",
    .placePrize = "tournament_personal_reward",
    .isOn = &Settings::TournamentEnabled,
    .block = {&State::profile, &State::activeTournaments, &State::completedTournaments, &State::nextTournamentTime,
              &State::nextTournamentType, &State::nextTournamentTargetType},
    .report = "playertournaments_complete_game_level",
    .isBestRunCounted = false,
    .outranksRegular = false};

// Its state fields are those named highClass. Since the best run counts, runs of 40, 70 and 50
// leave a score of 70, where a regular tournament would reach 160.
const TournamentMode TournamentMode::TopGrade{
    .feature = "TopGrade",
    .type = "top_grade",
    .qualificationPrize = "top_grade_qualification_reward",
    .placePrize = "tournament_personal_reward",
    .isOn = &Settings::TopGradeEnabled,
    .block = {&State::highClassProfile, &State::highClassActiveTournaments, &State::highClassCompletedTournaments,
              &State::highClassNextTournamentTime, &State::highClassNextTournamentType, &State::highClassNextTournamentTargetType},
    .report = "playertournaments_complete_game_level_top_grade",
    .isBestRunCounted = true,
    .outranksRegular = true};

// The type used in reports is not derived from the feature name; the two strings are independent
// and must not be built from one another.
const TournamentMode TournamentMode::SkyVoyage{
    .feature = "SkyVoyage",
    .type = "heavenly_voyage",
    .qualificationPrize = "sky_voyage_qualification_reward",
    .placePrize = "sky_voyage_personal_reward",
    .isOn = &Settings::SkyVoyageEnabled,
    .block = {&State::skyVoyageProfile, &State::skyVoyageActiveTournaments, &State::skyVoyageCompletedTournaments,
              &State::skyVoyageNextTournamentTime, &State::skyVoyageNextTournamentType, &State::skyVoyageNextTournamentTargetType},
    .report = "playertournaments_complete_game_level_sky_voyage",
    .isBestRunCounted = true,
    .outranksRegular = true};

// nextType and nextTarget are null member pointers here, so code that goes through the modes must
// test them before applying them to a state. nextTime is set in every row and needs no such test.
const TournamentMode TournamentMode::GrandPrix{
    .feature = "GrandPrix",
    .type = "grandprix",
    .qualificationPrize = "",
    .placePrize = "grandprix_personal_reward",
    .isOn = &Settings::GrandPrixEnabled,
    .block = {&State::grandPrixProfile, &State::activeGrandPrixTournaments, &State::completedGrandPrixTournaments,
              &State::nextGrandPrixTournamentTime, nullptr, nullptr},
    .report = "playertournaments_complete_game_level_grand_prix",
    .isBestRunCounted = false,
    .outranksRegular = false,
    .chest = "pictures/grandprix/chest-{0}"};

// The array is static so that the span outlives the call. Its order is also the order in which
// FindTournament searches and reminders are added.
std::span<const TournamentMode* const> TournamentMode::All() {
    static constexpr const TournamentMode* all[] = {&Regular, &TopGrade, &SkyVoyage, &GrandPrix};
    return all;
}

// Both Grand Prix types share one row. A type without a case of its own falls back to Regular, so
// a new mode needs a case here as well as a place in All().
const TournamentMode& TournamentMode::Of(TournamentType type) {
    switch (type) {
        case TournamentType::TournamentHighClass: return TopGrade;
        case TournamentType::TournamentSkyVoyage: return SkyVoyage;
        case TournamentType::TournamentGrandPrixTypeLeader:
        case TournamentType::TournamentGrandPrixTypePersonal: return GrandPrix;
        default: return Regular;
    }
}

// Without meta the type is unknown, and the tournament counts as regular.
const TournamentMode& TournamentMode::Of(const tournaments::Tournament& tournament) {
    return tournament.meta ? Of(tournament.meta->type) : Regular;
}

// TournamentPlayer uses these names as database keys for a player's league and usual points.
// Renaming one would leave the standings already stored under the old name unread.
std::span<const TournamentLeagueGroup> TournamentLeagueGroup::All() {
    static constexpr TournamentLeagueGroup all[] = {
        {TournamentTargetType::Likes, "LikesLeague", &TournamentUserProfile::likesLeague},
        {TournamentTargetType::Smiles, "SmilesLeague", &TournamentUserProfile::smilesLeague},
        {TournamentTargetType::Keys, "KeysLeague", &TournamentUserProfile::keysLeague},
        {TournamentTargetType::Feedback, "HighClassFeedbackLeague", &TournamentUserProfile::highClassFeedbackLeague},
        {TournamentTargetType::Fuel, "SkyVoyageFuelLeague", &TournamentUserProfile::skyVoyageFuelLeague}};
    return all;
}

// Callers must be ready for null, as NameOf in TournamentPlayer.cpp is.
const TournamentLeagueGroup* TournamentLeagueGroup::Of(TournamentTargetType target) {
    return FindBy(All(), target, &TournamentLeagueGroup::target);
}

}
