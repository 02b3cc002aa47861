/*
 * Loads the locations of a list and gives each the details that its content may lack.
 * LoadAllLocation makes a task per entry, each of which gets a data set from the network or the
 * game, completes it from the list and hands out the location inside it. A failed entry yields
 * null and is left out of the result.
 */
#include "state/configs/LocationInfosLoader.h"
#include "engine/Log.h"
#include "state/configs/ContentDownloadController.h"
#include "state/configs/JsonConfigParser.h"
#include "state/configs/LocationDataSet.h"

namespace velmora {

Task<LocationInfos> LocationInfosLoader::LoadAllLocation(std::vector<LocationMainInfo> list) {
    std::vector<Task<std::shared_ptr<LocationInfo>>> loads;
    // All tasks are made before the first is awaited, so that the loads can overlap. They are then
    // awaited in list order, which keeps index i valid for both.
    for (const LocationMainInfo& main : list) loads.push_back(LoadLocationInfo(main));
    LocationInfos infos;
    for (std::size_t i = 0; i < list.size(); ++i)
        if (std::shared_ptr<LocationInfo> info = co_await loads[i]) infos[list[i].LocationName] = info;
    co_return infos;
}

/// The last level of the story: where the last chapter ends that does not begin anew.
static LevelId LastProgressLevel(const LocationInfo& info) {
    // Only the first balance variant counts. Chapters ending at 10 and 20 and a cycled one ending
    // at 30 give 20; without a balance or a plain chapter it is 0.
    int last = 0;
    if (!info.BalanceDictionary.IsEmpty())
        for (const ChapterInfo& chapter : info.BalanceDictionary.begin()->value.Chapters)
            if (!chapter.IsCycled) last = std::max(last, chapter.EndLevel());
    return {info.Main.RegionIndex, info.Main.LocationIndex, last};
}

/// Content that only tells the levels takes the rest from the list.
static void TryMigrationLocationInfo(LocationInfo& info, const LocationMainInfo& main) {
    // Content that has all three is left as it is; if one is missing, all three are replaced.
    if (!info.Name.empty() && !info.Main.LocationName.empty() && info.lastProgressLevel != LevelId::Start) return;
    // Must come before LastProgressLevel, which reads the region and location index from
    // info.Main.
    info.Main = main;
    info.Name = main.LocationName;
    info.lastProgressLevel = LastProgressLevel(info);
}

Task<std::shared_ptr<LocationInfo>> LocationInfosLoader::LoadLocationInfo(LocationMainInfo main) {
    DataSetRef dataSet = co_await LoadDataSet(main);
    if (!dataSet) {
        Log::Error("[LocationInfosProvider] location {0} not found", main.LocationName);
        co_return nullptr;
    }
    // The cast holds because LoadDataSet asks for this one type on both of its ways.
    LocationInfo& info = static_cast<LocationDataSet&>(*dataSet).locationInfo;
    TryMigrationLocationInfo(info, main);
    // The pointer leads to the member but shares ownership of the whole data set, which therefore
    // lives as long as the location is used.
    co_return std::shared_ptr<LocationInfo>(dataSet, &info);
}

/// From the network when the list says so, else or failing that from the game's own content.
Task<DataSetRef> LocationInfosLoader::LoadDataSet(LocationMainInfo main) {
    constexpr const DataSetType& type = dataSetType<LocationDataSet>;
    if (!main.RemoteURL.empty())
        if (std::optional<std::string> json = co_await content.DownloadJsonAsync(main.RemoteURL))
            if (DataSetRef newer = co_await jsonConfigParser.TryParseConfigDataSet(*json, type, {{.Link = main.RemoteURL}}))
                co_return newer;
    LoadedConfig inGame = co_await content.LoadConfig({{.Link = main.ConfigPath}}, type);
    if (!inGame.dataSet) Log::Error("[LocationInfosProvider] LoadLocationInfo error: {0}", inGame.errorMsg);
    co_return inGame.dataSet;
}

}
