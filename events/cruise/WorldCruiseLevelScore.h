#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class AnalyticsController;
class Node;
class IProgressControllerFacade;
class SuperHardLevelController;
class WorldCruiseFacade;
struct Level_End;
struct Level_Started;
struct Order_Finished;

/// What a level brings the cruise: a point for each quick order, half of them when it is lost, twice as many when it was super-hard.
class WorldCruiseLevelScore : public Object {
public:
    WorldCruiseLevelScore();

    /// Quick orders count: in the level that is played, or else in the next.
    bool IsActive() const;
    int Points() const;                // of this level, or the last one, as they are paid
    int MostPoints() const;            // that the next level can bring, about
    CallbackList<Ref<Node>> OnPoint;   // where the guest is

private:
    void OnLevelPrepare();
    void OnLevelStarted(const Level_Started& level);
    void OnOrderFinished(const Order_Finished& order);
    void OnLevelEnd(const Level_End& level);
    bool IsSailing() const;

    WorldCruiseFacade& cruise = Inject();
    IProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
    AnalyticsController& analytics = Inject();
    std::string eventId;   // for which it counts; none: it doesn't
    int block = -1, points = 0, factor = 1;
    bool isPlaying = false;
};

}
