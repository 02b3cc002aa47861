/*
 * Runs a level as a small state machine. Prepare picks the director and its variables, PlayIntro
 * shows the goals and calls BeginLevel, and from then on each objective update may lead to a
 * verdict. A loss first waits in FailurePending for a second chance; GameEnd then pays, records
 * and announces the result and starts the end windows, while ForceEndGame leaves without pay.
 * Coroutines look at the stage again after their waits, because a Reset or another ending may have
 * come meanwhile.
 */
#include "level/session/LevelController.h"
#include "core/EventManager.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "core/time/PauseController.h"
#include "engine/Log.h"
#include "engine/tree/BehaviorTree.h"
#include "engine/ui/ComponentTypes.h"
#include "hotels/decor/HotelDecors.h"
#include "level/balance/SmartBalanceFacade.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/goals/ObjectivesController.h"
#include "level/goals/ObjectivesRewardController.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/people/CharacterSpeedController.h"
#include "level/secondchance/SecondChanceController.h"
#include "level/secondchance/SecondChanceWindow.h"
#include "level/session/LevelDirector.h"
#include "level/session/LevelStats.h"
#include "level/session/PlayerCommonStatsProfile.h"
#include "level/stations/TaskQueue.h"
#include "level/upgrades/UpgradeAnimationManager.h"
#include "level/windows/LevelFailedWindow.h"
#include "level/windows/ObjectivesWindow.h"
#include "level/windows/RetryLevelWindow.h"
#include "level/windows/WinFlowSelector.h"
#include "level/windows/WinWindow.h"
#include "meta/levels/LevelInPlay.h"
#include "state/GameState.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "ui/lobby/GameController.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class PauseWindow;

static constexpr float fanfareTime = 3.5f;   // seconds, with the end of the music before it

template struct Components<LevelController>;

void LevelController::Describe(Fields& f) { f(FIELDS(levelContainer, levelDirector)); }

bool LevelController::IsPlayingToGame() {
    SceneSingleton<LevelController> level;
    // Also true while a failure is pending, since a second chance may still continue the level.
    return level && level->IsPlaying();
}

void LevelController::OnCreate() {
    Listen<Objective_Update, &LevelController::OnObjectiveUpdate>();
    Listen<&LevelController::OnAppFocus>();
    Listen<Game_SecondChanceUsed, &LevelController::OnSecondChanceUsed>();
    Listen<Game_SecondChanceRejected, &LevelController::OnSecondChanceRejected>();
}

void LevelController::OnStart() {
    Reset();
    EventManager::Fire(Level_Inited());
}

void LevelController::SetStage(Stage next) {
    const bool wasPlaying = IsPlaying();
    stage = next;
    // Playing and FailurePending both count as playing, so queued tasks survive the wait for a
    // second chance. They are cleared only on leaving both, as from FailurePending to Ended.
    if (wasPlaying && !IsPlaying()) TaskQueue::ClearAll();
}

const LevelInfo* LevelController::FindActualLevelInfo() {
    // The copy is kept until Prepare or Reset drops it, so GameEnd and the end windows still get
    // the level that was played after progress has moved on. A failed search is not remembered,
    // and the next call tries again.
    if (!cachedActualLevelInfo)
        if (const LevelInfo* info = locations.LocationInfosProvider().FindAppropriateLevelInfo(progress.CurrentProgress().CurrentLevelId()))
            cachedActualLevelInfo = *info;
    return cachedActualLevelInfo ? &*cachedActualLevelInfo : nullptr;
}

Ref<OrderAsset> LevelController::GetOrderAsset(const std::string& name) { return ordersAssets.GetOrder(name); }

void LevelController::Prepare(bool) {
    // Dropped first, so that the director is chosen for the level that progress names now.
    cachedActualLevelInfo = {};
    objectives.Reload();
    PrepareLevelDirector();
    speeds.SetupServantsSpeed();
    speeds.SetupGuestsSpeed();
}

void LevelController::DeactivateActiveDirector() {
    if (Ref<LevelDirector> before = std::exchange(activeDirector, {})) before->SetActive(false);
}

/// A level may have a director of its own in the scene, named as the level says.
void LevelController::PrepareLevelDirector() {
    // Done before anything can throw: after a failed Prepare no director is active, and BeginLevel
    // refuses to start.
    DeactivateActiveDirector();
    const LevelInfo* level = FindActualLevelInfo();
    LocationInfoRef location = progress.CurrentProgress().CurrentLocation();
    if (!level || !location) throw std::runtime_error("Failed to load LevelDirector: nobody knows the level");
    OrderedMap<std::string, std::string> variables;
    const LocationBalanceInfo& balance = location->Balance();
    for (const LevelBehaviorVariables& each :
         level->IsSuperHard() ? balance.SuperHardLevelBehaviorVariables : balance.LevelBehaviorVariables)
        if (each.BehaviorVariables.Get("DirectorName", "") == level->DirectorName) {
            variables = each.BehaviorVariables;
            break;
        }
    // The shared director is the fallback; one in the container whose node bears the level's
    // director name replaces it.
    Ref<LevelDirector> chosen = levelDirector;
    if (levelContainer)
        for (const Ref<LevelDirector>& each : levelContainer->FindAll<LevelDirector>())
            if (each->node->name == level->DirectorName) chosen = each;
    if (!chosen) throw std::runtime_error("Failed to load LevelDirector " + level->DirectorName);
    variables = smartBalance.GetVariables(location->Name, progress.CurrentProgress().CurrentLevelId(), variables);
    // Only the shared director is told which tree to run; a level's own director gets an empty
    // tree name.
    chosen->SetBehaviorVariables(variables, *level, chosen == levelDirector ? level->DirectorTreeName : "");
    chosen->SetActive(true);
    activeDirector = chosen;
    chosen->Prepare();
}

Task<> LevelController::PlayIntro() {
    // Starts from the present focus, because a player who is already away causes no new event.
    hasLookedAway = !GameState::IsAppFocusActive;
    if (concentratedDevelopment.IsFeatureAllowed("ObjectivesWindow")) {
        co_await windows.ShowWindowCoroutine<ObjectivesWindow>("level");
        co_await Seconds(0.5);
    }
    SceneSingleton<UpgradeAnimationManager> upgrades;
    if (upgrades) co_await upgrades->PlayUpgradeAnimation();
    BeginLevel();
    // While the goals were shown the stage was Idle, so OnAppFocus could only note the absence.
    // Now that the level is playing, the same call can open the pause window, even if the player
    // has come back since.
    if (hasLookedAway) OnAppFocus({});
}

void LevelController::BeginLevel() {
    const LevelInfo* level = FindActualLevelInfo();
    if (!level || !activeDirector) return Log::Error("The level can't begin: nothing has been prepared");
    // Objectives are reset before the stage becomes Playing, so news from the reset is not judged;
    // they are started after it, so news from the start is.
    for (ILevelObjective* objective : objectives.Objectives)
        if (objective->IsActive()) objective->Reset();
    SetStage(Stage::Playing);
    if (IOwnLives::Here()) lives.SpareLive();
    else lives.DropLive();
    boosters.SpendActiveBoosters();
    for (ILevelObjective* objective : objectives.Objectives)
        if (objective->IsActive()) objective->Start();
    activeDirector->Behavior()->Send("level-started");
    const LevelId id = progress.CurrentProgress().CurrentLevelId();
    EventManager::Fire(Level_Started{.LevelInfo = *level, .LevelId = id});
    Log::Info("Level started {0}", id.ToString());
}

void LevelController::Reset() {
    for (ILevelObjective* objective : objectives.Objectives)
        if (objective->IsActive()) objective->Reset();
    // Without this an intro still waiting for a window or an animation would go on to BeginLevel
    // after the reset.
    intro.Stop();
    SetStage(Stage::Idle);
    DeactivateActiveDirector();
    cachedActualLevelInfo = {};
}

void LevelController::OnObjectiveUpdate() {
    // News during a pending failure is ignored too, so ShowFailure is not started twice.
    if (stage != Stage::Playing) return;
    bool isAllComplete = true, mayGoOn = false, mustEnd = false;
    for (const ILevelObjective* objective : objectives.Objectives) {
        if (!objective->IsActive()) continue;
        isAllComplete &= objective->IsComplete();
        mayGoOn |= objective->AllowToContinue();
        mustEnd |= objective->ForceLevelEnd();
    }
    // With one goal met and another open the level goes on, and also with all met while one allows
    // to continue. An objective that forces the end overrides both; then all met means a win,
    // anything else a failure.
    if (!mustEnd && (!isAllComplete || mayGoOn)) return;
    if (isAllComplete) return GameEnd(true);
    SetStage(Stage::FailurePending);
    ShowFailure();
}

Task<> LevelController::ShowFailure() {
    co_await windows.ShowWindowCoroutine<LevelFailedWindow>("level", !concentratedDevelopment.IsFeatureAllowed("LevelFailedWindow"));
    if (stage == Stage::FailurePending && secondChance.IsSecondChanceAvailable()) {
        // The count is compared across the window: if it has not risen, the offer was declined or
        // the window merely vanished, and both count as a refusal.
        const int used = secondChance.UsedChancesCount();
        co_await windows.ShowWindowCoroutine<SecondChanceWindow>("level");
        if (secondChance.UsedChancesCount() == used) EventManager::Fire(Game_SecondChanceRejected());
    }
    // Ends the level when no chance was on offer. After an accepted chance the stage is Playing
    // again, and after a refusal already Ended, so nothing happens here.
    if (stage == Stage::FailurePending) GameEnd(false);
}

/// The guests wait for a player who has gone elsewhere, also when he did so while he was told the goals.
void LevelController::OnAppFocus(const State_AppFocus& e) {
    // Noted before the early return, because PlayIntro needs it even when no pause window may open
    // yet.
    hasLookedAway |= !e.Focus;
    if (e.Focus || !IsPlaying() || windows.IsBusy()) return;
    PauseController& pause = Inject();
    pause.Autopause = true;
    windows.ShowWindow(windowType<PauseWindow>, "level");
}

void LevelController::OnSecondChanceUsed() {
    // Back in Playing, the level is judged by OnObjectiveUpdate again.
    if (stage == Stage::FailurePending) SetStage(Stage::Playing);
}

void LevelController::OnSecondChanceRejected() {
    if (stage == Stage::FailurePending) GameEnd(false);
}

// Half the gold earned, rounded up: 7 gives 4, 1 gives 1, 0 gives 0.
int LevelController::CoinsForLoose() const { return (objectives.ScoreObjective.Score()[ObjectiveType::Gold] + 1) / 2; }

Level_End LevelController::GetCurrentLevelEndParameters(bool win) {
    ProgressStrategy& now = progress.CurrentProgress();
    const LevelInfo& level = *FindActualLevelInfo();
    return {.Win = win,
            .LevelInfo = level,
            .WinReward = win ? locations.LocationInfosProvider().GetLevelWinReward(now.CurrentLevelId(), level) : nullptr,
            .FailCount = now.FailCount(),
            .SuiteCleanCount = levelStats ? levelStats->SuiteCleanCount : 0,
            .IsOnLastLocation = played.IsIn(Hotels::NewestOfItsLine)};
}

void LevelController::GameEnd(bool win) {
    // The first verdict moves the stage to Ended, so a later one returns here and nothing is paid
    // or counted twice. A pending failure still passes.
    if (!IsPlaying()) return;
    // A copy, since the cached one is dropped by Reset or Prepare.
    const LevelInfo level = *FindActualLevelInfo();
    const EarlyLevelCompletionInfo early = win ? earlyLevelCompletion.ComputeEarlyCompletionInfo(level) : EarlyLevelCompletionInfo();
    SetStage(Stage::Ended);
    objectives.TimeObjective.Stop();
    ProgressStrategy& now = progress.CurrentProgress();
    // Name, fail count and level id are taken before CompleteLevel or LoseLevel, which may change
    // what the progress reports.
    const std::string location = now.CurrentLocation() ? now.CurrentLocation()->Name : "";
    const int failCount = now.FailCount();
    const int suiteCleanCount = levelStats ? levelStats->SuiteCleanCount : 0;
    now.LevelJustCompleted().Set(&level, now.CurrentLevelId(), played.IsIn(Hotels::NewestOfItsLine));
    // Decor multiplies the rewards before gold is read and before the early bonuses are added, so
    // the logged gold holds the first but not the second.
    for (auto& [type, amount] : objectivesReward.TotalReward.Rewards) amount = decors.Multiply(type, amount);
    const int gold = win ? objectivesReward.TotalReward[ObjectiveType::Gold] : 0;

    objectivesReward.ApplyExtraBonuses(early);
    if (levelStats) levelStats->LevelEnded(win, false, false, early.IsEarlyVictory);
    if (win) now.CompleteLevel(!level.IsSuperHard());
    else now.LoseLevel();
    // A win sets the hotel's count to 0, a loss raises it, say from 2 to 3.
    if (!location.empty()) stats.SetFailCount(location, win ? 0 : stats.GetFailCount(location) + 1);
    if (activeDirector) activeDirector->SetActive(false);
    Guests.FreezeGuests();

    const WalletTarget purse{now.Id(), true};
    Sound::PlayMusic(win ? AudioEvent::WinFanfare : AudioEvent::LoseFanfare, 0.5f, 0, false);
    // Not awaited: the payments and the event below do not wait for the fanfare.
    GoOnWithMusic();
    // Only a loss is paid here, and an amount of 0 makes no payment; a win gets its coins from
    // AdditionalCoins.
    if (const int coins = CoinsForLoose(); !win && coins >= 1)
        wallet.Payroll(CashData{{ItemIds::CurrentRegionCoinId, coins}}, {"lose", "lose"}, purse);
    now.LevelJustCompleted().Set(win);
    // Looked up by the id recorded above, as the current one may already be the next level's.
    const CashData* reward =
        win ? locations.LocationInfosProvider().GetLevelWinReward(now.LevelJustCompleted().PreviousLevelId, level) : nullptr;

    OrderedMap<ObjectiveType, int> extraCoins;
    Log::Info("[LevelController] {0}", early.ToString());
    if (win) {
        objectivesReward.LogTotalRewardSummary(early.IsEarlyVictory, gold);
        extraCoins = AdditionalCoins(level);
    }
    // Sent after the earned coins are booked, so listeners find them in the wallet.
    EventManager::Fire(Level_End{.Win = win,
                                 .LevelInfo = level,
                                 .WinReward = reward,
                                 .FailCount = failCount,
                                 .SuiteCleanCount = suiteCleanCount,
                                 .IsOnLastLocation = played.IsIn(Hotels::NewestOfItsLine),
                                 .EarlyLevelCompletion = early.IsEarlyVictory});
    StartLevelEndFlow(win, early, extraCoins);
}

/// After the fanfare comes what the lobby then goes on with.
Task<> LevelController::GoOnWithMusic() {
    co_await RealSeconds(fanfareTime);
    // If the level has been reset during the fanfare, the lobby's music must not cut into what
    // plays now.
    if (stage == Stage::Ended && game) game->PlayLobbyMusic();
}

OrderedMap<ObjectiveType, int> LevelController::AdditionalCoins(const LevelInfo& level) {
    const OrderedMap<ObjectiveType, int> earned = objectives.GetEarnedCoins();
    const int amount = ObjectivesController::GetLevelWinTotalCoins(earned, level.IsHard || level.IsSuperHard());
    // Returning nothing also keeps the win window from being handed coins that were not paid.
    if (amount < 1) return {};
    wallet.Payroll(CashData{{ItemIds::CurrentRegionCoinId, amount}}, {"win", level.IsHard ? "hard_level" : "easy_level"},
                   {progress.CurrentProgress().Id(), true});
    return earned;
}

/// Whatever becomes of the end windows, the player gets back to the lobby, or to the next level.
Task<> LevelController::StartLevelEndFlow(bool win, EarlyLevelCompletionInfo early, OrderedMap<ObjectiveType, int> extraCoins) {
    if (early.IsEarlyVictory) co_await earlyVictory.PlayLevelEndAnimations(early.BonusCoins);
    else if (concentratedDevelopment.IsFeatureAllowed("LevelFailedWindow")) co_await Seconds(2);
    // After a Reset the windows and the way to the lobby no longer belong to this level.
    if (stage != Stage::Ended) co_return;
    LevelInfo level = *FindActualLevelInfo();
    level.LevelId = progress.CurrentProgress().LevelJustCompleted().PreviousLevelId.ToString();   // the last hotel's repeat
    if (win && concentratedDevelopment.IsFeatureAllowed("WinWindow"))
        co_await windows.ShowWindowCoroutine<WinWindow>("level", extraCoins, level);
    else if (!win && concentratedDevelopment.IsFeatureAllowed("RetryWindow"))
        co_await windows.ShowWindowCoroutine<RetryLevelWindow>("level");
    if (stage != Stage::Ended || !game) co_return;
    // A loss, a missing starter or the flow's own choice leads to the lobby; only a win bound
    // elsewhere goes on to RetryLevel.
    if (!win || !starter || winFlow.GetDestinationAfterWin() == WinDestination::MainMenu) co_return game->StartMenu();
    superHardLevel.OnLevelOut();
    starter->RetryLevel();
}

void LevelController::ForceEndGame() {
    // Leaving after the verdict does nothing, so each level sends a single Level_End.
    if (!IsPlaying()) return;
    const LevelInfo level = *FindActualLevelInfo();
    // Left, not Ended, and set before the clock stops: news from stopping it is not judged, and no
    // end window follows. The player gets no coins, but the hotel's fail count still rises below.
    SetStage(Stage::Left);
    objectives.TimeObjective.Stop();
    if (activeDirector) activeDirector->SetActive(false);
    Guests.FreezeGuests();
    const int suiteCleanCount = levelStats ? levelStats->SuiteCleanCount : 0;
    if (levelStats) levelStats->LevelEnded(false, true, false);
    ProgressStrategy& now = progress.CurrentProgress();
    if (now.CurrentLocation()) stats.SetFailCount(now.CurrentLocation()->Name, stats.GetFailCount(now.CurrentLocation()->Name) + 1);
    EventManager::Fire(Level_End{
        .Forced = true, .LevelInfo = level, .SuiteCleanCount = suiteCleanCount, .IsOnLastLocation = played.IsIn(Hotels::NewestOfItsLine)});
}

}
