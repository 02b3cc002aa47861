#include "state/progress/LocationDataProvider.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include <algorithm>

namespace velmora {

std::string LocationDataProvider::GetCurrentLocationName() {
    LocationInfoRef current = progress.CurrentProgress().CurrentLocation();
    return current ? current->Name : "";
}

bool LocationDataProvider::IsLocationAvailable(std::string_view location, std::string_view branch) {
    if (location.empty() || !HotelsId::IsHotelId(branch)) return false;
    const LocationMainInfo* main = hotels[branch]->GetLocationMainInfo(location);
    return main && progress[branch]->IsLocationReady(main->RegionIndex, main->LocationIndex);
}

std::string LocationDataProvider::TryGetLocationProgressBranch(std::string_view location) {
    if (location.empty()) return "";
    if (location == GetCurrentLocationName()) return GetCurrentProgressBranch();
    for (std::string_view branch : HotelsId::AllBranches)
        if (hotels[branch]->GetLocationInfo(location)) return std::string(branch);
    return "";
}

LocationInfoRef LocationDataProvider::TryGetLocationInfo(std::string_view location, std::string_view branch) {
    return HotelsId::IsHotelId(branch) ? hotels[branch]->GetLocationInfo(location) : nullptr;
}

std::string LocationDataProvider::GetNeighbour(std::string_view location, std::string_view branch, int step) {
    std::vector<std::string> names = GetAllHotelNames(branch);
    int index = int(std::ranges::find(names, location) - names.begin());
    bool exists = index < int(names.size()) && index + step >= 0 && index + step < int(names.size());
    return exists ? names[index + step] : "";
}

std::vector<std::string> LocationDataProvider::GetAllHotelNames(std::string_view branch) {
    if (!HotelsId::IsHotelId(branch)) return {};
    std::vector<LocationInfoRef> infos;
    for (const auto& [name, info] : hotels[branch]->GetAllInfos()) infos.push_back(info);
    std::ranges::sort(infos, {}, [](const LocationInfoRef& info) { return std::pair(info->Main.RegionIndex, info->Main.LocationIndex); });
    std::vector<std::string> names;
    for (const LocationInfoRef& info : infos) names.push_back(info->Name);
    return names;
}

}
