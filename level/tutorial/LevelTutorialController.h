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

/// Plays them one after the other. Each level begins anew with the first.
class LevelTutorialController : public StateControllerBase {
public:
    LevelTutorialController();
    bool IsAnyTutorialsInProgress() const;
    bool IsEnabled = true;   // false: who plays knows everything

private:
    void OnLevelStarted();
    void OnLevelEnd();
    Task<> PlayTutorials();

    All<ILevelTutorial> tutorials = Inject();
    Task<> pass, playing;
};

}
