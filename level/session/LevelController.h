#pragma once
#include "core/SceneSingleton.h"
#include "engine/ui/OptionalParts.h"
#include "level/boosters/CostumeBuffs.h"
#include "level/early/EarlyLevelCompletionInfo.h"
#include "level/early/EarlyLevelCompletionVictoryVisuals.h"
#include "level/session/HotelGuestsFacade.h"
#include "state/progress/LocationInfo.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

class AnalyticsController;
class BoostersController;
class CharacterSpeedController;
class EarlyLevelCompletionFacade;
class GameController;
class Guest;
class HotelDecors;
class HotelLocationInfosFacade;
class IConcentratedDevelopment;
class IPlayerCommonStatsProfile;
class LevelDirector;
class LevelInPlay;
class LevelStarter;
class LevelStats;
class LivesController;
class ObjectivesController;
class ObjectivesRewardController;
class OrderAsset;
class OrdersAssetsList;
class ProgressControllerFacade;
class SecondChanceController;
class SmartBalanceFacade;
class SuperHardLevelController;
class WalletController;
class WinFlowSelector;
class WindowManager;
struct Game_SecondChanceRejected;
struct Game_SecondChanceUsed;
struct Level_End;
struct State_AppFocus;

/// Plays one level of the hotel: chooses who directs it, begins it, judges it at each objective's news, pays it and shows its end.
class LevelController : public Component, public ILevelSession, public OptionalParts {
public:
    void Describe(Fields& f) override;
    static bool IsPlayingToGame();   // false without a hotel

    /// Throws when nobody can direct it.
    void Prepare(bool isRetryLevel) override;
    void StartScene() override { intro = PlayIntro(); }
    void BeginLevel();
    void Reset() override;
    bool IsPlaying() const override { return stage == Stage::Playing || stage == Stage::FailurePending; }

    /// Its goals are still being shown.
    bool IsBeginning() const { return stage == Stage::Idle && !intro.IsDone(); }

    /// The verdict: pays, tells all who count levels, and opens the end windows.
    void GameEnd(bool win);
    /// The player leaves.
    void ForceEndGame();
    /// What would be told if the level ended now.
    Level_End GetCurrentLevelEndParameters(bool win);

    /// What is being played.
    const LevelInfo* FindActualLevelInfo();
    Ref<OrderAsset> GetOrderAsset(const std::string& name);
    /// What a lost level still pays.
    virtual int CoinsForLoose() const;
    HotelGuestsFacade Guests;

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    /// A failure waits until its window has closed: a second chance may follow.
    enum class Stage { Idle, Playing, FailurePending, Ended, Left };
    void SetStage(Stage next);

    void PrepareLevelDirector();
    void DeactivateActiveDirector();
    void OnObjectiveUpdate();
    void OnAppFocus(const State_AppFocus& e);
    void OnSecondChanceUsed();
    void OnSecondChanceRejected();
    Task<> PlayIntro();
    Task<> ShowFailure();
    Task<> GoOnWithMusic();
    Task<> StartLevelEndFlow(bool win, EarlyLevelCompletionInfo early, OrderedMap<ObjectiveType, int> extraCoins);
    /// Nothing when the level earned none.
    OrderedMap<ObjectiveType, int> AdditionalCoins(const LevelInfo& level);

    Ref<Node> levelContainer;           // of directors of particular levels
    Ref<LevelDirector> levelDirector;   // of all others
    Ref<LevelDirector> activeDirector;
    Task<> intro;
    Stage stage = Stage::Idle;
    bool hasLookedAway = false;
    Opt<LevelInfo> cachedActualLevelInfo;

    OrdersAssetsList& ordersAssets = Inject();
    ObjectivesController& objectives = Inject();
    ObjectivesRewardController& objectivesReward = Inject();
    ProgressControllerFacade& progress = Inject();
    LevelInPlay& played = Inject();
    HotelLocationInfosFacade& locations = Inject();
    IPlayerCommonStatsProfile& stats = Inject();
    CharacterSpeedController& speeds = Inject();
    BoostersController& boosters = Inject();
    LivesController& lives = Inject();
    SecondChanceController& secondChance = Inject();
    EarlyLevelCompletionFacade& earlyLevelCompletion = Inject();
    SmartBalanceFacade& smartBalance = Inject();
    EarlyLevelCompletionVictoryVisuals earlyVictory;
    HotelDecors& decors = Inject();
    WalletController& wallet = Inject();
    SuperHardLevelController& superHardLevel = Inject();
    WinFlowSelector& winFlow = Inject();
    WindowManager& windows = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
    OrderTimeGiverBuffHandler greenOrders{BuffName::ZuvGreenOrderTimeGiver, Order_Speed::FAST, ServantRole::Bellboy,
                                          CostumeBuffSettings().zuvGreenOrderTimeGiverTime};
    RenewMoveInOrdersOnExpireBuffHandler renewedMoveIns{BuffName::RenewMoveInOrderUponExpire};
    SceneSingleton<LevelStats> levelStats;
    SceneSingleton<GameController> game;
    SceneSingleton<LevelStarter> starter;
};

}
