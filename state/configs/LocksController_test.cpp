#include "state/configs/LocksController.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "engine/asset/Assets.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/IProgressControllerFacade.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Switchboard : IConcentratedDevelopment {
    bool IsFeatureAllowed(std::string_view feature) const override { return feature != "Off"; }
};

struct Progress : IProgressControllerFacade {
    bool IsReady() override { return true; }
    IProgressStrategy& CurrentProgress() override { throw std::logic_error("locks ask for levels only"); }
    IProgressStrategy* operator[](std::string_view) override { return nullptr; }
    bool IsLevelReached(LevelId level, std::string_view branch) override { return branch == "Core" && level <= reached; }
    void SwitchProgressStrategy(std::string_view) override {}
    void StrategyStateChanged(std::string_view, bool) override {}
    std::vector<std::string> GetAllUnlockStrategiesId() override { return {}; }
    LevelId reached;
};

}

TEST(Locks, OpenWithTheLevelsOfTheCoreHotels) {
    TemporaryFolder folder;
    Assets assets(folder / "assets", folder / "cache");
    Preferences preferences(folder / "preferences");
    Switchboard switchboard;
    Progress progress;
    AvailabilityDataSet availability;
    FromJson(R"({"sheetLocksDataList": [{"Name": "Wardrobe", "LevelId": "0-1-004"}, {"Name": "Off", "LevelId": "0-0-000"}]})",
             availability);
    ApplicationConfig<AvailabilityDataSet> config(availability);
    Container container;
    container.Single(assets);
    container.Single(preferences);
    container.Single(switchboard).As<IConcentratedDevelopment>();
    container.Single(progress).As<IProgressControllerFacade>();
    container.Single(config);
    container.Single<RemoteSettingsProvider>().As<IRemoteSettingsProvider>();
    container.Single<FeatureAvailability>();
    container.Single<LocksController>();
    for (Task<> deciding = container.Get<FeatureAvailability>().Initialize(); !deciding.IsDone(); Tasks::Update()) Background::WaitForAll();

    LocksController& locks = container.Get<LocksController>();
    EXPECT_FALSE(locks.IsLocked("Profile"));
    EXPECT_TRUE(locks.IsLocked("Off"));
    EXPECT_TRUE(locks.IsLocked("Wardrobe"));
    progress.reached = {0, 1, 3};
    EXPECT_TRUE(locks.IsLocked("Wardrobe"));
    progress.reached = locks.GetLockLevel("Wardrobe");
    EXPECT_FALSE(locks.IsLocked("Wardrobe"));
}

}
