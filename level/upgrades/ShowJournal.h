#pragma once
#include "core/events/WindowEvents.h"
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class RecommendationController;
class WindowManager;

/// After a level, and in a hotel that the player has just entered, opens the journal when he can pay what is advised.
class ShowJournal : public RequirableActivityGenerator {
public:
    ShowJournal();
    FocusActivity TryGetActivity() override;
    bool CanRunningActivityNow() override;

protected:
    Task<> Activity() override;

private:
    void AskLater() { Require(false); }
    void OnWindowShow(const Window_Show& event);

    RecommendationController& recommendations = Inject();
    WindowManager& windows = Inject();
};

}
