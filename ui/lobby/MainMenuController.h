#pragma once
#include "core/kinds/MainMenuType.h"
#include "core/sound/AudioEvent.h"
#include "engine/object/Component.h"

namespace velmora {

class ActivitiesController;
class AnalyticsController;
class Animator;
class LivesWidget;
class PlayButtonWidget;
class ScenesLoadingController;
class WindowManager;
struct ActivityBlockers;

/// The lobby: what stands in it, and when its activities may pop up.
class MainMenuController : public Component {
public:
    void Describe(Fields& f) override;

    void Show(bool instant = false);
    void Hide(bool instant = false, bool dontDisable = false);

    /// Pauses the activities until it is taken back.
    void SetPauseActivities(bool paused);
    bool PauseActivities() const { return pauseActivities; }
    bool AnyActivityIsRunning() const;
    MainMenuType MenuType() const { return mainMenuType; }
    AudioEvent Music() const { return music; }   // Unknown: the hotel's
    /// For the log, when the player waits for this one in vain.
    std::string WhyNotShown(const std::string& activityId) const;

    Ref<velmora::PlayButtonWidget> PlayButtonWidget() const { return playButtonWidget; }
    Ref<velmora::LivesWidget> LivesWidget() const { return livesWidget; }

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    void OnLoadingHotelStart();
    void OnLoadingHotelComplete();
    void OnUnloadingHotelBegin();
    void OnScenesLoadingChanged();
    void OnRunningActivityChanged();

    void CheckLobbyLoadCompletion();
    Task<> EnterWhenLoaded();
    Task<> RunEnableActivities();
    std::string WhyPaused() const;
    void UpdatePause();

    ActivitiesController& activities = Inject();
    ActivityBlockers& activityBlockers = Inject();
    AnalyticsController& analytics = Inject();
    ScenesLoadingController& scenesLoading = Inject();
    WindowManager& windows = Inject();

    MainMenuType mainMenuType = MainMenuType::Main;
    AudioEvent music{};
    Ref<Animator> animator;
    Ref<velmora::PlayButtonWidget> playButtonWidget;
    Ref<velmora::LivesWidget> livesWidget;

    AnyTask enabling;
    bool pauseActivities = false;
    bool activitiesActive = false;   // the lobby is shown
    bool isLoadingHotel = false;
    bool isRunningEnableActivities = false;   // what shows when the player enters has been started
    bool needEnableInternal = false;          // the player has entered, and the lobby has not answered yet
};

}
