/*
 * Works out how many letters a level brings, remembers which scenes the player has seen, and lets
 * the tutorial be skipped. StakeTournament gets its names and lessons from the constructor and
 * asks back through the overrides. The letters come from the player's saved state and the scores
 * of the level, while most seen scenes live in a file of their own, which has to be saved after a
 * change.
 */
#include "tournaments/topgrade/TopGradeActiveTournamentModel.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "messages/PlayerState.h"
#include "messages/TopGradeData.h"
#include "meta/lessons/TutorialSkip.h"
#include "state/configs/SettingsEntry.h"
#include "tournaments/state/TournamentData.h"
#include "tournaments/state/TournamentScoresAggregator.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<TopGradeConfigDataSet> settings("TopGradeConfig");

void TopGradeConfigDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(minMinutesToShowAnnouncement, multipliers));
}

void TopGradeConfigDataSet::Check() const {
    // Equal neighbours pass and a fall does not: {1, 2, 2} is accepted, {2, 1} and {0, 1} throw.
    // As the list is sorted, testing the first entry proves that none is below 1.
    if (multipliers.empty() || multipliers[0] < 1 || !std::ranges::is_sorted(multipliers))
        throw std::runtime_error("the multipliers of letters must rise");
}

void TopGradePersistentData::Describe(Fields& f) {
    StakeLastShown::Describe(f);
    f(FIELDS(StartCutSceneShown, QualificationShown, LeaderboardShown, IsChangeLeagueShown, IsPlayWindowTutorShown));
}

TopGradeActiveTournamentModel::TopGradeActiveTournamentModel()
    : StakeTournament({.mode = TournamentMode::TopGrade,
                       .group = "top_grade",
                       .item = "feedback",
                       .spending = "sending_points",
                       .boardLesson = TutorialId::TopGradeFeedbackCounter,
                       .ladderLesson = TutorialId::TopGradeMultiplier,
                       .boardLessonName = "top_grade_leader_board_tutor",
                       .ladderLessonName = "top_grade_mult&leagues_tutor",
                       .shortLessonName = "short_top_grade_leader_board_tutor",
                       .hotels = Hotels::NewestAndNotRenovated}) {}

StakeRecord TopGradeActiveTournamentModel::Saved() const {
    // The four values are matched by position, so their order must follow StakeRecord.
    auto& saved = state.State().topGradeData.OrNew();
    return {saved.lastTournamentId, saved.feedbackCount, saved.currentMultiplayerIndex, saved.tutors};
}

// An estimate for a level still to be played, at the present step of the ladder. Before the first
// step the multiplier is 0, and max makes a letter count once instead of not at all.
int TopGradeActiveTournamentModel::NextLevelCount() const {
    return scores.GetApproximateMaxScore(TournamentTargetType::Smiles) * std::max(1, CurrentMultiplier());
}

// Uses the multiplier held for the level, not the current one: 10 smiles at 3 bring 30, at 0 they
// bring 10.
int TopGradeActiveTournamentModel::Brought() const {
    return scores.GetScore(TournamentTargetType::Smiles) * std::max(1, Level().multiplier);
}

// What the player has seen

namespace {

using Data = TopGradePersistentData;

// The two lesson scenes have no field here and would fall into the default, so IsShown and
// SetShown must turn them away first.
LastShown<bool> Data::*FieldOf(StakeScene scene) {
    switch (scene) {
        case StakeScene::StartCutScene: return &Data::StartCutSceneShown;
        case StakeScene::Qualification: return &Data::QualificationShown;
        case StakeScene::Leaderboard: return &Data::LeaderboardShown;
        case StakeScene::ChangeLeague: return &Data::IsChangeLeagueShown;
        default: return &Data::IsPlayWindowTutorShown;
    }
}

// The fixed key lets the start cut scene stay seen from one round to the next; the others are
// remembered under a tournament's id.
std::string KeyOf(StakeScene scene, const Shared<tournaments::Tournament>& tournament) {
    return scene == StakeScene::StartCutScene ? "start_cut_scene_TopGrade" : TournamentDataUtils::IdOf(tournament);
}

}

bool TopGradeActiveTournamentModel::IsShown(StakeScene scene, const Shared<Tournament>& tournament) const {
    if (scene == StakeScene::LeaderboardTutor) return IsMarked(kind.boardLessonName, tournament);
    if (scene == StakeScene::MultiplierTutor) return IsMarked(kind.ladderLessonName, tournament);
    return (seen.Data().*FieldOf(scene)).GetLastValue(KeyOf(scene, tournament), false);
}

void TopGradeActiveTournamentModel::SetShown(StakeScene scene, const Shared<Tournament>& tournament) {
    if (scene == StakeScene::LeaderboardTutor) return Mark(kind.boardLessonName, tournament);
    if (scene == StakeScene::MultiplierTutor) return Mark(kind.ladderLessonName, tournament);
    (seen.Data().*FieldOf(scene)).SetValue(KeyOf(scene, tournament), true);
    seen.SaveData();
    DataUpdated();
}

void TopGradeActiveTournamentModel::ForgetSeen() {
    // The copy has to be taken before the reset, as now refers to the very object that is emptied.
    // Qualification, the play window tutor and what the base holds start afresh.
    const Data old = seen.Data();
    Data& now = seen.Data() = {};
    for (const auto field : {&Data::StartCutSceneShown, &Data::IsChangeLeagueShown, &Data::LeaderboardShown}) now.*field = old.*field;
    seen.SaveData();
}

static bool SkipTopGrade() {
    TopGradeActiveTournamentModel& letters = Inject();
    if (!letters.IsActive()) return false;
    for (const StakeScene scene : {StakeScene::StartCutScene, StakeScene::Qualification, StakeScene::PlayWindowTutor})
        letters.SetShown(scene, letters.ActiveTournament());
    return true;
}
static const TutorialSkip skipTopGrade(
    "TopGrade", {.level = &LevelAt<0, 0, 21>, .tutors = {"TopGradeStartCutscene"}, .skip = &SkipTopGrade, .isPatient = true});

}
