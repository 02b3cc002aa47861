#pragma once
#include "core/events/WindowEvents.h"
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class UpgradeShop;
class UpgradesController;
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
    bool CanAffordRecommended();
    void AskLater() { Require(false); }
    void OnWindowShow(const Window_Show& event);

    UpgradeShop& shop = Inject();
    UpgradesController& upgrades = Inject();
    WindowManager& windows = Inject();
};

}
