#include "core/device/FeatureAvailability.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/object/Owned.h"
#include "engine/task/Background.h"
#include "state/configs/IRemoteSettingsProvider.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Settings : Object, IRemoteSettingsProvider {
    explicit Settings(int priority = 0, std::map<std::string, std::string> values = {}) : priority(priority), values(std::move(values)) {}
    std::string_view SourceName() const override { return "test"; }
    int SourceBasePriority() const override { return priority; }
    velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
    Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
    Task<std::string> GetStringAsync(std::string key) override { co_return values[key]; }
    Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    int priority;
    std::map<std::string, std::string> values;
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
    constexpr int none = 0, everyDevice = 2'000'000'000;
    for (Case c : {Case{"", "", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"]})", "", none, true},
                   {R"({"disabledFeatures": ["Pets"]})", "", everyDevice, false},
                   {R"({"disabledFeatures": ["Pets"]})", R"({"disabledFeatures": ["Unions"]})", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"]})", "no record", everyDevice, false},
                   {R"({"disabledFeatures": ["Pets"], "enabled": false})", "", everyDevice, true},
                   {R"({"disabledFeatures": ["Pets"], "unsupportedDeviceModels": [""]})", "", none, false}}) {
        TemporaryFolder folder;
        if (*c.local) WriteWhole(folder / "Configs/RamFeatureAvailabilityLocalConfig.json", c.local);
        Assets assets(folder / "", folder / "cache");
        Preferences preferences(folder / "preferences");
        preferences.SetInt("RamFeaturesAvailabilityDebugger.MinRamOverride", c.minRam);
        Settings settings(0, {{"FeatureAvailabilityConfig", c.remote}});
        Container container;
        container.Single(assets);
        container.Single(preferences);
        container.Single(settings).As<IRemoteSettingsProvider>();
        auto features = Make<FeatureAvailability>();
        EXPECT_FALSE(features->IsFeatureAvailable("Pets"));
        features->Initialize();
        while (!features->IsInitialized()) {
            Background::WaitForAll();
            Tasks::Update();
        }
        EXPECT_EQ(features->IsFeatureAvailable("Pets"), c.mayHavePets) << c.local << c.remote << c.minRam;
    }
}

TEST(FeatureAvailabilityChecker, LocksWhatAnySourceLocks) {
    Container container;
    Settings late(3, {{"AllowedFeaturesList0", "Chat, Ads "}, {"AllowedFeaturesList1", "Purchases"}, {"AllowedFeaturesList3", "Lost"}});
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
        feature.Ask(c.name, c.group, c.otherwise);
        EXPECT_EQ(feature.mayRun, c.isAllowed) << c.name << " " << c.group;
    }
}

}
