#pragma once
#include "content/bundles/IBundledFeatureModel.h"
#include "core/StateController.h"
#include "engine/time/DateTime.h"
#include "events/welcome/PlayerReturnDataSet.h"

namespace velmora {

class DependenciesOfOptionalFeatures;
class FeatureAvailability;
class IConcentratedDevelopment;
class IStateProvider;
class LocksController;
class ProgressControllerFacade;
class Ticker;
class TimeController;
class WalletController;
struct Level_End;
struct State_AppFocus;
struct State_AppPause;
struct State_PlusTime;
template <class T> class ApplicationConfig;
namespace state::player_return {
struct PlayerReturnState;
}

/// Whether the pictures of the welcome are here.
class PlayerReturnContentProvider : public IBundledFeatureModel {
public:
    bool IsContentReady() const;
    CallbackList<> StateRefreshed;

    bool IsInitialized() const override { return true; }
    std::string RequiredBundleGroupKey() const override { return "player_return_skeleton"; }
    void Start() override { isHere = true, StateRefreshed(); }
    void Pause() override { isHere = false, StateRefreshed(); }

private:
    bool isHere = false;
    DependenciesOfOptionalFeatures& dependencies = Inject();
    FeatureAvailability& device = Inject();
    IConcentratedDevelopment& switchboard = Inject();
};

/// Welcomes a player who comes back after days: with a present, and with a greater one when he has won three levels.
class PlayerReturnController : public StateControllerBase {
public:
    static constexpr int WinsForMainReward = 3;

    explicit PlayerReturnController(ApplicationConfig<PlayerReturnDataSet>& config = Inject());

    ReturnedPlayerType PlayerType() const;
    /// As it was when he came back; levels played since then don't count.
    int DaysPassed() const { return daysPassed; }
    int MissingTime() const;

    bool IsLocked() const;
    bool InProgress() const;   // he has taken the first present, and wins levels for the second
    bool IsRewardAvailable() const;
    CashData GetReward() const;
    /// Pays the present of this phase, if that is the one that is due.
    void OnRewardConfirmed(bool ofProgress);
    CallbackList<> StateRefreshed;

    int Wins() const;
    int ShownWins() const;
    void SetWinsShown();
    /// What his texts are called by.
    std::string_view TextName() const;

    /// When the game was last seen running, before this start.
    DateTime LastExitGameDateUtc() const { return lastExit; }

    void PostLoad() override;

private:
    state::player_return::PlayerReturnState& Saved() const;
    ReturnedPlayerType SavedType() const;
    int DaysSinceLastSession() const;
    void MeasureAbsence();
    void MeasureAgain();
    void SetLastSession();
    void OnLevelEnd(const Level_End& level);
    void OnAppPause(const State_AppPause& event);
    void OnAppFocus(const State_AppFocus& event);
    void OnPlusTime(const State_PlusTime& event);
    void OnSecond();
    void SaveExit();

    const PlayerReturnDataSet& data;
    ProgressControllerFacade& progress = Inject();
    IStateProvider& stateProvider = Inject();
    LocksController& locksController = Inject();
    PlayerReturnContentProvider& contentProvider = Inject();
    Ticker& ticker = Inject();
    TimeController& time = Inject();
    WalletController& walletController = Inject();
    int daysPassed = 0;
    DateTime lastExit;
};

}
