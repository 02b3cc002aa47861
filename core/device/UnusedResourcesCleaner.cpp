/*
 * Cleans memory after a number of ended levels that grows with the device's memory, after a hotel
 * is unloaded, and when the system reports low memory. All three ways end in CleanMemory, which
 * restarts the count.
 */
#include "core/device/UnusedResourcesCleaner.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/Input.h"

namespace velmora {

static const Installer unusedResourcesCleanerInstaller("UnusedResourcesCleanerInstaller",
                                                       [](Container& c) { c.Single<UnusedResourcesCleaner>(); });

/// The last row of which a device has more megabytes counts; below all of them, each level cleans.
static constexpr struct { int memory, levels; } frequencies[] = {{1000, 2}, {2000, 5}, {4000, 15}, {8000, 40}};

// Needs the rows in ascending order. 4000 MB is not more than 4000 and gives 5; 4096 gives 15, and
// 900 gives 0.
static int LevelsBetweenCleaning(int megabytes) {
    int levels = 0;
    for (const auto& row : frequencies)
        if (row.memory < megabytes) levels = row.levels;
    return levels;
}

// Only this constructor listens for low memory; the one that is given a size does without Input.
UnusedResourcesCleaner::UnusedResourcesCleaner() : UnusedResourcesCleaner(SystemMemoryMegabytes()) {
    Input& system = Inject();
    Listen<&UnusedResourcesCleaner::CleanMemory>(system.OnLowMemory);
}

UnusedResourcesCleaner::UnusedResourcesCleaner(int megabytes) : maxLevelsBetweenCleaning(LevelsBetweenCleaning(megabytes)) {
    Listen<Level_Complete, &UnusedResourcesCleaner::OnLevelEnd>();
    Listen<UnloadingHotelComplete, &UnusedResourcesCleaner::CleanMemory>();
}

void UnusedResourcesCleaner::OnLevelEnd() {
    // With a maximum of 5 the fifth level cleans; with 0 the first does, as 1 >= 0.
    if (++endedLevelsCount >= maxLevelsBetweenCleaning) CleanMemory();
}

void UnusedResourcesCleaner::CleanMemory() {
    endedLevelsCount = 0;
    OnCleanMemory();
}

}
