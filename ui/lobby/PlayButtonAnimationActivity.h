#pragma once
#include "ui/activities/ActivityBase.h"

namespace velmora {

class PlayButtonWidgetControllerProvider;

/// After a win the play button changes to the next level, in its turn among what pops up.
class PlayButtonAnimationActivity : public ActivityBase {
public:
    void OnEnabledActivity() override;
    void UpdateShowStateActivity() override;
    Task<> RunActivity() override;

private:
    PlayButtonWidgetControllerProvider& provider = Inject();
};

}
