#pragma once
#include "messages/LocationState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/UpgradeState.h"
#include "state/progress/LevelJustCompleted.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

using state::progress::LocationState;
using state::progress::ProgressState;
using state::progress::RegionState;
using state::progress::UpgradeState;

/// How far the player is in one hotel branch. "Visited" is a location that the save has a record of,
/// "ready" one that may be entered.
class IProgressStrategy {
public:
    using Upgrades = RecordMap<std::string, UpgradeState>;

    virtual ~IProgressStrategy() = default;
    virtual std::string_view Id() const = 0;
    virtual bool IsLocked() const = 0;
    virtual void SetUnlockState(bool unlock) = 0;
    virtual bool IsSequential() const = 0;   // each hotel opens the next one
    virtual ProgressState& Progress() = 0;   // as it is saved; ask for it anew each time
    virtual velmora::LevelJustCompleted& LevelJustCompleted() = 0;

    // Where the player stands
    virtual LevelId CurrentLevelId() = 0;   // the next level to play
    virtual LocationInfoRef CurrentLocation() = 0;
    virtual int FailCount() = 0;   // of the level
    virtual int WinCount() = 0;    // in a row
    virtual bool IsOnLastLocation() = 0;
    virtual bool IsOnRateUsLevel() = 0;
    virtual bool IsCycledLevel(LevelId level) = 0;
    virtual bool IsCurrentChapterCycled() = 0;
    virtual bool IsLevelsEndedInChapter() = 0;

    // What has been reached
    virtual bool IsLevelReached(LevelId level) = 0;
    virtual bool IsLocationVisited(int region, int location) = 0;
    virtual bool IsLocationReady(int region, int location) = 0;
    virtual bool IsNextLocationReady() = 0;
    virtual bool IsNextLocationReady(LevelId level) = 0;
    virtual bool IsLocationFromLastRegionReached(std::string_view name) = 0;
    virtual int OpenHotelsCount() = 0;
    virtual int MaxRegionIndex() = 0;
    virtual int GetMaxLocationIndex(int region) = 0;                           // -1: none
    virtual int GetLocationLevel(int region, int location) = 0;                // -1: not visited
    virtual LevelId GetCurrentLocationLevelId(int region, int location) = 0;   // location -1: the region's last
    virtual LevelId LastLocationLevelId() = 0;
    virtual std::string LastLocationName() = 0;
    virtual LocationInfoRef LastVisitedLocationInfo() = 0;
    virtual LocationInfoRef LastReadyLocationInfo() = 0;
    virtual Upgrades* GetUpgrades(int region, int location) = 0;   // none before the location is visited

    // What changes it
    virtual void CompleteLevel(bool isLinearLevel) = 0;   // a super-hard level is won without moving on
    virtual void LoseLevel() = 0;
    virtual void SetCurrentLocation(int region, int location, bool force = false, bool silent = false) = 0;
    virtual void SetCurrentLocation(const LocationInfo& location, bool force = false) = 0;
    virtual void InitLocationProgressData(std::string_view locationName) = 0;
    virtual void UpgradeAllToMax(int region, int location) = 0;   // of a hotel that has been visited
    virtual void CompleteHotel(int region, int location) = 0;     // its story and all upgrades; who has been further stays there
    virtual void BonusSetLevel(LevelId level) = 0;                // a jump that was given as a reward
    virtual void DebugSetLevel(LevelId level) = 0;
    virtual void ResetProgress() = 0;

    // The facade's: the first time that the branch is played, and after each load of the save
    virtual void Init() = 0;
    virtual void PostLoad() = 0;
};

}
