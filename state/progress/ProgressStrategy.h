#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/progress/ExternalBranchHotelSaveProvider.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/IProgressStrategy.h"

namespace velmora {

class HotelActualCoinProvider;
class HotelLocationInfosFacade;
class HotelLocationInfosProvider;
class IStateProvider;
class LivesController;
class TimeController;

/// Keeps the progress of one branch in the player's state. In "Core" each hotel opens the next one, elsewhere each has a ticket.
class ProgressStrategy : public Object, public IProgressStrategy {
public:
    explicit ProgressStrategy(const HotelBranch& branch) : branch(branch), tickets(branch) {}

    std::string_view Id() const override { return branch.id; }
    bool IsLocked() const override { return isLocked; }
    void SetUnlockState(bool unlock) override { isLocked = !unlock; }
    bool IsInitialized() const { return isInitialized; }
    bool IsSequential() const override;
    ProgressState& Progress() override;
    velmora::LevelJustCompleted& LevelJustCompleted() override { return levelJustCompleted; }

    LevelId CurrentLevelId() override;
    LocationInfoRef CurrentLocation() override { return currentLocation; }
    int FailCount() override;
    int WinCount() override { return Progress().winCount; }
    bool IsOnLastLocation() override { return !IsNextLocationReady(); }
    bool IsOnRateUsLevel() override;
    bool IsCycledLevel(LevelId level) override;
    bool IsCurrentChapterCycled() override { return IsCycledLevel(CurrentLevelId()); }
    bool IsLevelsEndedInChapter() override;

    bool IsLevelReached(LevelId level) override;
    bool IsLocationVisited(int region, int location) override;
    bool IsLocationReady(int region, int location) override;
    bool IsNextLocationReady() override { return IsNextLocationReady(CurrentLevelId()); }
    bool IsNextLocationReady(LevelId level) override;
    bool IsLocationFromLastRegionReached(std::string_view name) override;
    int OpenHotelsCount() override;
    int MaxRegionIndex() override;
    int GetMaxLocationIndex(int region) override;
    int GetLocationLevel(int region, int location) override;
    LevelId GetCurrentLocationLevelId(int region, int location) override;
    LevelId LastLocationLevelId() override { return GetCurrentLocationLevelId(MaxRegionIndex(), -1); }
    std::string LastLocationName() override;
    LocationInfoRef LastVisitedLocationInfo() override;
    LocationInfoRef LastReadyLocationInfo() override;
    Upgrades* GetUpgrades(int region, int location) override;

    void CompleteLevel(bool isLinearLevel) override;
    void LoseLevel() override;
    void SetCurrentLocation(int region, int location, bool force, bool silent) override;
    void SetCurrentLocation(const LocationInfo& location, bool force) override;
    void InitLocationProgressData(std::string_view locationName) override;
    void UpgradeAllToMax(int region, int location) override;
    void CompleteHotel(int region, int location) override;
    void BonusSetLevel(LevelId level) override;
    void DebugSetLevel(LevelId level) override;
    void ResetProgress() override;

    void Init() override;
    void PostLoad() override;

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
