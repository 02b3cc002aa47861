#pragma once
#include "engine/object/Inject.h"
#include "engine/record/Opt.h"
#include "state/configs/IConfigProvider.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class IPhaseController;
class ProgressControllerFacade;
class SuperHardEnableProvider;

namespace state::progress {
struct ProgressState;
}

/// Hotels that lie together. A location's place in the list is its number.
struct RegionInfo {
    int RegionIndex = 0;
    std::vector<std::string> Locations;
};

/// The hotels of one branch, and what each of their levels is. Those whose start is still to come are hidden:
/// they are known by name, but no level leads there.
class HotelLocationInfosProvider {
public:
    static constexpr int LastRegion = 999;   // those beyond belong to events

    HotelLocationInfosProvider(std::string_view branch, const std::vector<LocationMainInfo>& list, const LocationInfos& infos);

    std::string_view Id() const { return id; }
    /// Shows what has begun, and where the player is already.
    void Init(const state::progress::ProgressState& progress, DateTime now);
    void ShowReachedLocations(const state::progress::ProgressState& progress);
    void OnLocationBecameAvailable(std::string_view name);

    // Hotels
    const LocationInfos& GetAllInfos() const { return infos; }
    /// With additional ones it is also found by the name of a variant.
    LocationInfoRef GetLocationInfo(std::string_view name, bool includeAdditional = false) const;
    LocationInfoRef GetLocationInfo(LevelId level, bool silent = false) const;
    LocationInfoRef GetLocationInfo(int region, int location, bool silent = false) const {
        return GetLocationInfo({region, location, 0}, silent);
    }

    const OrderedMap<std::string, LocationMainInfo>& GetLocationsMainInfos() const { return visible; }
    const OrderedMap<std::string, LocationMainInfo>& GetHiddenLocationsMainInfos() const { return hidden; }
    OrderedMap<std::string, LocationMainInfo> GetAllMainInfos(bool includeAdditional) const;
    const LocationMainInfo* GetLocationMainInfo(std::string_view name, bool includeAdditional = false) const;
    const LocationMainInfo* GetLocationMainInfo(int region, int location) const;

    /// The scene of a hotel; for a name that is none, the name itself.
    std::string GetLocationName(std::string_view name) const;
    std::string GetLocationName(LevelId level) const;
    std::string GetLocationNameTermOrDefault(LevelId level) const;

    /// With which a player comes there; those of the region when the hotel itself is not known.
    int GetInitialCoins(LevelId level) const;

    // Their order
    const OrderedMap<int, RegionInfo>& GetRegions() const { return regions; }
    int GetMaxLocationNum(int region) const;   // -1: none
    bool CheckLocationExists(int region, int location) const;
    bool IsInitialLocation(int region, int location) const;
    bool IsLastLocation(LevelId level) const { return !TryGetNextLocationNum(level); }
    Opt<LevelId> TryGetNextLocationNum(LevelId level) const;
    Opt<LevelId> TryGetPrevLocationNum(LevelId level) const;
    /// Where the story of the last hotel ends.
    LevelId GetMaxProgress() const;
    int GlobalLocation(LevelId level) const;   // counted through all regions

    // Their levels
    LocationBalanceInfo::ChapterPlace GetChapterPlace(LevelId level) const;
    const ChapterInfo* FindChapterInfo(LevelId level) const;
    /// What is played at this level: once perhaps a super-hard one. After the story the last chapter is played again and again.
    const LevelInfo* FindAppropriateLevelInfo(LevelId level) const;
    const CashData* GetLevelWinReward(LevelId level, const LevelInfo& played) const;   // null: none

private:
    const LevelInfo* FindSuperHardLevelInfo(const LocationBalanceInfo& balance, LevelId level) const;
    const LevelInfo* GetPhaseLevelInfo(const LocationBalanceInfo& balance, LevelId level) const;
    bool IsReached(const LocationMainInfo& main, const state::progress::ProgressState& progress) const;

    std::string id;
    const LocationInfos& infos;
    OrderedMap<std::string, LocationMainInfo> visible, hidden;
    OrderedMap<int, RegionInfo> regions;
    Lazy<IPhaseController> phases = Inject();
    Lazy<SuperHardEnableProvider> superHard = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
};

}
