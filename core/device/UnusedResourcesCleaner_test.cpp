/*
 * Checks how often a cleaner fires OnCleanMemory for a given number of megabytes, and which keys a
 * cache keeps from one round to the next, with levels and hotel exits played by firing their
 * events through EventManager.
 */
#include "core/device/UnusedResourcesCleaner.h"
#include "core/EventManager.h"
#include "core/events/LevelEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/draw/Cache.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {
struct Counter : Object {
    explicit Counter(UnusedResourcesCleaner& cleaner) { Listen<&Counter::OnClean>(cleaner.OnCleanMemory); }
    void OnClean() { ++count; }
    int count = 0;
};
}

TEST(UnusedResources, AreGivenBackMoreOftenWhereMemoryIsSmall) {
    struct {
        int megabytes, cleanings;   // in ten levels
    } devices[] = {{500, 10}, {1000, 10}, {1001, 5}, {2000, 5}, {3000, 2}, {6000, 0}};
    for (auto [megabytes, cleanings] : devices) {
        UnusedResourcesCleaner cleaner(megabytes);
        Counter counter(cleaner);
        for (int level = 0; level < 10; ++level) EventManager::Fire(Level_Complete());
        EXPECT_EQ(counter.count, cleanings) << megabytes;
        // Leaving a hotel cleans wherever the level count stands: the device with 6000 has 0
        // cleanings before this and 1 after.
        EventManager::Fire(UnloadingHotelComplete());
        EXPECT_EQ(counter.count, cleanings + 1);
    }
}

TEST(UnusedResources, AreThoseThatWereNotWantedInThisRound) {
    Cache<int> cache(10);
    for (const char* key : {"hall", "room", "lift"}) cache.Keep(key, 1);
    cache.ForgetUnwanted();
    EXPECT_EQ(cache.Used(), 3u) << "all are new";
    cache.Find("room");
    cache.Keep("door", 1);
    // Since the last call "hall" and "lift" were neither kept nor found, so two of the four keys
    // go.
    cache.ForgetUnwanted();
    EXPECT_EQ(cache.Used(), 2u);
    EXPECT_TRUE(cache.Find("room") && cache.Find("door"));
}
