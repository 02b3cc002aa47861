/*
 * Turns a request for a hotel, by progress, by numbers or by name, into one scene load. All ways
 * end in Load, which also sets ActualHotel; an ordinary load empties it.
 */
#include "content/scenes/BundleSceneManager.h"
#include "core/ISceneLoader.h"
#include "engine/Log.h"
#include "meta/progression/IProgressControllerFacade.h"
#include "state/progress/HotelLocationInfosFacade.h"

namespace velmora {

Task<> BundleSceneManager::LoadCurrentHotel() { return LoadHotelScene(progress->CurrentProgress().CurrentLocation()->Name); }

Task<> BundleSceneManager::LoadHotelScene(int regionNum, int locationNum) {
    LocationInfoRef location = hotels->LocationInfosProvider().GetLocationInfo(regionNum, locationNum, true);
    // This is no coroutine, so the exception comes at the call itself, not when the task is
    // awaited.
    if (!location) throw std::runtime_error(Format("Location info not found: {0}-{1}", regionNum, locationNum));
    return LoadHotelScene(location->Name);
}

Task<> BundleSceneManager::Load(std::string locationName, std::string actualHotel) {
    ActualHotel = std::move(actualHotel);
    return sceneLoader->LoadScene(hotels->LocationInfosProvider().GetLocationName(locationName));
}

}
