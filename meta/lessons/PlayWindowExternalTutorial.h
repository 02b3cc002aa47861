#pragma once
#include "core/SceneSingleton.h"
#include "engine/object/Component.h"

namespace velmora {

class TutorScreen;

/// A feature's lesson in the window before a level: a component of that window.
class PlayWindowExternalTutorialBase : public Component {
public:
    virtual bool CheckCanBeShowed() = 0;
    virtual Task<> Play() = 0;
};

/// Gives the window's lessons one after the other, when it opens and whenever another lesson has ended.
class PlayWindowExternalTutorialController : public Component {
protected:
    void OnEnable() override;

private:
    void TutorialEndHandler() { Run(TryPlayTutorials()); }
    Task<> TryPlayTutorials();

    bool tutorialInProgress = false;
    SceneSingleton<TutorScreen> screen;
};

}
