#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class ActivitiesDataSet;
class ActivitiesPersistentDataProvider;
class CurrentActivitiesInfoProvider;
class IProgressControllerFacade;
class TimeController;
struct ActivitiesEventMediator;
struct ActivityConfig;
struct Level_End;
template <class T> class ApplicationConfig;

/// What this visit of the lobby has asked of the player, and what it may still ask. He came for his hotel.
class LobbyVisit : public Object {
public:
    LobbyVisit();
    bool MayShow(const ActivityConfig& activity) const;
    /// He has just come back, for the first time on this day.
    bool BeginsTheDay() const { return isFirstToday && came == Came::FromElsewhere; }

private:
    enum class Came { FromElsewhere, AfterWin, AfterLoss };

    void OnEnterToLobby();
    void OnStartDisplayActivity(const std::string& activityId);
    void OnLevelEnd(const Level_End& event);
    void OnWindow() { ++windows; }
    bool HasJustMovedIn() const;
    bool AreNewsOverdue() const;
    bool MayOffer() const;

    ActivitiesEventMediator& events = Inject();
    ApplicationConfig<ActivitiesDataSet>& config = Inject();
    ActivitiesPersistentDataProvider& saved = Inject();
    CurrentActivitiesInfoProvider& currentActivities = Inject();
    IProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();

    Came came = Came::FromElsewhere, next = Came::FromElsewhere;
    int newWins = 0;   // since the last visit: one level may follow the other
    bool isFirstToday = false;
    bool hasTaught = false;
    int presents = 0, windows = 0;
    std::string asked;        // the one feature that has wanted something
    std::string celebrated;   // the one contest whose end was shown
};

}
