/*
 * Answers what the hotels of one branch are, how they follow each other and which level is played
 * at a given place. Every listed hotel starts in hidden and moves to visible and regions when it
 * opens, so lookups by number see open hotels only, while descriptions in infos can be found by
 * name at any time. Level queries go from number to name to description, and then into the balance
 * in use. Init has to run before lookups by number find anything.
 */
#include "state/progress/HotelLocationInfosProvider.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "messages/LocationState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/PhaseController.h"
#include "state/progress/SuperHardLevelController.h"

namespace velmora {

static constexpr const char* NotExistHotelTerm = "Clans/ClanCreation/Title/NoHotel";

HotelLocationInfosProvider::HotelLocationInfosProvider(std::string_view branch, const std::vector<LocationMainInfo>& list,
                                                       const LocationInfos& infos)
    : id(branch), infos(infos) {
    // A name that is listed twice keeps its last entry.
    for (const LocationMainInfo& main : list) hidden[main.LocationName] = main;
}

void HotelLocationInfosProvider::Init(const state::progress::ProgressState& progress, DateTime now) {
    // Loops over a copy, because opening a hotel removes it from hidden.
    const auto waiting = hidden;
    for (const auto& [name, main] : waiting)
        if (main.StartDateTimeUTC <= now || IsReached(main, progress)) OnLocationBecameAvailable(name);
}

// With the earliest possible time as now, a later start does not count as begun, so being reached
// decides.
void HotelLocationInfosProvider::ShowReachedLocations(const state::progress::ProgressState& progress) { Init(progress, DateTime::Min); }

bool HotelLocationInfosProvider::IsReached(const LocationMainInfo& main, const state::progress::ProgressState& progress) const {
    const auto* region = progress.regionsMap.Find(main.RegionIndex);
    // The saved list's length tells how far the player came: two saved locations mean that numbers
    // 0 and 1 are reached.
    return region && main.LocationIndex < int(region->locations.size());
}

// A second call for the same name does nothing, as the name is no longer hidden. Names are
// appended in the order of opening, while the counts below take a list of n names to mean numbers
// 0 to n - 1.
void HotelLocationInfosProvider::OnLocationBecameAvailable(std::string_view name) {
    const LocationMainInfo* main = hidden.Find(name);
    if (!main) return;
    RegionInfo& region = regions[main->RegionIndex];
    region.RegionIndex = main->RegionIndex;
    region.Locations.emplace_back(name);
    // The description must be copied before the removal, since main points into hidden.
    visible[region.Locations.back()] = *main;
    hidden.Remove(region.Locations.back());
}

/// The name and the description that a variant belongs to.
static const LocationMainInfo* FindVariant(const LocationInfo& info, std::string_view name) {
    // The first entry is passed over. If the name is the hotel's own, the next entry is returned,
    // otherwise the one whose LocationName matches.
    const auto& variants = info.LocationMainInfoDictionaryVariants;
    for (auto variant = variants.begin(); variant != variants.end(); ++variant)
        if (variant != variants.begin() && (info.Name == name || variant->value.LocationName == name)) return &variant->value;
    return nullptr;
}

LocationInfoRef HotelLocationInfosProvider::GetLocationInfo(std::string_view name, bool includeAdditional) const {
    // Does not look at visible, so a hotel that has not opened yet is found too.
    if (const auto* info = infos.Find(name)) return *info;
    if (includeAdditional)
        for (const auto& [root, info] : infos)
            if (FindVariant(*info, name)) return info;
    return nullptr;
}

LocationInfoRef HotelLocationInfosProvider::GetLocationInfo(LevelId level, bool silent) const {
    // A visible hotel without a description gives null here with nothing logged; the error below
    // is for numbers at which no open hotel lies.
    if (const LocationMainInfo* main = GetLocationMainInfo(level.region, level.location)) return GetLocationInfo(main->LocationName);
    if (!silent && level.region <= LastRegion) Log::Error("Not found MainLocationInfo: {0}", level.ToString());
    return nullptr;
}

OrderedMap<std::string, LocationMainInfo> HotelLocationInfosProvider::GetAllMainInfos(bool includeAdditional) const {
    // Starts from a copy of the open hotels, and names already in it keep their entry. The
    // variants come from infos, so those of hotels still hidden are added as well.
    OrderedMap<std::string, LocationMainInfo> all = visible;
    if (includeAdditional)
        for (const auto& [root, info] : infos)
            for (const auto& [name, main] : info->LocationMainInfoDictionaryVariants)
                if (!all.Has(name)) all[name] = main;
    return all;
}

const LocationMainInfo* HotelLocationInfosProvider::GetLocationMainInfo(std::string_view name, bool includeAdditional) const {
    if (const LocationMainInfo* main = visible.Find(name)) return main;
    if (includeAdditional)
        for (const auto& [root, info] : infos)
            if (const LocationMainInfo* main = FindVariant(*info, name)) return main;
    return nullptr;
}

const LocationMainInfo* HotelLocationInfosProvider::GetLocationMainInfo(int region, int location) const {
    for (const auto& [name, main] : visible)
        if (main.RegionIndex == region && main.LocationIndex == location) return &main;
    return nullptr;
}

std::string HotelLocationInfosProvider::GetLocationName(std::string_view name) const {
    LocationInfoRef info = GetLocationInfo(name);
    if (!info) return std::string(name);
    // A balance may name another scene; without one the hotel's own name serves as the scene.
    const std::string& scene = info->Balance().Main.SceneName;
    return scene.empty() ? info->Name : scene;
}

std::string HotelLocationInfosProvider::GetLocationName(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level, true);
    return info ? GetLocationName(info->Name) : "";
}

std::string HotelLocationInfosProvider::GetLocationNameTermOrDefault(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level, true);
    return info ? "Hotels/" + info->Name + "/Name" : NotExistHotelTerm;
}

int HotelLocationInfosProvider::GetInitialCoins(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level);
    // The fallback also serves a hotel that is open but has no description, so a region still
    // yields coins.
    return info ? info->Balance().Main.InitialCoins : GeneralConfigs::GetInitialCoins(level.region, id);
}

int HotelLocationInfosProvider::GetMaxLocationNum(int region) const {
    const RegionInfo* info = regions.Find(region);
    // Two hotels give 1. The -1 for an unknown region makes CheckLocationExists false for every
    // location there.
    return info ? int(info->Locations.size()) - 1 : -1;
}

bool HotelLocationInfosProvider::CheckLocationExists(int region, int location) const {
    return location >= 0 && location <= GetMaxLocationNum(region);
}

bool HotelLocationInfosProvider::IsInitialLocation(int region, int location) const {
    const LocationMainInfo* main = GetLocationMainInfo(region, location);
    return main && main->InitialLocation;
}

Opt<LevelId> HotelLocationInfosProvider::TryGetNextLocationNum(LevelId level) const {
    // With locations 0 and 1 in region 0, {0, 0} leads to {0, 1} and that to {1, 0}. Just the
    // directly following region is tried, so a gap in the region numbers ends the way.
    if (CheckLocationExists(level.region, level.location + 1)) return LevelId(level.region, level.location + 1, 0);
    if (CheckLocationExists(level.region + 1, 0)) return LevelId(level.region + 1, 0, 0);
    return {};
}

Opt<LevelId> HotelLocationInfosProvider::TryGetPrevLocationNum(LevelId level) const {
    if (CheckLocationExists(level.region, level.location - 1)) return LevelId(level.region, level.location - 1, 0);
    // Steps back to the last hotel of the region before; an unknown region gives -1 and thus no
    // result.
    if (int last = GetMaxLocationNum(level.region - 1); last >= 0) return LevelId(level.region - 1, last, 0);
    return {};
}

LevelId HotelLocationInfosProvider::GetMaxProgress() const {
    if (regions.IsEmpty()) return LevelId::Unknown;
    const RegionInfo& region = std::prev(regions.end())->value;
    // The lookup in visible needs no check, because a name enters Locations and visible together.
    return {region.RegionIndex, GetMaxLocationNum(region.RegionIndex), visible.Find(region.Locations.back())->ProgressLevelsCount};
}

int HotelLocationInfosProvider::GlobalLocation(LevelId level) const {
    int before = 0;
    for (const auto& [index, region] : regions)
        if (index < level.region) before += int(region.Locations.size());
    return before + level.location;
}

LocationBalanceInfo::ChapterPlace HotelLocationInfosProvider::GetChapterPlace(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level, true);
    return info ? info->Balance().FindChapter(level.level) : LocationBalanceInfo::ChapterPlace();
}

const ChapterInfo* HotelLocationInfosProvider::FindChapterInfo(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level, true);
    // The chapter found is used as an index, so a balance without chapters must be turned away
    // first.
    if (!info || info->Balance().Chapters.empty()) return nullptr;
    return &info->Balance().Chapters[info->Balance().FindChapter(level.level).chapter];
}

const LevelInfo* HotelLocationInfosProvider::FindAppropriateLevelInfo(LevelId level) const {
    LocationInfoRef info = GetLocationInfo(level);
    if (!info || level.level < 0) return nullptr;
    const LocationBalanceInfo& balance = info->Balance();
    // Asked before the level is mapped back into the last chapter, so a super-hard level is
    // matched by the number the player is really at.
    if (const LevelInfo* superHardLevel = FindSuperHardLevelInfo(balance, level)) return superHardLevel;
    if (level.level < balance.DefaultLevelsCount()) return GetPhaseLevelInfo(balance, level);
    if (balance.Chapters.empty()) return nullptr;
    // Past the listed levels, the place within the chapter is added to the last chapter's start.
    // If that chapter starts at 10 and level 27 is at place 2 in it, level 12 is played.
    level.level = balance.Chapters.back().StartLevel() + balance.FindChapter(level.level).level;
    return GetPhaseLevelInfo(balance, level);
}

const LevelInfo* HotelLocationInfosProvider::FindSuperHardLevelInfo(const LocationBalanceInfo& balance, LevelId level) const {
    // The first entry for this level decides. When it is switched off or already completed, null
    // sends the caller on to the ordinary level.
    for (const LevelInfo& info : balance.SuperHardLevels)
        if (info.GetLevelId().level == level.level)
            return superHard->IsEnabled() && !IsSuperHardLevelCompleted(*progress, level, id) ? &info : nullptr;
    return nullptr;
}

const LevelInfo* HotelLocationInfosProvider::GetPhaseLevelInfo(const LocationBalanceInfo& balance, LevelId level) const {
    // The first available phase that has a variant of this level wins, so the order of the phases
    // matters; without a variant the plain level is taken.
    for (const std::string& phase : phases->GetAvailablePhases(level))
        if (const LevelInfo* info = balance.FindLevel(level.level, phase)) return info;
    return balance.FindLevel(level.level);
}

const CashData* HotelLocationInfosProvider::GetLevelWinReward(LevelId level, const LevelInfo& played) const {
    const LocationInfoRef info = GetLocationInfo(level);
    // The level picks just the hotel; the reward is that of the level actually played, which may
    // be a repeated or a super-hard one.
    return info ? info->Balance().FindWinReward(played) : nullptr;
}

}
