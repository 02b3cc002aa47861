#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include <string>

namespace velmora {

class HotelLocationInfosFacade;
class IProgressControllerFacade;
class ISceneLoader;

/// Opens the scenes of hotels, and remembers when the player came to another one than was asked for.
class BundleSceneManager : public Object {
public:
    Task<> LoadCurrentHotel();
    Task<> LoadHotelScene(std::string locationName);
    Task<> LoadHotelScene(int regionNum, int locationNum);
    /// In place of another one, whose content is missing.
    Task<> LoadHotelSceneInsteadOf(std::string actualHotel, std::string locationName);

    bool NotActualHotel = false;         // the last one was opened in place of another
    std::string ActualHotel;             // which was asked for
    bool NotActualHotelShowed = false;   // the player has been told
    bool BundleHotelSceneFailed = false;

private:
    Task<> Load(std::string locationName);

    Lazy<ISceneLoader> sceneLoader = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
