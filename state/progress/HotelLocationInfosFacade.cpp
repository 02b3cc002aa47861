#include "state/progress/HotelLocationInfosFacade.h"
#include "core/events/ProgressEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/progress/HotelsId.h"
#include "state/progress/IProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

bool HotelsId::IsHotelId(std::string_view id) {
    if (std::find(std::begin(AllBranches), std::end(AllBranches), id) != std::end(AllBranches)) return true;
    Log::Error("ID '{0}' is not a valid hotel ID.", id);
    return false;
}

bool HotelsId::IsDefaultBalance(std::string_view id) { return id.find_first_not_of(" \t\r\n") == id.npos || id == DefaultBalanceId; }

bool HotelsId::IsValidHotelStatus(std::string_view status) { return status == AnyHotelStatus || status == CurrentHotelStatus; }

HotelLocationInfosFacade::HotelLocationInfosFacade() {
    AddBranch<LocationsListDataSet>();
    AddBranch<BonusLocationsListDataSet>();
    AddBranch<AlternativeLocationsListDataSet>();
    AddBranch<RenovationLocationsListDataSet>();
    Listen<&HotelLocationInfosFacade::OnLocationBecameAvailable>();
}

template <class List> void HotelLocationInfosFacade::AddBranch() {
    static const LocationInfos none;
    ApplicationConfig<List>& config = Inject();
    IConfigProvider& configs = Inject();
    TimeController& time = Inject();
    const List& list = config.DataSet();
    const LocationInfos* infos = configs.LocationInfoDict().Find(list.Id());
    providers.emplace_back(list.Id(), list.locationsMainDataList, infos ? *infos : none);
    providers.back().Init(progress[list.Id()]->Progress(), time.DateTimeNowUtc());
}

HotelLocationInfosProvider& HotelLocationInfosFacade::LocationInfosProvider() { return *(*this)[progress.CurrentProgress().Id()]; }

HotelLocationInfosProvider* HotelLocationInfosFacade::operator[](std::string_view branch) {
    for (HotelLocationInfosProvider& provider : providers)
        if (provider.Id() == branch) return &provider;
    Log::Error("LocationInfosProvider with id '{0}' not found.", branch);
    return nullptr;
}

LocationInfoRef HotelLocationInfosFacade::GetLocationInfo(std::string_view branch, std::string_view hotel, std::string_view errorPrefix) {
    HotelLocationInfosProvider* provider = (*this)[branch];
    LocationInfoRef info = provider ? provider->GetLocationInfo(hotel) : nullptr;
    if (info || errorPrefix.empty()) return info;
    if (provider) Log::Error("{0}. Location not found: '{1}'", errorPrefix, hotel);
    else Log::Error("{0}. BranchLocationsInfo not found: '{1}'", errorPrefix, branch);
    return nullptr;
}

void HotelLocationInfosFacade::OnLocationBecameAvailable(const LocationBecameAvailable& event) {
    for (HotelLocationInfosProvider& provider : providers) provider.OnLocationBecameAvailable(event.LocationName);
}

}
