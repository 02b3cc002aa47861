#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class PlayButtonWidgetControllerProvider;

/// After a win the play button changes to the next level, in its turn among what pops up.
class PlayButtonAnimationActivity : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    PlayButtonWidgetControllerProvider& provider = Inject();
};

}
