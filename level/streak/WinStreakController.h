#pragma once
#include "core/SceneSingleton.h"
#include "core/StateController.h"
#include "core/settings/RemoteSwitch.h"
#include "level/streak/WinStreakData.h"
#include "messages/StreakProlongState.h"
#include "messages/StreakState.h"
#include "state/progress/LevelId.h"

namespace velmora {

class AnalyticsController;
class BundlesController;
class GameController;
class HotelTourFacade;
class IStateProvider;
class LevelInPlay;
class ProgressControllerFacade;
class TimeController;
class WalletController;
struct Level_End;
struct State_PlusTime;
namespace state::win_streak {
struct WinStreakState;
}

/// A streak of won levels in one hotel, against the clock. Each win pays, some orders are golden, and at its end waits a present. A lost
/// level ends it, and so does the clock, which can be bought some more time once.
///
/// While the player is in another hotel it rests, and no level there ends it. Its clock goes on.
class WinStreakController : public StateControllerBase {
public:
    WinStreakController();

    StreakState CurrentState() const;
    /// None while it rests, or when there is none.
    const WinStreakConfig* ActiveStreakConfig() const;
    const WinStreakConfig* EndedStreakConfig() const;
    /// The one that can begin with the next level. None before a level was won, and while there is another.
    Shared<WinStreakConfig> AvailableToStartStreakConfig() const;
    bool IsStreakStartAvailable() const;
    bool StartStreak();
    /// What one of its rewards is here: the hotel's tour may want another.
    CashData InThisHotel(const CashData& reward) const;

    // While it runs
    LevelId CurrentLevel() const;
    int WonLevels() const;
    int GoldenOrdersCount() const;
    int GoldenOrdersLeft = 0;      // of the level that is played
    bool IsAtStake() const;        // the level that is played would end it
    CashData LastReward() const;   // for the level that was won last
    bool LevelWon = false;         // the player has still to see what it has brought

    // Its clock
    DateTime StreakEndDate() const;
    TimeSpan StreakTimeLeft() const;
    /// Its time is over, and the player may buy some more. Not when he comes back a day later.
    bool IsProlongationDue() const;
    CashData Price() const;
    int ProlongTime() const;
    bool HasCrystalsForProlong() const;
    void ProlongStreak();
    void CancelStreakProlongation();

    // Its end
    bool IsRewardAvailable() const;
    /// He has wanted no more time, or it was on another day: he need not hear of it at length.
    bool IsEndKnown() const;
    CashData EndReward() const;
    /// Pays it, once, and forgets the streak.
    void ApplyEndedStreakReward();
    /// Without an end for the player.
    void ForceStop();

    // What shows of it
    bool WidgetsAvailable() const;
    CallbackList<bool> OnWidgetAvailableChanged;
    bool IsContentReady() const;
    /// The level up to which the player has seen his way.
    LevelId ShownLevel() const;
    void SetShownLevel();
    bool IsLessonShown() const;
    void SetLessonShown();

    void SetStreakStartAvailableDebug();

    void Init() override;
    void Update() override;

private:
    state::win_streak::WinStreakState& Saved() const;
    const std::vector<WinStreakData>& StreaksOfHotel() const;
    LevelId StartLevel() const;
    bool IsOnStartedStreakLocation() const;
    bool InAvailableBranch() const;
    bool DoesLevelCount() const;
    bool HasEnded() const;
    bool IsForgotten() const;
    bool IsLevelInitialized() const;

    void OnLobbyOpened();
    void OnLevelPrepare();
    void OnLevelEnd(const Level_End& level);
    void OnLevelOut();
    void OnPlusTime(const State_PlusTime& event);
    void CheckWinStreakEndByLevel();
    void HandleStreakEnd(StreakState end);
    void ResetStreak();
    void TellChange();

    RemoteSwitch remote{"WinStreak_RemoteData"};
    AnalyticsController& analytics = Inject();
    BundlesController& bundles = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& stateProvider = Inject();
    LevelInPlay& played = Inject();
    TimeController& time = Inject();
    Lazy<HotelTourFacade> tours = Inject();
    WalletController& wallet = Inject();
    SceneSingleton<GameController> game;
    std::optional<bool> prevWidgetsAvailableState;
    mutable std::string streaksText;   // from which the next were read
    mutable std::vector<WinStreakData> streaks;
};

}
