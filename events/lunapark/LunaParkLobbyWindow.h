#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "events/lunapark/LunaParkPersistentData.h"

namespace velmora {

class Button;
class EventLobby;
class GivingOutAwardsController;
class LunaParkMapController;
class LunaParkModel;
class LunaParkStartingTutorial;
class PrettyTimer;
class RewardedMilestonesProgressBarView;

/// The park's own lobby: the road through it, and above it how far the player is on the whole.
class LunaParkLobbyWindow : public Component {
public:
    void Describe(Fields& f) override;

    /// Something has happened since the player was here, or he is new.
    bool HasNews() const;
    /// Shows it: the car drives on or rolls back, and presents open on its way.
    Task<> PlayStartAnimations();
    LunaParkMapController& Map() const { return *map; }

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    float SeenPlace() const;
    void Show();
    void ShowMilestones();
    Task<> Drive(float place);
    Task<> GiveRewards(int first, int last);
    void OnExitPressed();

    Ref<LunaParkMapController> map;
    Ref<RewardedMilestonesProgressBarView> milestonesBar;
    Ref<PrettyTimer> timer;
    Ref<Button> exitButton;

    LunaParkModel& park = Inject();
    LunaParkPersistentDataProvider& seen = Inject();
    LunaParkStartingTutorial& tutorial = Inject();
    GivingOutAwardsController& awards = Inject();
    EventLobby& eventLobby = Inject();
};

}
