#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/time/DateTime.h"
#include <map>

namespace velmora {

class HotelLocationInfosFacade;
class Ticker;
class TimeController;

/// Opens the hotels whose day has come while the game runs.
class LocationScheduleController : public Object {
public:
    LocationScheduleController();

private:
    void Initialize();
    /// One in each second, the earliest first.
    void TryAddLocation();

    std::multimap<DateTime, std::string> hiddenLocationsList;
    HotelLocationInfosFacade& locationInfosProvider = Inject();
    Ticker& ticker = Inject();
    TimeController& time = Inject();
};

}
