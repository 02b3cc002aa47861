/*
 * Announces hidden hotels when their start time comes. Once progress is initialized they are
 * queued by start time, and a tick each second compares the head of the queue with the current UTC
 * time.
 */
#include "state/progress/LocationScheduleController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "state/progress/HotelLocationInfosFacade.h"

namespace velmora {

static const Installer locationScheduleInstaller("LocationScheduleInstaller", [](Container& c) { c.Single<LocationScheduleController>(); });

LocationScheduleController::LocationScheduleController() { Listen<OnProgressInit, &LocationScheduleController::Initialize>(); }

void LocationScheduleController::Initialize() {
    hiddenLocationsList.clear();
    for (const auto& [name, main] : locationInfosProvider.LocationInfosProvider().GetHiddenLocationsMainInfos())
        hiddenLocationsList.emplace(main.StartDateTimeUTC, name);
    if (!hiddenLocationsList.empty()) Listen<&LocationScheduleController::TryAddLocation>(ticker.OnOneSecondTickUnscaled);
}

void LocationScheduleController::TryAddLocation() {
    // The queue is sorted by time, so if its first entry is still ahead, the others are too.
    if (hiddenLocationsList.empty() || hiddenLocationsList.begin()->first > time.DateTimeNowUtc()) return;
    // Taken out before the event, so a hotel is announced once. Two hotels with the same start
    // time go out on successive ticks.
    const std::string name = hiddenLocationsList.extract(hiddenLocationsList.begin()).mapped();
    EventManager::Fire(LocationBecameAvailable{name});
}

}
