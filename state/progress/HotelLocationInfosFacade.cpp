/*
 * Holds one provider per hotel branch and hands each question to the one whose id matches. The
 * constructor fills them from the branch's list and descriptions and shows at once what has begun
 * or been reached. After that, LocationBecameAvailable opens further hotels.
 */
#include "state/progress/HotelLocationInfosFacade.h"
#include "core/events/ProgressEvents.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {

bool HotelsId::IsHotelId(std::string_view id) {
    if (FindHotelBranch(id)) return true;
    Log::Error("ID '{0}' is not a valid hotel ID.", id);
    return false;
}

HotelLocationInfosFacade::HotelLocationInfosFacade() {
    // Static because a provider keeps a reference to its descriptions, so the empty set must
    // outlive this constructor.
    static const LocationInfos none;
    IConfigProvider& configs = Inject();
    TimeController& time = Inject();
    for (const HotelBranch& branch : HotelBranches()) {
        const LocationInfos* infos = configs.LocationInfoDict().Find(branch.id);
        providers.emplace_back(branch.id, branch.hotels().locationsMainDataList, infos ? *infos : none);
        providers.back().Init(progress[branch.id]->Progress(), time.DateTimeNowUtc());
    }
    Listen<&HotelLocationInfosFacade::OnLocationBecameAvailable>();
}

// The current branch must be one of HotelBranches(), since the pointer found is dereferenced
// directly.
HotelLocationInfosProvider& HotelLocationInfosFacade::LocationInfosProvider() { return *(*this)[progress.CurrentProgress().Id()]; }

HotelLocationInfosProvider* HotelLocationInfosFacade::operator[](std::string_view branch) {
    for (HotelLocationInfosProvider& provider : providers)
        if (provider.Id() == branch) return &provider;
    Log::Error("LocationInfosProvider with id '{0}' not found.", branch);
    return nullptr;
}

// An empty prefix keeps a missing hotel out of the log. An unknown branch is logged by operator[]
// in any case, and once more here if there is a prefix.
LocationInfoRef HotelLocationInfosFacade::GetLocationInfo(std::string_view branch, std::string_view hotel, std::string_view errorPrefix) {
    HotelLocationInfosProvider* provider = (*this)[branch];
    LocationInfoRef info = provider ? provider->GetLocationInfo(hotel) : nullptr;
    if (info || errorPrefix.empty()) return info;
    if (provider) Log::Error("{0}. Location not found: '{1}'", errorPrefix, hotel);
    else Log::Error("{0}. BranchLocationsInfo not found: '{1}'", errorPrefix, branch);
    return nullptr;
}

void HotelLocationInfosFacade::OnLocationBecameAvailable(const LocationBecameAvailable& event) {
    // The event carries no branch, so each provider is asked; one that has no hidden hotel of that
    // name ignores it.
    for (HotelLocationInfosProvider& provider : providers) provider.OnLocationBecameAvailable(event.LocationName);
}

}
