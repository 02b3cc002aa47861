#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/task/Task.h"

namespace velmora {

struct AchievementStageData;
class BundleSceneManager;
class HotelLocationInfosFacade;
class ProgressControllerFacade;
class WindowManager;

/// Leads the player to where he gets on with an achievement: into its hotel, if need be, and there to the next level or the journal.
class CompleteButtonCommand : public Object {
public:
    void Invoke(const AchievementStageData& stage);

private:
    bool IsInPlace(const AchievementStageData& stage) const;
    Task<> Go(AchievementStageData stage);

    BundleSceneManager& scenes = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    ProgressControllerFacade& progress = Inject();
    WindowManager& windows = Inject();
};

}
