#pragma once
#include "core/StateController.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

/// A lesson that a feature gives while a level is played: bound as this, it is asked at the start of each.
class ILevelTutorial {
public:
    virtual ~ILevelTutorial() = default;
    virtual bool IsAvailable() = 0;
    /// Stopped when the level ends.
    virtual Task<> Play() = 0;
    /// It speaks, and does not only wait for its cause.
    virtual bool InProgress() const = 0;
};

/// Lets each wait for its cause. Only one speaks at a time: whoever wants to waits until nobody else does.
class LevelTutorialController : public StateControllerBase {
public:
    LevelTutorialController();
    bool IsAnyTutorialsInProgress() const;
    bool IsEnabled = true;   // false: who plays knows everything

private:
    void OnLevelStarted();
    void OnLevelEnd();

    All<ILevelTutorial> tutorials = Inject();
    std::vector<Task<>> playing;
};

}
