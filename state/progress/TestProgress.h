/*
 * Builds what the progress code needs to run without the game: fakes for saved state, configs,
 * remote settings, server time and the development switch stand beside the real controllers, with
 * files kept in a temporary folder. The constructor binds it all in `services` and drives feature
 * availability to its end. A test then adds hotels, which go into the fake configs, and calls
 * Load, which fires the state events; from there it reaches the controllers through `container`
 * and the player's state through State(). Hotels belong before Load, because the events are what
 * announce the loaded state.
 */
#pragma once
#include "core/IStateProvider.h"
#include "core/analytics/AnalyticsController.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/StateEvents.h"
#include "core/files/PersistentDataSerializer.h"
#include "core/time/GameTimeProvider.h"
#include "core/time/IServerTimeProvider.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/asset/Assets.h"
#include "engine/file/File.h"
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "messages/LocationState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/PhaseController.h"
#include "state/progress/ProgressAnalytics.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/BoostersDataSet.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/LivesController.h"

namespace velmora {

/// In a test: a player's state, hotels, and the real progress in them. What the test binds in `container` comes beside
/// or in place of what is here.
///
///     TestProgress game;
///     game.AddHotel("Core", "Harbour", 0, 0);
///     game.Load();
class TestProgress {
public:
    // Members are initialised in the order they are declared, so `folder` exists before the
    // preferences and the assets take paths from it. Passing an object to Single binds that very
    // instance, which lets a test change the saved state or the settings and have the controllers
    // see it; Single with only a type leaves the building to the container.
    TestProgress() : preferences(folder / "preferences"), assets(MakeAssets(folder), folder / "cache") {
        services.Single(preferences);
        services.Single(assets);
        services.Single(saved).As<IStateProvider>();
        services.Single(configs).As<IConfigProvider>();
        services.Single(settings).As<IRemoteSettingsProvider>();
        services.Single(server).As<IServerTimeProvider>();
        services.Single<PersistentDataSerializer>();
        services.Single<JsonSerializationProvider>().As<ISerializationProvider>();
        services.Transient<TimeControllerDataProvider>();
        services.Single<TimeController>();
        services.Single<ProgressControllerFacade>();
        services.Single<ProgressAnalytics>().As<IProgressParameters>();
        services.Single<ApplicationConfig<LocationsListDataSet>>();
        services.Single<ApplicationConfig<BonusLocationsListDataSet>>();
        services.Single<ApplicationConfig<AlternativeLocationsListDataSet>>();
        services.Single<ApplicationConfig<RenovationLocationsListDataSet>>();
        services.Single<ApplicationConfig<GrandPrixLocationsListDataSet>>();
        services.Single<ApplicationConfig<FashionFeverLocationsListDataSet>>();
        services.Single<ApplicationConfig<July4LocationsListDataSet>>();
        services.Single<ApplicationConfig<DodozTreasuresLocationsListDataSet>>();
        services.Single<HotelLocationInfosFacade>();
        services.Single<PhaseProvider>().As<IPhaseProvider>();
        services.Single<PhaseController>().As<IPhaseController>();
        services.Single<HotelActualCoinProvider>();

        services.Single(switchboard).As<IConcentratedDevelopment>();
        services.Single<FeatureAvailability>();
        services.Single(availability);
        services.Single(boosters);
        services.Single<LocksController>();
        services.Single<Ticker>();
        services.Single<GameTimeProvider>().As<IGameTimeProvider>();
        services.Single<AnalyticsController>();
        services.Single<LivesController>();
        services.Single<BuffController>();
        services.Single<BoostersController>();
        // Initialize is a task that may need both background work and the main loop, and no main
        // loop runs here. Each round therefore first waits for the background and then calls
        // Tasks::Update to carry the task on, until it is done. It is taken from `services`
        // because a test cannot have bound anything in `container` yet.
        for (Task<> deciding = services.Get<FeatureAvailability>().Initialize(); !deciding.IsDone(); Tasks::Update())
            Background::WaitForAll();
    }
    // The body runs before any member is destroyed, so background work that still uses the files
    // or the bound objects ends while they exist.
    ~TestProgress() { Background::WaitForAll(); }

    /// Of ten levels, in two chapters, and a third one of five that begins anew for ever.
    LocationInfo& AddHotel(std::string_view branch, std::string name, int region, int location) {
        auto info = std::make_shared<LocationInfo>();
        info->Name = name;
        info->Main = {.LocationName = name, .ProgressLevelsCount = 10, .RegionIndex = region, .LocationIndex = location};
        // Only region 0, location 0 is the place where a player starts, so a test that needs such
        // a place adds a hotel there.
        info->Main.InitialLocation = region == 0 && location == 0;
        info->CurrentBalanceId = "Default";
        LocationBalanceInfo& balance = info->BalanceDictionary["Default"];
        auto level = [&](int number) { return LevelId(region, location, number).ToString(); };
        // Bounds are inclusive: levels 0 to 4, 5 to 9 and 10 to 14. The first two chapters make up
        // the ten of ProgressLevelsCount; the last, marked true, lies beyond that count. The loop
        // below must create all fifteen levels, since the chapters refer to them by the same ids.
        // A change to the bounds needs a matching change to the count and the loop.
        balance.Chapters = {{0, level(0), level(4)}, {1, level(5), level(9)}, {2, level(10), level(14), true}};
        for (int i = 0; i < 15; ++i) balance.Levels.emplace_back().LevelId = level(i);
        // The hotel has to be in both places: the dictionary holds its balance and levels, the
        // list of the branch its main data. Using a name twice in one branch replaces the
        // dictionary entry but adds a second one to the list. A branch that no list has as its Id
        // makes List throw.
        configs.infos[std::string(branch)][name] = info;
        configs.List(branch).locationsMainDataList.push_back(info->Main);
        return *info;
    }
    /// As the game does at its start and after each load.
    void Load() {
        // Asked for before the events, so that the facade is there by the time they are fired.
        // State_Init has to come before State_Loaded.
        container.Get<HotelLocationInfosFacade>();
        EventManager::Fire(State_Init{});
        EventManager::Fire(State_Loaded{});
    }

    ProgressControllerFacade& Progress() { return container.Get<ProgressControllerFacade>(); }
    // Dereferenced without a check, so the facade must have a strategy for "Core" by then.
    ProgressStrategy& Core() { return *Progress()["Core"]; }
    PlayerState& State() { return saved.state; }

    struct SavedState : IStateProvider {
        PlayerState& State() override { return state; }
        // The one state of the test, given out by reference: what a controller writes can be read
        // here at once, and it outlasts controllers that a test builds one after another.
        PlayerState state;
    };
    struct Configs : IConfigProvider {
        // The name must be one of the keys of `lists`; the result of Find is dereferenced
        // directly.
        const LoadedDataSet& GetActualDataSet(const DataSetType& type) const override { return *lists.Find(type.name); }
        const OrderedMap<std::string, LocationInfos>& LocationInfoDict() const override { return infos; }
        bool AllConfigsReady() const override { return true; }
        // Looks a list up by the Id of its data set, not by the key, which is the name of the
        // type. The cast holds because each entry in `lists` is made from a locations list. An
        // unknown branch throws, so a misspelt one in AddHotel shows up at once.
        LocationsListDataSetBase& List(std::string_view branch) {
            for (auto& [type, list] : lists)
                if (auto& data = static_cast<LocationsListDataSetBase&>(*list.dataSet); data.Id() == branch) return data;
            throw std::invalid_argument(std::string(branch));
        }
        OrderedMap<std::string, LocationInfos> infos;
        OrderedMap<std::string_view, LoadedDataSet> lists{
            {"LocationsListDataSet", {std::make_shared<LocationsListDataSet>()}},
            {"BonusLocationsListDataSet", {std::make_shared<BonusLocationsListDataSet>()}},
            {"AlternativeLocationsListDataSet", {std::make_shared<AlternativeLocationsListDataSet>()}},
            {"RenovationLocationsListDataSet", {std::make_shared<RenovationLocationsListDataSet>()}},
            {"GrandPrixLocationsListDataSet", {std::make_shared<GrandPrixLocationsListDataSet>()}},
            {"FashionFeverLocationsListDataSet", {std::make_shared<FashionFeverLocationsListDataSet>()}},
            {"July4LocationsListDataSet", {std::make_shared<July4LocationsListDataSet>()}},
            {"DodozTreasuresLocationsListDataSet", {std::make_shared<DodozTreasuresLocationsListDataSet>()}},
        };
    };
    // Ready from the start, so nothing waits for a network. A test puts its settings into
    // `values`; GetKeysAsync stays empty even then, so they are found only by asking for a key.
    struct Settings : Object, IRemoteSettingsProvider {
        std::string_view SourceName() const override { return "test"; }
        int SourceBasePriority() const override { return 0; }
        velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
        Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
        Task<std::string> GetStringAsync(std::string key) override { co_return values.Get(key); }
        Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
        OrderedMap<std::string, std::string> values;
    };
    struct Server : Object, IServerTimeProvider {
        // Taken from the same Clock that tests set and advance, so the server's time moves along
        // with the device's.
        Task<std::int64_t> GetServerTimeAsync() override { co_return Clock::UtcNow().UnixSeconds(); }
    };

    struct Switchboard : IConcentratedDevelopment {
        bool IsFeatureAllowed(std::string_view) const override { return true; }
    };

    // Static, as it runs in the initialiser list when only `folder` is ready. The file has to be
    // written before Assets is built on the folder; its empty object names no feature.
    static std::string MakeAssets(const TemporaryFolder& folder) {
        WriteWhole(folder / "assets/Configs/RamFeatureAvailabilityLocalConfig.json", "{}");
        return folder / "assets";
    }

    // Has to stay first, and the containers last: destruction runs backwards, so the containers go
    // before the objects they refer to, and the folder goes after everything that keeps files in
    // it.
    TemporaryFolder folder;
    Preferences preferences;
    Assets assets;
    Switchboard switchboard;
    ApplicationConfig<AvailabilityDataSet> availability{AvailabilityDataSet()};
    ApplicationConfig<BoostersDataSet> boosters{BoostersDataSet()};
    SavedState saved;
    Configs configs;
    Settings settings;
    Server server;
    Container services, container;
};

}
