#pragma once
#include "core/kinds/MainMenuType.h"
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"
#include <string>
#include <vector>

namespace velmora {

class ActivitiesDataSet;
class LobbyStep;
class LobbyVisit;
class Ticker;
class WindowManager;
struct ActivityConfig;
struct PlaceActivitiesConfig;
template <class T> class ApplicationConfig;

/// Shows the steps of a lobby, one after another, each to its end. Which may come says the visit.
class ActivitiesController : public Object {
public:
    ActivitiesController();

    // The lobby tells where the player is
    Task<> OnEnterToLobby(MainMenuType menu);
    Task<> StartEnableActivity();   // once in each visit, when no window is in the way
    void SetPause(bool pause);      // what shows goes on, and nothing begins after it
    void StopShowingActivity();
    void DestroyAllActivities();

    /// News may wait behind the tile that leads to their feature.
    bool HasNewsBehind(std::string_view door) const;
    /// Its press shows them first, then the presents that wait there. False when there was nothing to see.
    Task<bool> ShowNewsBehind(std::string door);

    bool IsActivityRunning() const { return running; }
    bool IsTeaching() const;    // the player can press only what the lesson asks for
    bool IsCalledFor() const;   // by the player
    CallbackList<bool> OnRunningActivityChangedEvent;

    /// The step that shows; empty when none does.
    std::string_view WhatHoldsPlay() const;
    /// For testers: those that want to show now, with what keeps them from it.
    std::vector<std::string> Waiting() const;
    /// For the log, when the player waits for it in vain.
    std::string WhyNotShown(std::string_view activityId) const;

    /// A test has only these.
    static inline std::vector<std::string_view> tested;

private:
    struct Step {
        LobbyStep* step;
        const ActivityConfig* row;
        bool isDue = true;   // of those that are only asked when the player enters
        Task<> moving;       // of those that take no turn
    };

    Task<> Enter(MainMenuType menu);
    void EnterPlace(const PlaceActivitiesConfig& entered);
    void LeavePlace();
    void Update();
    bool Wants(const Step& step) const;
    bool IsAnyoneWaiting();
    const Step* FindFirst() const;
    const Step* FindBehind(std::string_view door) const;
    void Complete();
    Task<bool> Show(std::size_t number);   // whether a window has come
    Task<> Move(std::size_t number);
    bool IsAnythingMoving() const;
    bool IsWindowOnItsWay() const;
    void SetRunning(const Step* step);

    ApplicationConfig<ActivitiesDataSet>& config = Inject();
    LobbyVisit& visit = Inject();
    Ticker& ticker = Inject();
    WindowManager& windows = Inject();

    const PlaceActivitiesConfig* place = nullptr;
    std::vector<Step> steps;   // of the place, in its order
    const Step* running = nullptr;
    std::size_t asked = 0;       // the last of them
    std::size_t notWanted = 0;   // so many in a row had nothing to show
    Task<> entering;
    Task<bool> showing;
    double lastMove = 0;   // when something has begun to move
    bool isPaused = false, isComplete = false, isCalledFor = false;
    bool isPressed = false;   // a tile that has news, while a present flies in
};

}
