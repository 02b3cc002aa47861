#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "meta/rewards/RewardDisplayingModel.h"

namespace velmora {

class PoppingResourceController;
class ResourceFlyingController;
class Scenes;
class UICashDataProvider;

/// A few coins or boosters that come by themselves need no window and no tap: they appear in the middle of the screen, and fly to where
/// the player keeps them.
class SmallPresents : public Object {
public:
    /// Nothing in it must be explained or looked at.
    static bool IsSmall(const RewardDisplayingModel& present);
    /// Signs the receipt as they take off. Ends when all have.
    Task<> Fly(RewardDisplayingModel present);

private:
    Scenes& scenes = Inject();
    UICashDataProvider& visuals = Inject();
    ResourceFlyingController& flying = Inject();
    PoppingResourceController& popping = Inject();
};

}
