#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class AnalyticsController;
class Node;
class LevelInPlay;
class SuperHardLevelController;
class WorldCruiseFacade;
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
    void OnLevelStarted();
    void OnOrderFinished(const Order_Finished& order);
    void OnLevelEnd(bool isWon);
    bool IsSailing() const;
    bool CountsNext() const;

    WorldCruiseFacade& cruise = Inject();
    LevelInPlay& level = Inject();
    SuperHardLevelController& superHard = Inject();
    AnalyticsController& analytics = Inject();
    std::string eventId;   // for which it counts; none: it doesn't
    int block = -1, points = 0;
};

}
