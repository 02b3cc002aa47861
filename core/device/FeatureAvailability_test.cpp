/*
 * Tests the weak-device gate, its analytics event, the memory query and the remote allow and lock
 * lists, with Assets and Preferences in a temporary folder and a fake settings provider. Device
 * builds a container around one pair of configurations, and Decided drives Initialize to its end.
 * Memory and Feature start a question and keep the answer for the test to read. Testers' settings
 * are switched on by an environment variable, which belongs to the whole process and is therefore
 * unset again.
 */
#include "core/device/FeatureAvailability.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/device/DeviceInfo.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/device/RAMUtils.h"
#include "core/device/RamFeatureAvailabilityAnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "tests/AnalyticsRecorder.h"
#include <cstdlib>
#include <gtest/gtest.h>
#include <thread>

namespace velmora {

namespace {

struct Settings : Object, IRemoteSettingsProvider {
    explicit Settings(int priority = 0, std::map<std::string, std::string> values = {}) : priority(priority), values(std::move(values)) {}
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return priority; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
    // An unknown key gives an empty string, which ends a numbered list and stands for a missing
    // remote record.
    Task<std::string> GetStringAsync(std::string key) override { co_return values[key]; }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    int priority;
    std::map<std::string, std::string> values;
};

// Limits in megabytes: no device has 0 or less, and every device has less than the other, which
// still fits in an int.
constexpr int noDevice = 0, everyDevice = 2'000'000'000;

/// One with so many megabytes or less is weak.
struct Device {
    Device(std::string local, std::string remote, int minRam)
        : assets(FolderWith(WithLimit(std::move(local), minRam)), folder / "cache"),
          settings(0, {{"FeatureAvailabilityConfig", WithLimit(std::move(remote), minRam)}}) {
        container.Single(assets);
        container.Single(preferences);
        container.Single(settings).As<IRemoteSettingsProvider>();
        container.Single<FeatureAvailability>();
    }
    // Adds the limit behind the brace: {"enabled": false} with 0 becomes {"minRam": 0, "enabled":
    // false}. The object needs a field of its own to follow the comma. Text without a brace stays
    // as it is, so empty and unreadable records can be tested.
    static std::string WithLimit(std::string config, int minRam) {
        if (config.starts_with("{")) config.insert(1, Format("\"minRam\": {0}, ", minRam));
        return config;
    }
    std::string FolderWith(std::string_view config) {
        if (!config.empty()) WriteWhole(folder / "Configs/RamFeatureAvailabilityLocalConfig.json", config);
        return folder / "";
    }
    FeatureAvailability& Features() { return container.Get<FeatureAvailability>(); }
    FeatureAvailability& Decided() {
        for (Task<> deciding = Features().Initialize(); !deciding.IsDone(); Tasks::Update()) Background::WaitForAll();
        return Features();
    }

    // The order matters: the folder must exist before FolderWith writes into it, and the
    // container, declared last, is destroyed before the objects it was given.
    TemporaryFolder folder;
    Assets assets;
    Preferences preferences{folder / "preferences"};
    Settings settings;
    Container container;
};

struct Memory : Object {
    explicit Memory(std::function<int()> query) { Measure(std::move(query)); }
    Task<> Measure(std::function<int()> query) { megabytes = co_await RAMUtils::GetTotalMemoryCustomAsync(std::move(query)); }
    // Stays -1 while no answer has come, which no expectation accepts.
    int megabytes = -1;
};

struct Feature : Object {
    Task<> Ask(std::string name, std::string group, bool otherwise) {
        mayRun = group.empty() ? co_await checker.GetAvailabilityStatusAsync(name, otherwise)
                               : co_await checker.GetAvailabilityStatusAsync(name, group, otherwise);
    }
    FeatureAvailabilityChecker& checker = Inject();
    std::optional<bool> mayRun;
};

}

TEST(FeatureAvailability, SwitchesOffWhatAWeakDeviceCannotCarry) {
    LogRecorder log;
    struct Case {
        const char *local, *remote;
        int minRam;
        bool mayHavePets;
    };
    // In order: no record at all, enough memory, too little memory, a remote list that replaces
    // the local one, a remote text that can't be parsed, a gate switched off, and a refusal by
    // model where the limit rules out memory as the reason.
    for (Case c : {Case{"", "", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"]})", "", noDevice, true},
                   {R"({"disabledFeatures": ["Pets"]})", "", everyDevice, false},
                   {R"({"disabledFeatures": ["Pets"]})", R"({"disabledFeatures": ["Unions"]})", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"]})", "no record", everyDevice, false},
                   {R"({"disabledFeatures": ["Pets"], "enabled": false})", "", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"], "unsupportedDeviceModels": [""]})", "", noDevice, false}}) {
        Device device(c.local, c.remote, c.minRam);
        // Before the decision the feature is refused, even where it is allowed afterwards.
        EXPECT_FALSE(device.Features().IsFeatureAvailable("Pets"));
        EXPECT_EQ(device.Decided().IsFeatureAvailable("Pets"), c.mayHavePets) << c.local << c.remote << c.minRam;
    }
}

TEST(FeatureAvailability, IsToldOnceAndCanBeOverruledByTesters) {
    LogRecorder log;
    Device device(R"({"disabledFeatures": ["Pets"], "unsupportedDeviceModels": [""]})", "", everyDevice);
    AnalyticsRecorder told(device.container);
    device.container.Single<RamFeatureAvailabilityAnalyticsController>();
    // The controller must exist and listen before the events are fired.
    device.container.Get<RamFeatureAvailabilityAnalyticsController>();
    const FeatureAvailability& features = device.Decided();
    // Only the first load may be told, so Take has to find a single event.
    for (bool isFirst : {true, false}) EventManager::Fire(State_Loaded{.FirstLoad = isFirst});
    EXPECT_EQ(told.Take(),
              Format(R"(features_disabled_by_ram {"total_device_ram":{0},"min_ram_limit":{1}})", features.SystemRam(), everyDevice));

    // What a tester has chosen on this device counts in his game only.
    const char* ignoreModel = "RamFeaturesAvailabilityDebugger.IsCheckDeviceModelDisabledByDebug";
    for (const char* key : {"RamFeaturesAvailabilityDebugger.IsRamSystemDisabledByDebug", ignoreModel}) device.preferences.SetInt(key, 1);
    device.preferences.SetInt("RamFeaturesAvailabilityDebugger.MinRamOverride", 512);
    // The choices are stored, yet Get returns the defaults until the developer variable is set.
    EXPECT_FALSE(features.IsFeatureAvailable("Pets"));
    EXPECT_EQ(features.MinRamLimit(), everyDevice);
    setenv("VELMORA_DEVELOPER", "1", 1);
    EXPECT_TRUE(features.IsFeatureAvailable("Pets"));
    // The limit follows the override at once, without a new decision.
    EXPECT_EQ(features.MinRamLimit(), 512);
    device.preferences.SetInt(ignoreModel, 0);
    // Memory is still overruled, but the model counts again and is reason enough.
    EXPECT_FALSE(features.IsFeatureAvailable("Pets"));
    unsetenv("VELMORA_DEVELOPER");
}

TEST(RAMUtils, TakesTheWholeMemoryWhenTheSystemDoesNotSayWhatItGrants) {
    LogRecorder log;
    std::atomic<bool> isOver = false;
    const int all = SystemMemoryMegabytes();
    auto ask = [](std::function<int()> query, double seconds) {
        Memory memory(std::move(query));
        // At 0.06 seconds a frame the clock passes the time-out of 0.1 in the second frame; at 0
        // the background work is awaited instead.
        for (int frame = 0; frame < 3; ++frame) {
            if (seconds == 0) Background::WaitForAll();
            Clock::Advance(seconds);
            Tasks::Update();
        }
        return memory.megabytes;
    };
    EXPECT_EQ(ask([] { return 512; }, 0), 512);
    // 0 is a valid answer, no limit, so it falls back without a warning, unlike the exception and
    // the time-out below.
    EXPECT_EQ(ask([] { return 0; }, 0), all);
    EXPECT_EQ(log.warnings, 0);
    EXPECT_EQ(ask([]() -> int { throw std::runtime_error("no access"); }, 0), all);
    EXPECT_EQ(log.warnings, 1);
    auto slow = [&isOver] {
        while (!isOver) std::this_thread::yield();
        return 512;
    };
    EXPECT_EQ(ask(slow, 0.06), all);
    EXPECT_EQ(log.warnings, 2);
    isOver = true;
    // The slow query still runs after its time-out and reads isOver by reference, so it must end
    // before that variable does.
    Background::WaitForAll();
    EXPECT_LE(RAMUtils::QueryTotalMemoryCustom(), all);
}

TEST(FeatureAvailabilityChecker, LocksWhatAnySourceLocks) {
    Container container;
    // List 2 is missing, so reading stops there and "Lost" in list 3 is never seen.
    Settings late(3, {{"AllowedFeaturesList0", "Chat, Ads "}, {"AllowedFeaturesList1", "Purchases"}, {"AllowedFeaturesList3", "Lost"}});
    // Locks "Ads" from a lower priority than the provider that allows it; the lock still wins.
    Settings early(0, {{"LockedFeaturesList0", "Ads,Downloads"}});
    container.Single(late).As<IRemoteSettingsProvider>();
    container.Single(early).As<IRemoteSettingsProvider>();
    container.Single<FeatureAvailabilityChecker>();
    struct Case {
        const char *name, *group;
        bool otherwise, isAllowed;
    };
    for (Case c : {Case{"Chat", "", false, true},
                   {"Ads", "", true, false},
                   {"Purchases", "", false, true},
                   {"Lost", "", false, false},
                   {"Lost", "", true, true},
                   {"Chat", "Unknown", false, true},
                   {"Unknown", "Downloads", true, false},
                   {"Chat", "Downloads", true, false},
                   {"Unknown", "Other", true, true}}) {
        Feature feature;
        // The provider answers without suspending, so the answer is there when Ask returns; an
        // empty mayRun would equal neither true nor false.
        feature.Ask(c.name, c.group, c.otherwise);
        EXPECT_EQ(feature.mayRun, c.isAllowed) << c.name << " " << c.group;
    }
}

}
