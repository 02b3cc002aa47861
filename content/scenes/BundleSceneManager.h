#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class HotelLocationInfosFacade;
class IProgressControllerFacade;
class ISceneLoader;

/// Opens hotels, and remembers when the player came to another one than was asked for.
class BundleSceneManager : public Object {
public:
    Task<> LoadCurrentHotel();
    Task<> LoadHotelScene(int regionNum, int locationNum);
    Task<> LoadHotelScene(std::string locationName) { return Load(std::move(locationName), ""); }
    /// In place of the one that was asked for, whose content is missing.
    Task<> LoadHotelSceneInsteadOf(std::string actualHotel, std::string locationName) {
        return Load(std::move(locationName), std::move(actualHotel));
    }

    /// The hotel that was asked for when the player came to another one, until the player has been told.
    std::string ActualHotel;

private:
    Task<> Load(std::string locationName, std::string actualHotel);

    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
