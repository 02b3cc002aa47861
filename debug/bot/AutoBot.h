/*
 * Declares the automated player, which joins a level handler, a menu handler and a journal around
 * one set of parameters. The public members are open to the testers' panel, while the loop and the
 * event handlers stay private.
 */
#pragma once
#include "core/debug/IAutoPlayer.h"
#include "debug/bot/LevelAutoBot.h"
#include "debug/bot/MenuAutoBot.h"
#include "engine/task/Task.h"
#include <map>
#include <optional>

namespace velmora {

class AdsController;
class ApplicationDisabler;
class ILevelSession;
struct Coins_CountChange;
struct Currency_CountChange;
struct Level_End;
class DebugScreenVisibilityController;
class GameState;
class InterstitialAdsController;
class LevelStats;
class OrderStatsHandler;
class PauseController;
class TutorScreen;

/// Plays the game by itself, through the same screen as a person: levels, windows, lessons, upgrades. A journal tells what he did.
class AutoBot : public Object, public IAutoPlayer {
public:
    bool IsActive() const override { return isActive; }
    void SetActive(bool active);

    // Params and Journal must be declared before menuHandler, which receives both in its
    // initializer: members are built in the order of their declaration.
    SharedParams Params;
    BotJournal Journal;
    LevelAutoBot LevelHandler;
    /// He stops after this level, whatever the hotel.
    std::optional<int> AutoFinishLevel;

    void UseBooster(BoosterName booster, bool use);

private:
    Task<> Play();
    void Step();
    void Begin();
    void Finish();
    void FollowLesson();
    void KeepPace(bool isExplained);

    void OnLevelEnd(const Level_End& e);
    void OnCoins(const Coins_CountChange& e);
    void OnCurrency(const Currency_CountChange& e);
    std::string Upgrades();
    void RequestHelp();
    void RequestBoosters();
    // Gives the quit event a handler without a parameter.
    void Leave() { SetActive(false); }

    MenuAutoBot menuHandler{Params, Journal};
    // Holds the running Play loop so that Finish can stop it.
    AnyTask playing;
    // Active means switched on; begun means that Begin has run and Finish has something to undo.
    // The third keeps the last step's finding, to notice when play starts or resumes.
    bool isActive = false, hasBegun = false, wasPlaying = false;
    double startedAt = 0, nextLessonStep = 0;   // real
    std::map<std::string, int> lastUpgrades;    // their tiers at the end of the last level

    // A scene need not have a level or its statistics, so both are tested before they are used.
    SceneSingleton<ILevelSession> level;
    SceneSingleton<LevelStats> stats;
    SceneSingleton<TutorScreen> lesson;
    SceneSingleton<DebugScreenVisibilityController> testersPages;
    Lazy<AdsController> ads = Inject();
    Lazy<InterstitialAdsController> interstitials = Inject();
    Lazy<ApplicationDisabler> application = Inject();
    Lazy<Scenes> scenes = Inject();
    Lazy<GameState> game = Inject();
    Lazy<PauseController> pause = Inject();
    Lazy<OrderStatsHandler> orders = Inject();
    Lazy<ObjectivesController> objectives = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<UpgradeShop> shop = Inject();
    Lazy<WindowManager> windows = Inject();
};

}
