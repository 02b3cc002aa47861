#pragma once
#include "app/GameServices.h"
#include "core/ISceneLoader.h"
#include "core/IStateProvider.h"
#include "core/SceneSingleton.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "events/calendar/DailyRewardFacade.h"
#include "events/holidays/HolidaysManager.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/upgrades/RecommendationController.h"
#include "messages/DailyRewardData.h"
#include "messages/HolidayState.h"
#include "messages/HolidaysEventsState.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/AvailabilityDataSet.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/TokensController.h"
#include "tests/LoadGameState.h"
#include "ui/lobby/GameController.h"
#include <gtest/gtest.h>

namespace velmora {

/// A new game, in the lobby of its first hotel, which players see after their first level.
struct StartedGame : testing::Test {
    /// Or one that goes on with what another game has left in its folder.
    explicit StartedGame(const std::string& savesOf = "") {
        Folders::SetPersistent(folder / "");
        if (!savesOf.empty())
            for (const std::string& file : FilesIn(savesOf)) WriteWhole(folder / file, ReadWhole(savesOf + "/" + file).value());
        doubles.Single(withLobby);
        LoadGameState(game);
        game.Get<TokensController>().NotifyTokensTutorWatched();   // so that no reward is interrupted
        for (const char* lesson : {GuestBoosterController::LevelTutorId, GuestBoosterController::CoreTutorId})   // and no level
            game.Get<GuestBoosterController>().SetTutorShown(lesson);
        game.Get<BuffController>().SetTutorPassed(BuffController::InstantDeliveryTutorId);
        game.Get<RecommendationController>().SetCriticalRecommendationWindowShown();
        HideHoliday();
        for (const char* scene : {"EntryPoint", "OldNewYork"}) LoadScene(scene);
    }
    ~StartedGame() override {
        for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
        Frames(0.01);
        ExpectThatNamesMeanSomething();
        if (HasFailure()) std::puts(log.text.c_str());
    }
    /// What the game calls a thing while it runs is only found missing then, and told in the log. Who expects that clears `log.faults`.
    void ExpectThatNamesMeanSomething() const {
        for (const char* fault : {"finds nothing to point at", "has no text", "is missing", "There is no asset", "There is no skin",
                                  "there is no picture", "there is no template", "there is no component", "is not there",
                                  "which it has not", "Window not found", "Can't found", "has no row", "which its row"})
            EXPECT_EQ(log.faults.find(fault), std::string::npos) << log.faults;
    }
    /// The player knows of the holiday that is today, if there is one.
    void HideHoliday() {
        const EventSchedule& year = game.Get<HolidaysManager>().Scheduler().Schedule();
        if (const LiveopsConfigData* today = year.FindConfigForDate(Clock::UtcNow(), LevelId::MaxValue))
            game.Get<IStateProvider>().State().holidaysEvents.OrNew().holidays.OrNew(today->id).starterWindowShown = true;
    }
    /// The calendar has been seen today, and doesn't open by itself.
    void CloseCalendar() {
        DailyRewardData& saved = game.Get<IStateProvider>().State().dailyReward.OrNew();
        saved.global.OrNew().scenarios.Add(DailyRewardFacade::FirstTutorial);
        saved.local.OrNew().receivedRewards.OrNew(int(DailyRewardType::Free)).milestones.Add(1);
        saved.local->changeMilestoneTime = Clock::UtcNow().Ticks();
    }
    /// Where the story of the first region's hotel is told, and the next one opens.
    LevelId EndOfStory(int hotel) { return game.Get<HotelLocationInfosFacade>()["Core"]->GetLocationInfo(0, hotel)->FirstCycledLevel(); }
    void LoadScene(std::string_view scene) {
        for (Task<> loading = game.Get<ISceneLoader>().LoadScene(std::string(scene)); !loading.IsDone();) Frames(0.01);
    }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(frame);
            Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
        }
    }

    double frame = 1 / 60.0;   // seconds
    LogRecorder log;
    TemporaryFolder folder;
    GameServices game;
    static AvailabilityDataSet WithLobbyFromTheStart() {
        std::string text = ReadWhole(Folders::Assets() + "/Configs/AvailabilityDataSet.json").value();
        text.replace(text.find("MainMenu"), 8, "Nothing");
        AvailabilityDataSet features;
        FromJson(text, features);
        return features;
    }
    ApplicationConfig<AvailabilityDataSet> withLobby{WithLobbyFromTheStart()};
    Container doubles;
    Scenes& scenes = game.Get<Scenes>();
    SceneSingleton<GameController> hotel;
};

}
