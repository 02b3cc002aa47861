#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "messages/LocationState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/UpgradeState.h"
#include "state/progress/ExternalBranchHotelSaveProvider.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/LevelJustCompleted.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelActualCoinProvider;
class HotelLocationInfosFacade;
class HotelLocationInfosProvider;
class IStateProvider;
class LivesController;
class TimeController;

using state::progress::LocationState;
using state::progress::ProgressState;
using state::progress::RegionState;
using state::progress::UpgradeState;

/// How far the player is in one hotel branch. "Visited" is a location that the save has a record of, "ready" one that
/// may be entered. In "Core" each hotel opens the next one, elsewhere each has a ticket.
class ProgressStrategy : public Object {
public:
    using Upgrades = RecordMap<std::string, UpgradeState>;

    explicit ProgressStrategy(const HotelBranch& branch) : branch(branch), tickets(branch) {}

    const HotelBranch& Branch() const { return branch; }
    std::string_view Id() const { return branch.id; }
    bool IsLocked() const { return isLocked; }
    void SetUnlockState(bool unlock) { isLocked = !unlock; }
    bool IsInitialized() const { return isInitialized; }
    bool IsSequential() const;   // each hotel opens the next one
    ProgressState& Progress();   // as it is saved; ask for it anew each time
    velmora::LevelJustCompleted& LevelJustCompleted() { return levelJustCompleted; }

    // Where the player stands
    LevelId CurrentLevelId();   // the next level to play
    LocationInfoRef CurrentLocation() { return currentLocation; }
    int FailCount();                               // of the level
    int WinCount() { return Progress().winCount; }   // in a row
    bool IsOnLastLocation() { return !IsNextLocationReady(); }
    bool IsOnRateUsLevel();
    bool IsCycledLevel(LevelId level);
    bool IsCurrentChapterCycled() { return IsCycledLevel(CurrentLevelId()); }

    // What has been reached
    bool IsLevelReached(LevelId level);
    bool IsLocationVisited(int region, int location);
    bool IsLocationReady(int region, int location);
    bool IsNextLocationReady() { return IsNextLocationReady(CurrentLevelId()); }
    bool IsNextLocationReady(LevelId level);
    int OpenHotelsCount();
    int MaxRegionIndex();
    int GetMaxLocationIndex(int region);                           // -1: none
    int GetLocationLevel(int region, int location);                // -1: not visited
    LevelId GetCurrentLocationLevelId(int region, int location);   // location -1: the region's last
    LevelId LastLocationLevelId() { return GetCurrentLocationLevelId(MaxRegionIndex(), -1); }
    std::string LastLocationName();
    LocationInfoRef LastVisitedLocationInfo();
    LocationInfoRef LastReadyLocationInfo();
    Upgrades* GetUpgrades(int region, int location);   // none before the location is visited

    // What changes it
    void CompleteLevel(bool isLinearLevel);   // a super-hard level is won without moving on
    void LoseLevel();
    void SetCurrentLocation(int region, int location, bool force = false, bool silent = false);
    void SetCurrentLocation(const LocationInfo& location, bool force = false);
    void InitLocationProgressData(std::string_view locationName);
    void UpgradeAllToMax(int region, int location);   // of a hotel that has been visited
    void CompleteHotel(int region, int location);     // its story and all upgrades; who has been further stays there
    void BonusSetLevel(LevelId level);                // a jump that was given as a reward
    void DebugSetLevel(LevelId level);
    void ResetProgress();

    // The facade's: the first time that the branch is played, and after each load of the save
    void Init();
    void PostLoad();

private:
    HotelLocationInfosProvider& Hotels();
    RegionState* FindRegion(int region);
    LocationState* FindLocation(int region, int location);   // location -1: the region's last
    bool CanEnter(int region, int location, bool force, bool silent);
    void MakeCurrent(LocationInfoRef location);
    void DropEmptyRegions();
    void SetLevel(LevelId level);

    // Everything that leads to a level has a record of its own. Nothing else adds any.
    void AddLevel(LevelId level);
    void AddLocationsOfRegion(LevelId level);
    void AddRegion(int region, LevelId level);
    void InitCoins(LevelId level);
    void AddLocation(int region, int location);
    void MakePreviousHotelsCompleted();

    const HotelBranch& branch;
    ExternalBranchHotelSaveProvider tickets;
    bool isLocked = false;
    bool isInitialized = false;
    LocationInfoRef currentLocation;
    bool isGuest = false;   // in a hotel that is not the player's yet, because his own can't be shown
    velmora::LevelJustCompleted levelJustCompleted;

    IStateProvider& state = Inject();
    TimeController& time = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
    Lazy<HotelActualCoinProvider> coins = Inject();
    Lazy<LivesController> lives = Inject();
};

}
