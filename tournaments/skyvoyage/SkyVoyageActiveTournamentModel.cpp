/*
 * Works out how much fuel a played level puts in the tank, and remembers which scenes of the
 * voyage the player has seen. LevelBegins fixes the base fuel, the multiplier, the active helpers
 * and the factor; OnBoosterSpent adds to the helpers while the level is played; Brought turns it
 * all into the final sum. NextLevelCount makes a like sum from the present state, for a level that
 * has not begun. BonusFuelChanged tells listeners that helpers have moved the sum. Showing the
 * qualification scene also sends the fuel gathered so far.
 */
#include "tournaments/skyvoyage/SkyVoyageActiveTournamentModel.h"
#include "core/IStateProvider.h"
#include "core/events/WalletEvents.h"
#include "hotels/decor/HotelDecors.h"
#include "messages/PlayerState.h"
#include "messages/SkyVoyageData.h"
#include "state/configs/SettingsEntry.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/ProgressStrategy.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BuffController.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

static const SettingsEntry<SkyVoyageConfigDataSet> settings("SkyVoyageConfig");

void SkyVoyageFuelBonusData::Describe(Fields& f) { f(FIELDS(BoosterBonusItems, BuffBonusItems)); }

void SkyVoyageConfigDataSet::Describe(Fields& f) {
    // The last two names, multipliers and minMinutesToShowAnnouncement, are inherited; they are
    // read here because the base's Describe does not list them.
    ConfigDataSet::Describe(f);
    f(FIELDS(fuelNormalLevel, fuelHardLevel, fuelBetweenVoyages, fuelBonusData, minMinutesToShowAnnouncement, multipliers));
}

void SkyVoyageConfigDataSet::Check() const {
    // Equal neighbours pass: {2, 2, 5} is accepted, {5, 2} and an empty ladder throw.
    if (multipliers.empty() || !std::ranges::is_sorted(multipliers)) throw std::runtime_error("what the ladder adds to the fuel must rise");
    if (fuelNormalLevel < 1 || fuelHardLevel < fuelNormalLevel)
        throw std::runtime_error("each won level must give fuel, a hard one no less");
}

SkyVoyageActiveTournamentModel::SkyVoyageActiveTournamentModel()
    : StakeTournament({.mode = TournamentMode::SkyVoyage,
                       .group = "sky_voyage",
                       .item = "fuel",
                       .spending = "spend_fuel",
                       .boardLesson = TutorialId::SkyVoyageFuel,
                       .ladderLesson = TutorialId::SkyVoyageMultiplierAndLeaguesTutor,
                       .boardLessonName = "sky_voyage_leader_board_tutor_",
                       .ladderLessonName = "sky_voyage_mult&leagues_tutor_",
                       .shortLessonName = "short_sky_voyage_leader_board_tutor",
                       .keepsCollection = true,
                       .sign = "+"}) {
    Listen<Buff_HadSet, &SkyVoyageActiveTournamentModel::OnHelpersChanged>();
    Listen<Booster_CountChange, &SkyVoyageActiveTournamentModel::OnHelpersChanged>();
    // No event is named here, as the handler's parameter tells it; OnHelpersChanged takes none, so
    // its two events are spelled out above.
    Listen<&SkyVoyageActiveTournamentModel::OnBoosterSpent>();
}

void SkyVoyageActiveTournamentModel::PostLoad() {
    StakeTournament::PostLoad();
    // The head start is not part of the saved record, so after a load HeadStart() answers 0 until
    // the next voyage sets off.
    headStart = 0;
}

StakeRecord SkyVoyageActiveTournamentModel::Saved() const {
    auto& saved = state.State().skyVoyage.OrNew();
    // The values are matched by position, so their order must follow the fields of StakeRecord.
    return {saved.lastTournamentId, saved.fuelCount, saved.currentMultiplayerIndex, saved.tutors};
}

// Fuel

int SkyVoyageActiveTournamentModel::FuelOf(const LevelInfo& info) const {
    const SkyVoyageConfigDataSet& set = config.DataSet();
    // Super-hard alone does not make a level hard here: without IsHard it starts from
    // fuelNormalLevel, and FactorOf raises the sum afterwards.
    return info.IsHard ? set.fuelHardLevel : set.fuelNormalLevel;
}

static int FactorOf(const LevelInfo& info) { return info.IsSuperHard() ? SuperHardLevelController::MultiplyLevelReward(1) : 1; }

int SkyVoyageActiveTournamentModel::GetBonusFuelValueByBooster(BoosterName booster) const {
    return config.DataSet().fuelBonusData.BoosterBonusItems.Get(booster);
}

/// Of what is switched on before a level. A buff that gives a booster counts as the buff.
int SkyVoyageActiveTournamentModel::BonusOfActive() const {
    int bonus = 0;
    for (const auto& [booster, fuel] : config.DataSet().fuelBonusData.BoosterBonusItems)
        if (boosters.IsBoosterActive(booster) && !boosters.IsBoosterInfinitive(booster)) bonus += fuel;
    for (const auto& [buff, fuel] : config.DataSet().fuelBonusData.BuffBonusItems)
        if (buffs.IsBuffActive(buff)) bonus += fuel;
    return bonus;
}

int SkyVoyageActiveTournamentModel::NextLevelCount() const {
    const LevelInfo* next = superHard.FindCurrentLevelInfo();
    if (!next) return 0;
    // The factor covers the whole bracket, helpers and multiplier included: base 10, active
    // helpers 3 and multiplier 10 on a doubled level give (10 + 3 + 10) * 2 = 46. Before
    // qualifying only the base counts.
    return (FuelOf(*next) + (IsQualified() ? BonusOfActive() + CurrentMultiplier() : 0)) * FactorOf(*next);
}

int SkyVoyageActiveTournamentModel::NextLevelFactor() const {
    const LevelInfo* next = superHard.FindCurrentLevelInfo();
    return next ? FactorOf(*next) : 1;
}

void SkyVoyageActiveTournamentModel::LevelBegins(const LevelInfo& info) {
    startingFuel = FuelOf(info) + (IsQualified() ? Level().multiplier : 0);
    // Counted afresh, since bonusOfActive moves only when a buff or booster event fires. From here
    // on, switching helpers on or off no longer alters this level.
    helpersBefore = BonusOfActive();
    helpersInLevel = 0;
    factor = FactorOf(info);
    isBetweenVoyages = !IsInProgress();
}

/// What flies over the hotel may multiply those that are used on the way.
int SkyVoyageActiveTournamentModel::FuelOfHelpers() const {
    // Decor multiplies only what is used during the level: with a doubling decor, 3 from before
    // and 2 from within make 3 + 2 * 2 = 7.
    return IsQualified() ? helpersBefore + decors->Multiply(DecorBonusType::Fuel, helpersInLevel) : 0;
}

int SkyVoyageActiveTournamentModel::Brought() const {
    const int fuel = (startingFuel + FuelOfHelpers()) * factor;
    // Between voyages a level fills only what is missing up to fuelBetweenVoyages: with 14 in the
    // tank and a limit of 20, a level worth 10 brings 6. A tank at or over the limit gets 0, never
    // a negative amount.
    return isBetweenVoyages ? std::clamp(config.DataSet().fuelBetweenVoyages - Level().before, 0, fuel) : fuel;
}

void SkyVoyageActiveTournamentModel::OnHelpersChanged() {
    // The old sum is kept to report just the difference, which is negative when a helper is
    // switched off.
    const int before = std::exchange(bonusOfActive, BonusOfActive());
    if (before != bonusOfActive) BonusFuelChanged(bonusOfActive - before);
}

void SkyVoyageActiveTournamentModel::OnBoosterSpent(const Booster_Spent& spent) {
    // Boosters that are not instant are counted by BonusOfActive when the level begins; adding
    // them here would count them twice.
    if (!BoostersController::IsBoosterInstant(spent.BoosterName)) return;
    const int fuel = GetBonusFuelValueByBooster(spent.BoosterName);
    // Added before the event fires, because listeners read LevelCount() at once.
    helpersInLevel += fuel;
    BonusFuelChanged(fuel);
}

/// All that the played level has until now. What helpers add comes on top.
void SkyVoyageActiveTournamentModel::DebugSetLevelCount(int fuel) {
    const int before = LevelCount();
    startingFuel = fuel;
    helpersBefore = helpersInLevel = 0;
    factor = 1;
    BonusFuelChanged(fuel - before);
}

// What the player has seen

/// The story and the lesson on the board come once for all voyages.
static std::pair<std::string_view, bool> MarkOf(StakeScene scene) {
    switch (scene) {
        case StakeScene::StartCutScene: return {"start_cut_scene_SkyVoyage", false};
        case StakeScene::Qualification: return {"sky_voyage_qualification_window_", true};
        case StakeScene::Leaderboard: return {"sky_voyage_leaderboard_window_", true};
        case StakeScene::ChangeLeague: return {"sky_voyage_change_league_window_", true};
        case StakeScene::LeaderboardTutor: return {"sky_voyage_leader_board_tutor_", false};
        case StakeScene::MultiplierTutor: return {"sky_voyage_mult&leagues_tutor_", true};
        case StakeScene::PlayWindowTutor: break;
    }
    // PlayWindowTutor shares this mark with the full fuel lesson of the play window, so either one
    // being given counts for both.
    return {"sky_voyage_briefing_tutor_part_one_", true};
}

bool SkyVoyageActiveTournamentModel::IsShown(StakeScene scene, const Shared<Tournament>& tournament) const {
    const auto [mark, isOfOne] = MarkOf(scene);
    return IsMarked(mark, isOfOne ? tournament : nullptr);
}

void SkyVoyageActiveTournamentModel::SetShown(StakeScene scene, const Shared<Tournament>& tournament) {
    // Must be asked before Mark, after which IsShown would be true and the voyage would never set
    // off. A second showing sends nothing.
    const bool setsOff = scene == StakeScene::Qualification && !IsShown(scene, tournament) && !IsQualified();
    const auto [mark, isOfOne] = MarkOf(scene);
    Mark(mark, isOfOne ? tournament : nullptr);
    if (setsOff) {
        SendWhileQualifying();
        // Taken after sending, so that it equals the score; HeadStart() compares the two and falls
        // to 0 with the next fuel that is scored.
        headStart = Score();
    }
    DataUpdated();
}

void SkyVoyageActiveTournamentModel::ForgetSeen() {
    headStart = 0;
    seen.Data() = {};
    seen.SaveData();
}

}
