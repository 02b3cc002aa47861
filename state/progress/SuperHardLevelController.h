#pragma once
#include "core/settings/RemoteSwitch.h"
#include "engine/record/Opt.h"
#include "state/objectives/LevelInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class ProgressControllerFacade;

/// Whether there are super-hard levels: {"enabled": true} in "SuperHardRemoteData".
class SuperHardEnableProvider : public Object {
public:
    SuperHardEnableProvider() { remote.Ask(); }
    /// Also while they are paused: the one that has begun goes on.
    bool IsEnabled() const;

private:
    RemoteSwitch remote{"SuperHardRemoteData"};
};

/// Some levels come as a super-hard one first: for one attempt, with better rewards, and the player may decline. Won, lost or declined,
/// the usual level comes next.
class SuperHardLevelController : public Object {
public:
    static constexpr float LevelRewardsMultiplier = 2;   // of what events give for it

    SuperHardLevelController();

    CallbackList<> Changed;   // perhaps the answer of IsOnSuperHardLevel
    CallbackList<> Skipped;    // the player has declined

    bool IsEnabled() const { return enableProvider.IsEnabled(); }
    /// The level that is played; in the lobby the next one.
    bool IsOnSuperHardLevel() const;
    bool IsSuperHardLevelInfo(const LevelInfo* level) const;
    /// It was begun or declined, and does not come again.
    bool IsLevelUsedAsSuperHardLevel(LevelId level, std::string_view branch) const;
    void SkipCurrentSuperHardLevel();

    static int MultiplyLevelReward(int amount);
    static int DeMultiplyLevelReward(int amount);

    const LevelInfo* FindCurrentLevelInfo() const;
    const LevelInfo* FindCurrentBranchLevelInfo(LevelId level) const;

    void OnLevelPrepare(bool isRetryLevel);
    void OnLevelOut();
    /// Before the next attempt is prepared.
    void OnLevelReset();
    void DebugClearUsedSuperHardLevelsGreaterThenLevel(LevelId level);

private:
    void MarkAsUsed(const LevelInfo* level);
    void RaiseChanged() { Changed(); }

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& locationInfos = Inject();
    SuperHardEnableProvider& enableProvider = Inject();
    bool isPlayingSuperHardLevel = false;
    Opt<LevelInfo> lastPlayingLevelInfo;
};

/// That level of the hotel has been begun or declined as a super-hard one.
bool IsSuperHardLevelCompleted(ProgressControllerFacade& progress, LevelId level, std::string_view branch);

}
