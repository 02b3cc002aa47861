#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "state/progress/HotelLocationInfosProvider.h"

namespace velmora {

class ProgressControllerFacade;
struct LocationBecameAvailable;

/// The hotels of all branches. It can be made once the configuration and the player's state have loaded.
class HotelLocationInfosFacade : public Object {
public:
    HotelLocationInfosFacade();

    /// Of the branch that is being played.
    HotelLocationInfosProvider& LocationInfosProvider();
    /// Null and an error in the log for a branch that does not exist.
    HotelLocationInfosProvider* operator[](std::string_view branch);
    /// Null, and an error in the log that begins with the prefix, for a hotel that the branch does not have.
    LocationInfoRef GetLocationInfo(std::string_view branch, std::string_view hotel, std::string_view errorPrefix = "");
    std::vector<HotelLocationInfosProvider>& AllProviders() { return providers; }

private:
    void OnLocationBecameAvailable(const LocationBecameAvailable& event);

    ProgressControllerFacade& progress = Inject();
    std::vector<HotelLocationInfosProvider> providers;
};

}
